// Uploads of bills: each bill is checked like on the real server, and then booked once.

import type { BillBody, BillRecord, RefundRequest } from '../../../src/contracts/records.ts';
import { creditAmountOf, SaleBodyText } from '../../../src/rules/shop/billing/billBody.ts';
import { linesOf, paymentsOf } from '../../../src/rules/shop/billing/billParts.ts';
import { orderSourceOf } from '../../../src/rules/shop/billing/orderSource.ts';
import { isUuid, numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Stored } from '../../state/records.ts';
import { pointsOf, pointsPaidOf, replaceBill, takeBill } from '../../trade/bills.ts';
import { moveOrder, OnlineStatus } from '../../trade/onlineOrders.ts';
import { takeRefund } from '../../trade/refunds.ts';
import { idOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { billRefusal } from '../online/refusals.ts';
import { mayAny } from '../permission.ts';
import { notFound, refuse, success } from '../replies.ts';
import { badUuid, repeated } from '../uploads.ts';

const PAYMENT_FROM = 0.01; // a bill below this amount needs no payment

export function billReply(bill: Stored<'bill'>): BillRecord {
  const { fields } = bill;
  return {
    salesOrderId: bill.id,
    uuid: bill.uuid,
    receiptNumber: fields.receiptNumber,
    invoiceNo: fields.invoiceNo,
    paymentStatus: fields.paymentStatus,
    status: fields.status,
    channelType: fields.body.channelType ?? null,
    orderSource: orderSourceOf(fields.body),
    netPrice: numberOf(fields.body.netPrice),
    loyaltyPointUsed: fields.pointsUsed,
    loyaltyPointEarned: fields.pointsEarned,
    loyaltyBalance: fields.pointsBalance,
  };
}

function refusalOf(cloud: Cloud, { business, body }: Call<BillBody>): Reply | null {
  if (linesOf(body).length === 0) return refuse(SaleBodyText.ITEMS);
  if (numberOf(body.netPrice) < 0) return refuse(SaleBodyText.NET_PRICE);
  const isPaid = paymentsOf(body).length > 0;
  if (!isPaid && numberOf(body.netPrice) >= PAYMENT_FROM) return refuse(SaleBodyText.PAYMENT);
  const customerUuid = textOf(body.customerUUID);
  const customer = cloud.tables.customer.byUuid(business.businessId, customerUuid);
  if (customerUuid !== '' && !customer) return refuse('This customer is not known. Please choose the customer again.');
  if (creditAmountOf(body) > 0 && !customer) return refuse('Credit Sale requires a customer. Please select a customer first.');
  const points = pointsPaidOf(body);
  if (points > 0 && !(customer && points <= pointsOf(cloud, customer))) {
    return refuse('The customer does not have that many loyalty points.');
  }
  return billRefusal(cloud, business.businessId, body);
}

export function billCalls(cloud: Cloud): Endpoint[] {
  const answer = (bill: Stored<'bill'>, body: BillBody) => {
    const onlineOrderId = idOf(body.onlineOrderId);
    if (onlineOrderId === 0) return success({ salesOrder: billReply(bill) });
    const order = cloud.tables.onlineOrder.byId(bill.businessId, onlineOrderId);
    const isLinked = order?.fields.billId === bill.id;
    return success({ salesOrder: billReply(bill), onlineOrderLink: isLinked ? 'linked' : order ? 'noPermission' : 'notFound' });
  };

  const create = (call: Call<BillBody>): Reply => {
    const { business, user, author, body } = call;
    const refused = refusalOf(cloud, call);
    if (refused) return refused;
    const bill = takeBill(cloud, { business, userId: user.userId, author }, body);
    const order = cloud.tables.onlineOrder.byId(business.businessId, idOf(body.onlineOrderId));
    if (order && mayAny(cloud, user, ['ACCESS_ONLINE_ORDER_VIEW'])) {
      const { userId } = user;
      moveOrder(cloud, order, author, { statusId: OnlineStatus.Completed, userId }, { billId: bill.id, lock: null });
    }
    return answer(bill, body);
  };

  return [
    {
      method: 'POST',
      pattern: '/v3/Sales/Order/Create',
      entity: 'order',
      run(call: Call<BillBody>) {
        const uuid = textOf(call.body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const stored = cloud.tables.bill.byUuid(call.business.businessId, uuid);
        return stored ? repeated(cloud, () => answer(stored, call.body)) : create(call);
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Sales/Order/Update',
      entity: 'order',
      run(call: Call<BillBody>) {
        const { business, user, author, body } = call;
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const stored = cloud.tables.bill.byUuid(business.businessId, uuid);
        if (!stored) return create(call);
        if (JSON.stringify(stored.fields.body) !== JSON.stringify(body)) {
          const refused = refusalOf(cloud, call);
          if (refused) return refused;
          replaceBill(cloud, { business, userId: user.userId, author }, stored, body);
        }
        return answer(stored, body);
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Sales/Order/Refund',
      entity: 'refund',
      run({ business, user, author, body, refundDiff }: Call<RefundRequest>) {
        const { businessId } = business;
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const reply = (refund: Stored<'bill'>) => {
          const sale = cloud.tables.bill.byId(businessId, refund.fields.refundOf ?? 0);
          const refunded = { refundedOrderUUID: sale?.uuid ?? null, refundedInvoiceNo: sale?.fields.invoiceNo ?? null };
          return success({ salesOrder: { ...billReply(refund), ...refunded } });
        };
        const stored = cloud.tables.bill.byUuid(businessId, uuid);
        if (stored) return repeated(cloud, () => reply(stored), 'This refund was already processed');
        const sale = cloud.tables.bill.byUuid(businessId, textOf(body.originalOrderUUID));
        if (!sale) return notFound();
        const refund = takeRefund(cloud, { business, userId: user.userId, author }, sale, body, refundDiff);
        return typeof refund === 'string' ? refuse(refund) : reply(refund);
      },
    },
  ];
}
