// What a receipt says: of a sale that was just paid, or years later of the stored bill. Papers, printers and the screen after a payment show
// its figures as they are.

import { cleanSum } from '../../rounding.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import type { GstSummaryRow, TaxBreakdown } from '../billing/taxSummary.ts';
import type { Customer } from '../customers/customerRecord.ts';
import { isAwaitingPayment, type OrderLoyalty } from '../customers/orderLoyalty.ts';
import type { BillHead, SoldModifier } from './billRecord.ts';
import type { BusinessHeader } from './businessHeader.ts';

export interface ReceiptOrder {
  /** Which bill it is the receipt of. */
  readonly bill: BillHead;
  readonly number: string;
  /** As the server writes times; null when unknown. */
  readonly paidAt: string | null;
  /** Empty without one. */
  readonly diningOption: string;
  /** Null for a sale to nobody. */
  readonly customer: ReceiptCustomer | null;
  readonly items: readonly ReceiptItem[];
  readonly totals: ReceiptTotals;
  readonly payments: readonly ReceiptPayment[];
  /** What was given, without what goes onto the customer's account. */
  readonly paid: number;
  readonly change: number;
  /** Still owed; below 0 never. */
  readonly balance: number;
  readonly points: OrderLoyalty | null;
  /** Both empty where nobody wrote any. */
  readonly deliverTo: string;
  readonly note: string;
}

/** What the screen after a payment is opened with. */
export interface SoldOrder extends ReceiptOrder {
  readonly buyer: Customer | null;
  /** Null when it was not read yet. */
  readonly business: BusinessHeader | null;
}

export interface ReceiptCustomer {
  readonly name: string;
  readonly phone: string;
  readonly address: string;
}

export interface ReceiptItem {
  readonly name: string;
  readonly quantity: number;
  readonly price: number;
  readonly amount: number;
  /** With its own discount, and the taxes that come on top. */
  readonly net: number;
  readonly discount: number;
  readonly discountPercent: number;
  /** "5%"; empty without a tax. */
  readonly tax: string;
  readonly sku: string;
  readonly barcode: string;
  readonly modifiers: readonly SoldModifier[];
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
  /** Null where there is none, or nobody knows them apart. */
  readonly byTax: TaxBreakdown | null;
  readonly breakdown: readonly { readonly name: string; readonly amount: number }[];
}

export interface ReceiptPayment {
  readonly typeId: number | null;
  /** Empty when nobody named it. */
  readonly label: string;
  readonly amount: number;
}

export interface PaidBill {
  readonly bill: Pick<BillHead, 'status' | 'paymentStatus'>;
  readonly grandTotal: number;
  readonly change: number;
}

const MOST_DECIMALS = 3; // of any currency

export const taxesOnReceipt = (taxes: TaxBreakdown | null): ReceiptTotals['byTax'] => (taxes?.rows.length ? taxes : null);

/** Each way to pay stands once, as the bill is saved: the paper that is printed again later comes from there. */
export function receiptPaymentsOf(
  lines: readonly ReceiptPayment[],
  { bill, grandTotal, change }: PaidBill,
): Pick<ReceiptOrder, 'payments' | 'paid' | 'change' | 'balance'> {
  const given = isAwaitingPayment(bill) ? lines.filter(({ typeId }) => typeId !== PAYMENT_TYPE_ID_CREDIT) : lines;
  const paid = sumOf(given.map(({ amount }) => amount));
  return {
    payments: [...Map.groupBy(lines, (line) => line.typeId ?? line).values()].map((parts) => ({
      ...parts[0]!,
      amount: cleanSum(sumOf(parts.map(({ amount }) => amount)), MOST_DECIMALS),
    })),
    paid,
    change,
    balance: Math.max(0, cleanSum(grandTotal - paid + change, MOST_DECIMALS)),
  };
}
