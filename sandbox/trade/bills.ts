// Books an uploaded bill: receipt and invoice number, stock, the customer's credit and points. Its amounts are not calculated
// again, because the till's bill is the valid one.

import type { BillBody, BillLine, Fields } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import {
  creditAmountOf,
  PAYMENT_TYPE_ID_LOYALTY,
  PaymentStatus,
  paymentStatusOf,
  STATUS_SALE,
} from '../../src/rules/shop/billing/billBody.ts';
import { linesOf, paymentsOf } from '../../src/rules/shop/billing/billParts.ts';
import { numberOf, utcMsOf } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import { type Bill, type Business, type Customer, type Stored, Way } from '../state/records.ts';
import type { Author, Item } from '../state/table.ts';
import { idOf, sum, textOf } from '../values.ts';

/** Who uploads a bill, to which business, and the server's time. */
export interface Sender {
  readonly business: Business;
  readonly userId: number;
  readonly author: Author;
}

/** The setting with the next invoice number; a new prefix doesn't restart the numbers. */
export const NEXT_INVOICE = 'RECEIPT.NEXTINVOICESEQ';

export function decimalsOf(business: Business): number {
  return numberOf(business.settings['GENERAL.DECIMALPLACES'] ?? '2');
}

export function pointsPaidOf(body: BillBody): number {
  const points = paymentsOf(body).filter((payment) => idOf(payment.paymentTypeId) === PAYMENT_TYPE_ID_LOYALTY);
  return sum(points.map((payment) => numberOf(payment.paymentTotal)));
}

export function pointsOf(cloud: Cloud, customer: Item<Customer>): number {
  const bills = cloud.tables.bill.where(customer.businessId, 'customerId', customer.id);
  const points = sum(bills.map(({ fields }) => fields.pointsEarned - fields.pointsUsed));
  return roundMoney(customer.fields.openingPoints + points, 2);
}

/** What is still owed for a sale on credit. */
export function pendingOf({ credit, creditSettled, creditRefunded }: Bill): number {
  return roundMoney(credit - creditSettled - creditRefunded, 3);
}

export function isNumberTaken(cloud: Cloud, businessId: number, receiptNumber: string): boolean {
  return cloud.tables.bill.where(businessId, 'receiptNumber', receiptNumber).length > 0;
}

function freeReceiptNumber(cloud: Cloud, businessId: number, wanted: string): string {
  if (!isNumberTaken(cloud, businessId, wanted)) return wanted;
  let copy = 2;
  while (isNumberTaken(cloud, businessId, `${wanted}-${copy}`)) copy += 1;
  return `${wanted}-${copy}`;
}

function nextInvoiceNo(business: Business): string {
  const number = numberOf(business.settings[NEXT_INVOICE]);
  business.settings[NEXT_INVOICE] = String(number + 1);
  return `${business.settings['RECEIPT.INVOICEPREFIX'] ?? ''}${number}`;
}

/** The points that a customer earns by paying this amount. */
export function pointsFor(business: Business, paid: number): number {
  return roundMoney((paid * numberOf(business.settings['GENERAL.LOYALTYPERCENTAGE'])) / 100, 2);
}

/** Only for a fully paid bill; amounts paid with points or refunded earn none. */
function earnedBy(business: Business, bill: Bill): number {
  if (bill.customerId === null) return 0;
  return pointsFor(business, numberOf(bill.body.netPrice) - bill.pointsUsed - bill.refundedNet);
}

/** The sale's new state after a payment or a refund. Once nothing is owed, it gets its invoice number and its points. */
export function settledBill(business: Business, bill: Bill): Bill {
  const pending = pendingOf(bill);
  if (pending > 0) {
    const isPartPaid = pending < bill.credit || paymentStatusOf(bill.body) === PaymentStatus.PartiallyPaid;
    return { ...bill, paymentStatus: isPartPaid ? PaymentStatus.PartiallyPaid : PaymentStatus.Pending, pointsEarned: 0 };
  }
  if (bill.paymentStatus === PaymentStatus.Paid) return bill;
  return {
    ...bill,
    paymentStatus: PaymentStatus.Paid,
    invoiceNo: bill.invoiceNo ?? nextInvoiceNo(business),
    pointsEarned: earnedBy(business, bill),
  };
}

