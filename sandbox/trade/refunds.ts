// Refunds. The amounts are calculated by the same code as on tills, so a refund made offline has the same amount here, unless
// other tills have refunded parts of the same sale meanwhile.

import type { BillLine, RefundRequest } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { creditAmountOf, PaymentStatus, STATUS_REFUND } from '../../src/rules/shop/billing/billBody.ts';
import { withDesktopChannel } from '../../src/rules/shop/billing/channelType.ts';
import { computeRefund, type RefundBill } from '../../src/rules/shop/refunds/refundComputation.ts';
import { numberOf, recordsOf, utcMsOf, utcStamp } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import { type Bill, type Stored, Way } from '../state/records.ts';
import { textOf } from '../values.ts';
import {
  decimalsOf,
  isNumberTaken,
  moveStock,
  pendingOf,
  pointsOf,
  pointsPaidOf,
  type Sender,
  settledBill,
  shiftOf,
} from './bills.ts';

export function refundsOf(cloud: Cloud, sale: Stored<'bill'>): Stored<'bill'>[] {
  return cloud.tables.bill.where(sale.businessId, 'refundOf', sale.id);
}

function isWeighed(cloud: Cloud, businessId: number, line: BillLine): boolean {
  const product = cloud.tables.product.byUuid(businessId, textOf(line.productUUID));
  return product ? product.fields.soldBy === 1 : !Number.isInteger(numberOf(line.quantity));
}

function refundNumber(cloud: Cloud, sale: Stored<'bill'>): string {
  const first = `R-${sale.fields.receiptNumber}`;
  let ordinal = refundsOf(cloud, sale).length + 1;
  const numbered = () => (ordinal === 1 ? first : `${first}-${ordinal}`);
  while (isNumberTaken(cloud, sale.businessId, numbered())) ordinal += 1;
  return numbered();
}

function refundedQuantities(sale: Bill, refund: RefundBill): Bill['refundedQuantities'] {
  const quantities = { ...sale.refundedQuantities };
  for (const line of refund.listOrderItems) {
    const uuid = textOf(line.refundedOrderItemUUID);
    quantities[uuid] = roundMoney((quantities[uuid] ?? 0) + numberOf(line.quantity), 3);
  }
  return quantities;
}

/**
 * Books the refund that a till has uploaded, or returns a text that says why it is refused. `diff` makes the amount wrong, for
 * tests.
 */
export function takeRefund(
  cloud: Cloud,
  sender: Sender,
  sale: Stored<'bill'>,
  request: RefundRequest,
  diff: number,
): Stored<'bill'> | string {
  const { business, userId, author } = sender;
  const { businessId } = business;
  const result = computeRefund({
    original: sale.fields.body,
    priorRefunds: refundsOf(cloud, sale).map(({ fields }) => fields.body),
    items: request.items,
    isWeight: (line) => isWeighed(cloud, businessId, line),
    roundOffMode: business.settings['GENERAL.ROUNDOFF'],
    decimals: decimalsOf(business),
    newUuid: cloud.nextUuid,
  });
  if (!result.refund) return result.errors[0];

  const { refund } = result;
  const orderedAt = utcMsOf(request.updatedDate) || author.at;
  const shift = shiftOf(cloud, businessId, request);
  const credit = creditAmountOf(refund);
  const share = numberOf(sale.fields.body.netPrice) === 0 ? 0 : refund.netPrice / numberOf(sale.fields.body.netPrice);
  const body = withDesktopChannel({
    ...refund,
    netPrice: roundMoney(refund.netPrice + diff, 3),
    uuid: textOf(request.uuid),
    refundedOrderUUID: sale.uuid,
    onlineOrderId: sale.fields.body.onlineOrderId ?? null,
    note: textOf(request.reason),
    shiftUUID: shift?.uuid ?? null,
    orderedDate: utcStamp(orderedAt),
    updatedDate: utcStamp(orderedAt),
    channelType: request.channelType,
  });
  const fields: Bill = {
    ...sale.fields,
    body,
    receiptNumber: refundNumber(cloud, sale),
    invoiceNo: null,
    status: STATUS_REFUND,
    paymentStatus: PaymentStatus.Paid,
    userId,
    shiftId: shift?.id ?? null,
    orderedAt,
    refundOf: sale.id,
    refundedQuantities: {},
    refundedNet: 0,
    credit: 0,
    creditSettled: 0,
    creditRefunded: 0,
    pointsUsed: -pointsPaidOf(refund),
    pointsEarned: -roundMoney(sale.fields.pointsEarned * share, 2),
  };
  const booked = cloud.tables.bill.add({ id: cloud.nextId('bill'), uuid: textOf(request.uuid), businessId, fields }, author);

  moveStock(cloud, businessId, recordsOf(refund.listOrderItems), 1);
  sale.fields = {
    ...sale.fields,
    refundedQuantities: refundedQuantities(sale.fields, refund),
    refundedNet: roundMoney(sale.fields.refundedNet + refund.netPrice, 3),
  };
  if (credit > 0 && fields.customerId !== null) {
    // The refund first reduces what was still owed for the sale; anything above that becomes the customer's credit balance.
    const creditRefunded = roundMoney(sale.fields.creditRefunded + Math.min(credit, pendingOf(sale.fields)), 3);
    sale.fields = settledBill(business, { ...sale.fields, creditRefunded });
    const entry = {
      customerId: fields.customerId,
      type: Way.In,
      amount: credit,
      comment: fields.receiptNumber,
      paymentTypeId: null,
      paymentDate: null,
      userId,
      madeAt: orderedAt,
      billId: booked.id,
      settlements: [],
    };
    cloud.tables.ledger.add({ id: cloud.nextId('ledger'), uuid: cloud.nextUuid(), businessId, fields: entry }, author);
  }
  const customer = cloud.tables.customer.byId(businessId, fields.customerId ?? 0);
  if (customer) booked.fields = { ...booked.fields, pointsBalance: pointsOf(cloud, customer) };
  return booked;
}
