// What the figures of a shift mean to whoever counts the drawer: how the sales were paid, how gross becomes net, and whether the count is
// right. Sums and differences are taken in whole minor units, so that a drawer which is exact never shows as a cent short.

import type { ShiftSummary } from '../../../contracts/records.ts';
import { cleanSum, minorUnitsOf, moneyInMinor, roundMoney } from '../../rounding.ts';
import { type JsonRecord, numberOf, recordsOf, text } from '../../values.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';

export interface Taking {
  /** Empty for a payment type that nobody named. */
  readonly name: string;
  readonly amount: number;
  /** Of customers' dues: all that came in as cash, under no name. */
  readonly isCash?: true;
}

export interface ShiftTakings {
  readonly salesTotal: number;
  /** By payment type, cash first; so are the refunds. */
  readonly paidNow: readonly Taking[];
  readonly paidNowTotal: number;
  readonly credit: number;
  readonly loyalty: number;
  readonly refundsPaidBack: readonly Taking[];
  readonly refundsPaidBackTotal: number;
  readonly duePayments: readonly Taking[];
  readonly dueTotal: number;
  /** The money that came in, without credit and points. */
  readonly collected: number;
}

export interface SalesRow {
  readonly kind: 'gross' | 'discount' | 'tax' | 'charges' | 'refunds' | 'net';
  readonly amount: number;
}

export interface CashDifference {
  readonly kind: 'exact' | 'short' | 'over';
  /** Never negative. */
  readonly amount: number;
}

type Summary = ShiftSummary | null;

const COUNTS_FROM = 0.005;
const isMoney = (id: number) => id !== PAYMENT_TYPE_ID_CREDIT && id !== PAYMENT_TYPE_ID_LOYALTY;

/** The figures can't be told yet: what is there would pass for the whole, and what is not would show as 0. */
export const lacksFigures = (summary: Summary): boolean => text(summary?.desktopFiguresMissing) !== null;

export function shiftTakings(summary: Summary, decimals: number): ShiftTakings {
  const total = (entries: readonly Pick<Taking, 'amount'>[]) => cleanSum(sumOf(entries.map(({ amount }) => amount)), decimals);
  const counts = ({ amount }: Taking) => Math.abs(amount) >= COUNTS_FROM;
  const taking = (name: unknown, amount: unknown): Taking => ({ name: text(name) ?? '', amount: roundMoney(amount, decimals) });
  const types = recordsOf(summary?.paymentTypeSummary)
    .map((type) => ({ id: numberOf(type.paymentTypeId), type }))
    .toSorted((a, b) => Number(b.id === PAYMENT_TYPE_ID_CASH) - Number(a.id === PAYMENT_TYPE_ID_CASH));
  const byType = (isMeant: (id: number) => boolean, amountOf: (type: JsonRecord) => unknown) =>
    types.flatMap(({ id, type }) => (isMeant(id) ? [taking(type.paymentTypeName, amountOf(type))] : [])).filter(counts);
  const sold = (type: JsonRecord) => type.totalSaleAmount ?? type.netAmount;

  const paidNow = byType(isMoney, sold);
  const credit = total(byType((id) => id === PAYMENT_TYPE_ID_CREDIT, sold));
  const loyalty = total(byType((id) => id === PAYMENT_TYPE_ID_LOYALTY, sold));
  const refundsPaidBack = byType(isMoney, (type) => Math.abs(numberOf(type.totalRefundAmount)));
  const duePayments = [
    { name: '', amount: cashDuesOf(summary, decimals) / minorUnitsOf(decimals), isCash: true } as const,
    ...recordsOf(summary?.duePaymentSummary).flatMap((due) => (due.isCash ? [] : [taking(due.paymentTypeName, due.amount)])),
  ].filter(counts);

  const [paidNowTotal, refundsPaidBackTotal, dueTotal] = [total(paidNow), total(refundsPaidBack), total(duePayments)];
  const salesTotal =
    summary?.totalNetSale == null
      ? cleanSum(paidNowTotal + credit + loyalty, decimals)
      : roundMoney(summary.totalNetSale, decimals);
  return {
    salesTotal,
    paidNow,
    paidNowTotal,
    credit,
    loyalty,
    refundsPaidBack,
    refundsPaidBackTotal,
    duePayments,
    dueTotal,
    collected: cleanSum(paidNowTotal - refundsPaidBackTotal + dueTotal, decimals),
  };
}

/** In minor units. */
const cashDuesOf = (summary: Summary, decimals: number): number =>
  moneyInMinor(sumOf(recordsOf(summary?.duePaymentSummary).map((due) => (due.isCash ? numberOf(due.amount) : 0))), decimals);

/** From gross to net. Charges are what net sales hold beyond gross, discount and tax, and may be negative. */
export function shiftSalesRows(summary: Summary, decimals: number): readonly SalesRow[] {
  const minor = (value: unknown) => moneyInMinor(value, decimals);
  const [gross, tax, sold] = [minor(summary?.totalGrossSale), minor(summary?.totalTax), minor(summary?.totalNetSale)];
  const [discount, refunds] = [Math.abs(minor(summary?.totalDiscount)), Math.abs(minor(summary?.totalRefund))];
  const row = (kind: SalesRow['kind'], amount: number): SalesRow => ({ kind, amount: amount / minorUnitsOf(decimals) });
  const unlessNone = (kind: SalesRow['kind'], amount: number) => (amount === 0 ? [] : [row(kind, amount)]);
  return [
    row('gross', gross),
    ...unlessNone('discount', discount),
    ...unlessNone('tax', tax),
    ...unlessNone('charges', sold - (gross - discount + tax)),
    row('refunds', refunds),
    row('net', sold - refunds),
  ];
}

/** What lowers the sum is written with a minus, whatever the sign of its amount. */
export const isTakenOff = ({ kind, amount }: SalesRow): boolean => kind === 'discount' || kind === 'refunds' || amount < 0;

/** After refunds. */
export function shiftNetSales(summary: Summary, decimals: number): number {
  const net = moneyInMinor(summary?.totalNetSale, decimals) - Math.abs(moneyInMinor(summary?.totalRefund, decimals));
  return net / minorUnitsOf(decimals);
}

/** `totalCashIn` holds what customers paid on their dues; a cashier looks for the two apart. */
export function cashInSplit(summary: Summary, decimals: number): { readonly cashIn: number; readonly dueCash: number } {
  const all = moneyInMinor(summary?.totalCashIn, decimals);
  const dues = Math.max(0, Math.min(all, cashDuesOf(summary, decimals)));
  return { cashIn: (all - dues) / minorUnitsOf(decimals), dueCash: dues / minorUnitsOf(decimals) };
}

export function cashDifference(counted: unknown, expected: unknown, decimals: number): CashDifference {
  const minor = moneyInMinor(counted, decimals) - moneyInMinor(expected, decimals);
  const kind = minor === 0 ? 'exact' : minor < 0 ? 'short' : 'over';
  return { kind, amount: Math.abs(minor) / minorUnitsOf(decimals) };
}

/** Of a closed shift, which has it stored as counted minus expected. */
export const storedDifference = (difference: unknown, decimals: number): CashDifference =>
  cashDifference(difference, 0, decimals);
