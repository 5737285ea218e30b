// What a receipt says. Its order comes from the cart a moment after the sale, or years later out of a stored bill, and each names some things
// in its own way. So it is read here once; the papers then show figures that they can trust.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { cleanSum } from '../../rounding.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../values.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import type { GstSummaryRow, TaxRow } from '../billing/taxSummary.ts';
import { isAwaitingPayment, loyaltyOfOrder, type OrderLoyalty, showsPointsEarned } from '../customers/orderLoyalty.ts';

/** A sale that was just paid, or a stored bill that is printed again. */
export type ReceiptOrder = BillRecord &
  Fields<
    | 'orderNumber'
    | 'paidAt'
    | 'customer'
    | 'items'
    | 'totals'
    | 'paymentLines'
    | 'changeDue'
    | 'loyalty'
    | 'paymentNote'
    | 'deliverTo'
    | 'syncState'
    | 'invoiceState'
    | 'businessDetail'
  >;

export interface ReceiptCustomer {
  readonly name: string;
  readonly phone: string;
  readonly address: string;
}

export interface ReceiptModifier {
  readonly name: string;
  readonly price: number;
}

export interface ReceiptItem {
  readonly name: string;
  readonly quantity: number;
  readonly price: number;
  readonly amount: number;
  readonly discount: number;
  readonly discountPercent: number;
  readonly mrp: number;
  /** "5%"; empty without a tax. */
  readonly tax: string;
  readonly sku: string;
  readonly barcode: string;
  readonly modifiers: readonly ReceiptModifier[];
  readonly comment: string;
}

export interface ReceiptTotals {
  readonly subtotal: number;
  readonly discount: number;
  /** The two halves of the discount, where both are known. */
  readonly discounts: { readonly items: number; readonly bill: number } | null;
  readonly taxIncluded: number;
  /** On top of the prices. */
  readonly tax: number;
  readonly inclTaxAdjustment: number;
  readonly charges: number;
  readonly roundOff: number;
  readonly grandTotal: number;
  /** Null when the order does not tell. */
  readonly taxableValue: number | null;
  readonly byRate: readonly GstSummaryRow[];
  readonly byTax: { readonly rows: readonly TaxRow[]; readonly taxableValue: number; readonly tax: number } | null;
  readonly breakdown: readonly { readonly name: string; readonly amount: number }[];
}

export interface ReceiptPayment {
  readonly typeId: unknown;
  /** Empty when nobody named it. */
  readonly label: string;
  readonly amount: number;
}

export interface ReceiptPoints extends OrderLoyalty {
  readonly showsEarned: boolean;
}

export interface Receipt {
  readonly number: string;
  readonly diningOption: string;
  readonly customer: ReceiptCustomer | null;
  readonly items: readonly ReceiptItem[];
  readonly totals: ReceiptTotals;
  readonly payments: readonly ReceiptPayment[];
  /** What was given, without what goes onto the customer's account. */
  readonly paid: number;
  readonly change: number;
  /** Still owed; below 0 never. */
  readonly balance: number;
  readonly points: ReceiptPoints | null;
}

const MOST_DECIMALS = 3; // of any currency

const wordsOf = (...values: readonly unknown[]): string =>
  values.map((value) => (typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '')).find(Boolean) ?? '';

/** The first that is there, also when it is 0. */
const figureOf = (...values: readonly unknown[]): number => numberOf(values.find((value) => value != null));

/** The shop's own records call a customer otherwise than receipts do. Null for a sale to nobody. */
function receiptCustomerOf(customer: unknown): ReceiptCustomer | null {
  if (!isRecord(customer)) return null;
  return {
    name: wordsOf(customer.name, customer.displayName, customer.customerName),
    phone: wordsOf(customer.phone, customer.mobileNumber),
    address: wordsOf(customer.address),
  };
}

export const itemCommentOf = ({ comment }: Fields<'comment'>): string => (typeof comment === 'string' ? comment.trim() : '');

function itemOf(line: JsonRecord): ReceiptItem {
  const price = figureOf(line.price, line.unitPrice);
  const quantity = numberOf(line.quantity);
  const taxPercent = figureOf(line.taxPercent, line.taxRate);
  return {
    name: wordsOf(line.name, line.itemName) || '—',
    quantity,
    price,
    amount: numberOf(line.totalPrice) || quantity * price,
    discount: figureOf(line.totalDiscount, line.discountAmount, line.discount),
    discountPercent: figureOf(line.discountPercent, line.discountPercentage),
    mrp: figureOf(line.mrp, line.originalPrice, price),
    tax: wordsOf(line.taxLabel) || (taxPercent > 0 ? `${taxPercent}%` : ''),
    sku: wordsOf(line.skuCode),
    barcode: wordsOf(line.barCode),
    modifiers: recordsOf(line.modifiers ?? line.listOrderItemModifier).map((modifier) => ({
      name: wordsOf(modifier.name, modifier.itemName),
      price: numberOf(modifier.price),
    })),
    comment: itemCommentOf(line),
  };
}

