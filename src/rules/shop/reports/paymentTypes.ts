// Groups payment types by their names. Shops name their types freely, such as "Khata" or "PhonePe UPI", but the day's total shows
// cash, QR payments, credit and the rest separately, because the owner counts the drawer against the cash.

import { cleanSum } from '../../rounding.ts';
import type { JsonRecord } from '../../values.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../billing/billBody.ts';
import { figuresIn, textsIn } from './reportFields.ts';

/** The sales paid with one payment type. Rows of old bills have its name, but no id. */
export const readPaymentTypeRow = (row: JsonRecord) => ({
  ...textsIn(row, 'paymentType'),
  ...figuresIn(row, 'paymentTypeId', 'totalTransactionCount', 'totalTransactionSale', 'totalTransactionRefund', 'netSale'),
});
export type PaymentTypeRow = ReturnType<typeof readPaymentTypeRow>;

const PaymentTypeClass = Object.freeze({ CASH: 'cash', UPI: 'upi', CREDIT: 'credit', OTHER: 'other' });
export type PaymentTypeClass = (typeof PaymentTypeClass)[keyof typeof PaymentTypeClass];

export type PaymentTypeSummary = Readonly<Record<PaymentTypeClass | 'total', number>>;

export interface PaymentSummaryTexts {
  readonly title: string;
  readonly date: string;
  /** Without a word for credit, its line is left out. */
  readonly labels: Readonly<Record<Exclude<PaymentTypeClass, 'credit'> | 'total', string>> & { readonly credit?: string };
  readonly summary: PaymentTypeSummary;
  readonly money: (amount: number) => string;
}

const CREDIT_WORDS = ['credit', 'khata', 'udhaar', 'udhar'];
const QR_WORDS = ['upi', 'gpay', 'google pay', 'phonepe', 'phone pe', 'paytm', 'bhim', 'qr'];

/** In currency units; a smaller amount is a binary rounding error. */
const NOTHING = 0.0005;
const NO_OTHERS = 0.005;
const MOST_NAMES = 3;

export function paymentTypeClassOf({
  paymentType,
  paymentTypeId,
}: Pick<PaymentTypeRow, 'paymentType' | 'paymentTypeId'>): PaymentTypeClass {
  if (paymentTypeId === PAYMENT_TYPE_ID_CREDIT) return PaymentTypeClass.CREDIT;
  const words = paymentType.toLowerCase();
  const holdsAny = (wanted: readonly string[]) => wanted.some((word) => words.includes(word));
  if (words.includes('cash')) return PaymentTypeClass.CASH;
  if (!words.includes('card') && holdsAny(CREDIT_WORDS)) return PaymentTypeClass.CREDIT;
  return holdsAny(QR_WORDS) ? PaymentTypeClass.UPI : PaymentTypeClass.OTHER;
}

export function summarizePaymentTypes(rows: readonly PaymentTypeRow[], decimals: unknown): PaymentTypeSummary {
  const sum = (wanted?: PaymentTypeClass) =>
    cleanSum(
      rows
        .filter((row) => wanted === undefined || paymentTypeClassOf(row) === wanted)
        .reduce((total, { netSale }) => total + (netSale ?? 0), 0),
      decimals,
    );
  const { CASH, UPI, CREDIT, OTHER } = PaymentTypeClass;
  return { cash: sum(CASH), upi: sum(UPI), credit: sum(CREDIT), other: sum(OTHER), total: sum() };
}

/** The names of the other payment types while they are few, else `fallback`. */
export function otherPaymentLabel(rows: readonly PaymentTypeRow[], fallback: string): string {
  const names = new Map<string, string>();
  for (const row of rows) {
    const name = row.paymentType;
    const counts = paymentTypeClassOf(row) === PaymentTypeClass.OTHER && Math.abs(row.netSale ?? 0) >= NOTHING;
    if (name !== '' && counts && !names.has(name.toLowerCase())) names.set(name.toLowerCase(), name);
  }
  return names.size >= 1 && names.size <= MOST_NAMES ? [...names.values()].join(' / ') : fallback;
}

/** The day's total as the text of a message. */
export function paymentSummaryText({ title, date, labels, summary, money }: PaymentSummaryTexts): string {
  const line = (name: keyof PaymentTypeSummary) => `${labels[name]}: ${money(summary[name])}`;
  return [
    `${title} – ${date}`,
    line('cash'),
    line('upi'),
    labels.credit && Math.abs(summary.credit) >= NOTHING && line('credit'),
    Math.abs(summary.other) >= NO_OTHERS && line('other'),
    line('total'),
  ]
    .filter(Boolean)
    .join('\n');
}
