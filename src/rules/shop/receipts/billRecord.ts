// A sale or refund in the form that all screens use. The server, this computer's own copy and older versions name some fields
// differently; only this file knows those names. Amounts and states keep the names that they have in stored bills, so that the
// shared rules accept them too.

import type {
  BillCharge,
  BillLine,
  BillPayment,
  BillRecord,
  BillTax,
  CloudBill,
  Fields,
  ShownBill,
} from '../../../contracts/records.ts';
import {
  digitsOf,
  idParam,
  type JsonRecord,
  numberOf,
  numberOrNull,
  recordsOf,
  text,
  trimmedTextOf,
  trimmedTextOrNull,
} from '../../values.ts';
import { STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { chargesOf, linesOf, modifiersOf, paymentsOf, taxesOf } from '../billing/billParts.ts';
import { FIXED_AMOUNT, isSoldByWeight } from '../billing/billTotals.ts';
import type { TaxEntry } from '../billing/linePricing.ts';
import { onlineOrderNoOf, statedOrderSource } from '../billing/orderSource.ts';

/** A bill without its lines and payments, as lists hold it. */
export interface BillHead {
  /** The id in request paths and bodies; below 0 until the bill is uploaded. */
  readonly salesOrderId: number | null;
  readonly uuid: string | null;
  /** Empty without one. */
  readonly receiptNumber: string;
  /** 1 a sale, 2 a refund. */
  readonly status: number;
  /** 10 pending, 11 paid, 12 paid in part, 13 failed. */
  readonly paymentStatus: number;
  readonly netPrice: number;
  /** As the server writes times. */
  readonly orderedDate: string | null;
  readonly createdBy: string | null;
  readonly createdByUserId: number | null;
  readonly invoiceNo: string | null;
  /** The invoice number of the sale that was refunded. */
  readonly refundedInvoiceNo: string | null;
  readonly channelType: number | null;
  /** 1 the counter, 2 the online store; null when nothing says so. */
  readonly orderSource: number | null;
  readonly onlineOrderNo: string | null;
  readonly customerId: number | null;
  readonly customerName: string | null;
  readonly customerMobile: string | null;
  /** "pending_upload" in this or the next field: the server doesn't have the bill yet. */
  readonly syncState: string | null;
  readonly invoiceState: string | null;
}

export interface BillItem {
  readonly uuid: string | null;
  readonly itemName: string;
  readonly comment: string;
  readonly quantity: number;
  readonly refundedQuantity: number;
  readonly isWeighed: boolean;
  readonly price: number;
  readonly modifiers: readonly SoldModifier[];
  readonly skuCode: string;
  readonly barCode: string;
  readonly taxes: readonly TaxEntry[];
  /** The rates of all its taxes, added up. */
  readonly taxPercentage: number;
  readonly tax: number;
  readonly discountPercentage: number;
  readonly totalDiscount: number;
  /** Null on older bills, whose lines don't carry their share. */
  readonly billDiscountShare: number | null;
  /** Before the line's discount. */
  readonly grossPrice: number;
  readonly netPrice: number;
}

export interface SoldModifier {
  readonly name: string;
  readonly price: number;
}

export interface PaymentOnBill {
  readonly paymentTypeId: number | null;
  /** Empty when the payment has no name. */
  readonly name: string;
  readonly paymentAmountTendered: number;
  readonly paymentTotal: number;
  readonly paymentChange: number;
}

export interface ChargeOnBill {
  readonly name: string;
  /** False for a percentage. */
  readonly isFixed: boolean;
  readonly percentage: number;
  readonly amount: number;
}

export interface Bill extends BillHead {
  /** Also true when only the reference to the refunded sale shows it. */
  readonly isRefund: boolean;
  readonly customerEmail: string | null;
  /** Digits alone; empty when unknown. */
  readonly customerMobileCountryCode: string;
  readonly customerWhatsappOptOut: boolean;
  readonly diningOption: string | null;
  readonly note: string | null;
  readonly grossPrice: number;
  readonly totalDiscount: number;
  /** Taxes added to the prices. */
  readonly totalTax: number;
  readonly totalTaxIncluded: number;
  readonly totalOtherCharges: number;
  readonly roundOff: number;
  /** Null when the server didn't send it, like the next two. */
  readonly loyaltyPointUsed: number | null;
  readonly loyaltyPointEarned: number | null;
  readonly loyaltyBalance: number | null;
  readonly items: readonly BillItem[];
  readonly payments: readonly PaymentOnBill[];
  readonly charges: readonly ChargeOnBill[];
  /** The record with today's field names, for the shared rules about refunds and sums. */
  readonly record: BillRecord;
}

type SpelledBill = CloudBill & ShownBill & Fields<'salesOrderItems' | 'items' | 'referenceNumber'>;
type SpelledLine = BillLine & Fields<'productName' | 'name' | 'salesOrderItemModifiers' | 'soldBy'>;

/** The number by which people ask for the bill. */
export const billNumberOf = ({ receiptNumber, salesOrderId }: Pick<BillHead, 'receiptNumber' | 'salesOrderId'>): string =>
  receiptNumber || String(salesOrderId ?? '');

export const billKeyOf = ({ uuid, salesOrderId }: Pick<BillHead, 'uuid' | 'salesOrderId'>): string =>
  uuid ?? String(salesOrderId);

const NOBODY = '-';

export function readBillHead(record: SpelledBill): BillHead {
  const createdBy = trimmedTextOrNull(record.createdBy);
  return {
    salesOrderId: idParam(record.salesOrderId),
    uuid: trimmedTextOrNull(record.uuid),
    receiptNumber: trimmedTextOf(record.receiptNumber ?? record.referenceNumber),
    status: record.status === 'Success' ? STATUS_SALE : numberOf(record.status),
    paymentStatus: numberOf(record.paymentStatus),
    netPrice: numberOf(record.netPrice),
    orderedDate: text(record.orderedDate),
    createdBy: createdBy === NOBODY ? null : createdBy,
    createdByUserId: idParam(record.createdByUserId),
    invoiceNo: trimmedTextOrNull(record.invoiceNo),
    refundedInvoiceNo: trimmedTextOrNull(record.refundedInvoiceNo),
    channelType: numberOrNull(record.channelType),
    orderSource: statedOrderSource(record),
    onlineOrderNo: onlineOrderNoOf(record),
    customerId: idParam(record.customerId),
    customerName: trimmedTextOrNull(record.customerName),
    customerMobile: trimmedTextOrNull(record.customerMobile),
    syncState: text(record.syncState),
    invoiceState: text(record.invoiceState),
  };
}

const readModifier = ({ itemName, name, price }: JsonRecord): SoldModifier => ({
  name: trimmedTextOf(itemName ?? name),
  price: numberOf(price),
});

const readTax = ({ taxName, taxPercentage, approachType }: BillTax): TaxEntry => ({
  name: text(taxName),
  taxPercentage: numberOf(taxPercentage),
  approachType: numberOf(approachType),
});

const readItem = (line: SpelledLine): BillItem => ({
  uuid: trimmedTextOrNull(line.uuid),
  itemName: trimmedTextOf(line.itemName),
  comment: trimmedTextOf(line.comment),
  quantity: numberOf(line.quantity),
  refundedQuantity: numberOf(line.refundedQuantity),
  isWeighed: isSoldByWeight(line),
  price: numberOf(line.price),
  modifiers: modifiersOf(line).map(readModifier),
  skuCode: trimmedTextOf(line.skuCode),
  barCode: trimmedTextOf(line.barCode),
  taxes: taxesOf(line).map(readTax),
  taxPercentage: numberOf(line.totaltaxPercentage),
  tax: numberOf(line.totaltaxableValue),
  discountPercentage: numberOf(line.discountPercentage),
  totalDiscount: numberOf(line.totalDiscount),
  billDiscountShare: numberOrNull(line.billDiscountShare),
  grossPrice: numberOf(line.grossPrice),
  netPrice: numberOf(line.netPrice),
});

const readPayment = (payment: BillPayment): PaymentOnBill => ({
  paymentTypeId: idParam(payment.paymentTypeId),
  name: text(payment.name) ?? text(payment.paymentTypeName) ?? '',
  paymentAmountTendered: numberOf(payment.paymentAmountTendered ?? payment.paymentTotal),
  paymentTotal: numberOf(payment.paymentTotal),
  paymentChange: numberOf(payment.paymentChange),
});

const readCharge = ({ name, type, percentage, amount }: BillCharge): ChargeOnBill => ({
  name: trimmedTextOf(name),
  isFixed: Number(type) === FIXED_AMOUNT,
  percentage: numberOf(percentage),
  amount: numberOf(amount),
});

/** Renames the lists of an older server to today's names. */
function asToday(record: SpelledBill): SpelledBill {
  const lines: readonly SpelledLine[] = recordsOf(record.listOrderItems ?? record.salesOrderItems ?? record.items);
  return {
    ...record,
    listOrderItems: lines.map((line) => ({
      ...line,
      itemName: text(line.itemName) ?? text(line.productName) ?? text(line.name) ?? '',
      listOrderItemModifier: line.listOrderItemModifier ?? line.salesOrderItemModifiers,
    })),
    listOrderPayments: paymentsOf(record).map((payment) => ({
      ...payment,
      paymentTotal: payment.paymentTotal ?? payment.paymentAmountTendered,
    })),
  };
}

export function readBill(given: SpelledBill): Bill {
  const head = readBillHead(given);
  const record = { ...asToday(given), status: head.status };
  const { refundedSaleOrderUUID, refundedSaleOrderId } = record;
  return {
    ...head,
    isRefund: head.status === STATUS_REFUND || Boolean(refundedSaleOrderUUID || refundedSaleOrderId || head.refundedInvoiceNo),
    customerEmail: text(record.customerEmail),
    customerMobileCountryCode: digitsOf(record.customerMobileCountryCode),
    customerWhatsappOptOut: record.customerWhatsappOptOut === true,
    diningOption: trimmedTextOrNull(record.diningOption),
    note: trimmedTextOrNull(record.note),
    grossPrice: numberOf(record.grossPrice),
    totalDiscount: numberOf(record.totalDiscount),
    totalTax: numberOf(record.totaltaxExcludedInPrice),
    totalTaxIncluded: numberOf(record.totaltaxIncludedInPrice),
    totalOtherCharges: numberOf(record.totalOtherCharges),
    roundOff: numberOf(record.roundOff),
    loyaltyPointUsed: numberOrNull(record.loyaltyPointUsed),
    loyaltyPointEarned: numberOrNull(record.loyaltyPointEarned),
    loyaltyBalance: numberOrNull(record.loyaltyBalance),
    items: linesOf(record).map(readItem),
    payments: paymentsOf(record).map(readPayment),
    charges: chargesOf(record).map(readCharge),
    record,
  };
}
