// The content of a receipt, for a sale that was just paid as well as for a bill stored years ago. Printed receipts and the screen
// after a payment show its figures unchanged.

import { cleanSum } from '../../rounding.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import type { GstSummaryRow, TaxBreakdown } from '../billing/taxSummary.ts';
import type { Customer } from '../customers/customerRecord.ts';
import { isAwaitingPayment, type OrderLoyalty } from '../customers/orderLoyalty.ts';
import type { BillHead, SoldModifier } from './billRecord.ts';
import type { BusinessHeader } from './businessHeader.ts';

export interface ReceiptOrder {
  readonly bill: BillHead;
  readonly number: string;
  /** As the server writes times; null when unknown. */
  readonly paidAt: string | null;
  /** Empty without one. */
  readonly diningOption: string;
  /** Null for a sale without a customer. */
  readonly customer: ReceiptCustomer | null;
  readonly items: readonly ReceiptItem[];
  readonly totals: ReceiptTotals;
  readonly payments: readonly ReceiptPayment[];
  /** The money given, without the part bought on credit. */
  readonly paid: number;
  readonly change: number;
  /** What is still owed; never below 0. */
  readonly balance: number;
  readonly points: OrderLoyalty | null;
  /** Empty when there is none, like `note`. */
  readonly deliverTo: string;
  readonly note: string;
}

/** What the screen after a payment receives. */
export interface SoldOrder extends ReceiptOrder {
  readonly buyer: Customer | null;
  /** Null when the shop's details aren't loaded yet. */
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
  /** After the line's own discount, with the taxes added to the price. */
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
  /** The discounts of the lines and of the bill; null unless both are known. */
  readonly discounts: { readonly items: number; readonly bill: number } | null;
  readonly taxIncluded: number;
  /** Taxes added to the prices. */
  readonly tax: number;
  readonly inclTaxAdjustment: number;
  readonly charges: number;
  readonly roundOff: number;
  readonly grandTotal: number;
  /** Null when the order does not tell. */
  readonly taxableValue: number | null;
  readonly byRate: readonly GstSummaryRow[];
  /** Null without taxes, or when they aren't known one by one. */
  readonly byTax: TaxBreakdown | null;
  readonly breakdown: readonly { readonly name: string; readonly amount: number }[];
}

export interface ReceiptPayment {
  readonly typeId: number | null;
  /** Empty when the payment has no name. */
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

/** One entry per payment type, as in the stored bill, because a reprint is made from that. */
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