const rateRowOf = (row: JsonRecord): GstSummaryRow => ({
  rate: numberOf(row.rate),
  taxableValue: numberOf(row.taxableValue),
  tax: numberOf(row.tax),
});

function byTaxOf(summary: unknown): ReceiptTotals['byTax'] {
  if (!isRecord(summary)) return null;
  const rows = recordsOf(summary.rows).map((row) => ({
    ...rateRowOf(row),
    name: wordsOf(row.name),
    included: row.included === true,
  }));
  return rows.length > 0 ? { rows, taxableValue: numberOf(summary.taxableValue), tax: numberOf(summary.tax) } : null;
}

/** The cart and the bill's body have names of their own for the same sums. */
function totalsOf(order: ReceiptOrder): ReceiptTotals {
  const totals = isRecord(order.totals) ? order.totals : {};
  const [items, bill] = [totals.discountProduct, totals.totalExtraDiscount ?? totals.discountExtra];
  return {
    subtotal: figureOf(totals.subtotal, totals.grossPrice),
    discount: figureOf(totals.discountAmount, totals.totalDiscount),
    discounts: items == null || bill == null ? null : { items: numberOf(items), bill: numberOf(bill) },
    taxIncluded: numberOf(totals.totalTaxIncluded),
    tax: figureOf(totals.taxAmount, totals.totalTax),
    inclTaxAdjustment: numberOf(totals.inclTaxAdjustment),
    charges: figureOf(totals.chargesAmount, totals.totalOtherCharges),
    roundOff: numberOf(totals.roundOff),
    grandTotal: figureOf(totals.grandTotal, totals.netPrice),
    taxableValue: totals.taxableValue == null ? null : numberOf(totals.taxableValue),
    byRate: recordsOf(totals.gstSummary).map(rateRowOf),
    byTax: byTaxOf(totals.taxSummary),
    breakdown: recordsOf(totals.taxBreakdown).map((tax) => ({
      name: wordsOf(tax.taxName, tax.name),
      amount: figureOf(tax.taxAmount, tax.value),
    })),
  };
}

function pointsOf(order: ReceiptOrder, earnPercent: number): ReceiptPoints | null {
  const loyalty = loyaltyOfOrder(order);
  if (!loyalty) return null;
  const hasCustomer = Boolean(order.customer || order.customerId) || loyalty.used > 0;
  const showsEarned = showsPointsEarned(loyalty, { hasCustomer, earnPercent, awaitingPayment: isAwaitingPayment(order) });
  return { ...loyalty, showsEarned };
}

const typeIdOf = ({ paymentTypeId, methodId }: JsonRecord) => paymentTypeId ?? methodId;

/** Each way to pay once, as the bill is saved: the paper that is printed again later comes from there. */
function paymentsOf(lines: readonly JsonRecord[]): ReceiptPayment[] {
  return [...Map.groupBy(lines, (line) => typeIdOf(line) ?? line).values()].map((parts) => {
    const [{ method, paymentTypeName, ...first } = {}] = parts;
    const amounts = parts.map(({ amount, paymentTotal }) => figureOf(amount, paymentTotal));
    return { typeId: typeIdOf(first), label: wordsOf(method, paymentTypeName), amount: cleanSum(sumOf(amounts), MOST_DECIMALS) };
  });
}

/** `earnPercent` is what the shop gives back in points. */
export function readReceipt(order: ReceiptOrder, earnPercent = 0): Receipt {
  const lines = recordsOf(order.paymentLines);
  const isOnAccount = (line: JsonRecord) => Number(typeIdOf(line)) === PAYMENT_TYPE_ID_CREDIT;
  const given = isAwaitingPayment(order) ? lines.filter((line) => !isOnAccount(line)) : lines;
  const paid = sumOf(given.map(({ amount, paymentAmountTendered }) => figureOf(amount, paymentAmountTendered)));
  const change = numberOf(order.changeDue);
  const totals = totalsOf(order);
  return {
    number: wordsOf(order.orderNumber),
    diningOption: isRecord(order.diningOption) ? wordsOf(order.diningOption.name) : '',
    customer: receiptCustomerOf(order.customer),
    items: recordsOf(order.items).map(itemOf),
    totals,
    payments: paymentsOf(lines),
    paid,
    change,
    balance: Math.max(0, cleanSum(totals.grandTotal - paid + change, MOST_DECIMALS)),
    points: pointsOf(order, earnPercent),
  };
}