/** Changes the stock of the sold products; `direction` is -1 for a sale, 1 when the goods come back. */
export function moveStock(cloud: Cloud, businessId: number, lines: readonly BillLine[], direction: 1 | -1): void {
  for (const line of lines) {
    const product = cloud.tables.product.byUuid(businessId, textOf(line.productUUID));
    // This is no change of the product for a pull: tills subtract their own sales, and a full pull has the new stock.
    if (product?.fields.trackStock) {
      const stock = roundMoney(product.fields.stockInHand + direction * numberOf(line.quantity), 3);
      product.fields = { ...product.fields, stockInHand: stock };
    }
  }
}

export function shiftOf(cloud: Cloud, businessId: number, body: Fields<'shiftID' | 'shiftUUID'>): Stored<'shift'> | undefined {
  const { shift } = cloud.tables;
  return shift.byId(businessId, idOf(body.shiftID)) ?? shift.byUuid(businessId, textOf(body.shiftUUID));
}

function billOf(cloud: Cloud, { business, userId, author }: Sender, body: BillBody, receiptNumber: string): Bill {
  const customer = cloud.tables.customer.byUuid(business.businessId, textOf(body.customerUUID));
  return {
    body,
    receiptNumber,
    invoiceNo: null,
    status: numberOf(body.status) || STATUS_SALE,
    paymentStatus: PaymentStatus.Pending, // until the bill is booked
    userId,
    customerId: customer?.id ?? null,
    shiftId: shiftOf(cloud, business.businessId, body)?.id ?? null,
    orderedAt: utcMsOf(body.orderedDate) || author.at,
    onlineOrderId: idOf(body.onlineOrderId) || null,
    refundOf: null,
    refundedQuantities: {},
    refundedNet: 0,
    credit: creditAmountOf(body),
    creditSettled: 0,
    creditRefunded: 0,
    pointsUsed: pointsPaidOf(body),
    pointsEarned: 0,
    pointsBalance: null,
  };
}

function bookSale(cloud: Cloud, sender: Sender, bill: Stored<'bill'>): void {
  const { business, userId, author } = sender;
  const { fields } = bill;
  if (fields.status !== STATUS_SALE) return;
  moveStock(cloud, business.businessId, linesOf(fields.body), -1);
  if (fields.credit > 0 && fields.customerId !== null) {
    const entry = {
      customerId: fields.customerId,
      type: Way.Out,
      amount: fields.credit,
      comment: fields.receiptNumber,
      paymentTypeId: null,
      paymentDate: null,
      userId,
      madeAt: fields.orderedAt,
      billId: bill.id,
      settlements: [],
    };
    cloud.tables.ledger.add(
      { id: cloud.nextId('ledger'), uuid: cloud.nextUuid(), businessId: business.businessId, fields: entry },
      author,
    );
  }
  bill.fields = settledBill(business, fields);
  const customer = cloud.tables.customer.byId(business.businessId, fields.customerId ?? 0);
  if (customer) bill.fields = { ...bill.fields, pointsBalance: pointsOf(cloud, customer) };
}

/** Books a bill that has passed its checks. */
export function takeBill(cloud: Cloud, sender: Sender, body: BillBody): Stored<'bill'> {
  const { businessId } = sender.business;
  const receiptNumber = freeReceiptNumber(cloud, businessId, textOf(body.receiptNumber));
  const bill = cloud.tables.bill.add(
    { id: cloud.nextId('bill'), uuid: textOf(body.uuid), businessId, fields: billOf(cloud, sender, body, receiptNumber) },
    sender.author,
  );
  bookSale(cloud, sender, bill);
  return bill;
}

/** Replaces a bill's body and books the difference; its printed numbers stay the same. */
export function replaceBill(cloud: Cloud, sender: Sender, bill: Stored<'bill'>, body: BillBody): void {
  const { businessId } = sender.business;
  const old = bill.fields;
  if (old.status === STATUS_SALE) moveStock(cloud, businessId, linesOf(old.body), 1);
  for (const entry of cloud.tables.ledger.where(businessId, 'billId', bill.id)) {
    cloud.tables.ledger.remove(entry, sender.author);
  }
  const fields = { ...billOf(cloud, { ...sender, userId: old.userId }, body, old.receiptNumber), invoiceNo: old.invoiceNo };
  cloud.tables.bill.change(bill, fields, sender.author);
  bookSale(cloud, sender, bill);
}
