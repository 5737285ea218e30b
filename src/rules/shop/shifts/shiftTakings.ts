// Explains the figures of a shift to the person who counts the drawer: how the sales were paid, how gross becomes net, and
// whether the count is right. Everything is computed in whole minor units, so that an exact drawer never shows as a cent short.

import { cleanSum, minorUnitsOf, moneyInMinor, roundMoney } from '../../rounding.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import type { PaymentTypeTotal } from './shiftFigures.ts';
import type { ShiftFigures } from './shiftRecord.ts';

export interface Taking {
  /** Empty for a payment type without a name. */
  readonly name: string;
  readonly amount: number;
  /** Only in `duePayments`: the sum of all that was paid in cash, which has no name. */
  readonly isCash?: true;
}

export interface ShiftTakings {
  readonly salesTotal: number;
  /** By payment type, cash first, like `refundsPaidBack`. */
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

const COUNTS_FROM = 0.005;
const isMoney = (id: number) => id !== PAYMENT_TYPE_ID_CREDIT && id !== PAYMENT_TYPE_ID_LOYALTY;

export function shiftTakings(figures: ShiftFigures, decimals: number): ShiftTakings {
  const total = (entries: readonly Pick<Taking, 'amount'>[]) => cleanSum(sumOf(entries.map(({ amount }) => amount)), decimals);
  const counts = ({ amount }: Taking) => Math.abs(amount) >= COUNTS_FROM;
  const taking = (name: string, amount: number): Taking => ({ name, amount: roundMoney(amount, decimals) });
  const isCash = ({ paymentTypeId }: PaymentTypeTotal) => Number(paymentTypeId === PAYMENT_TYPE_ID_CASH);
  const types = figures.paymentTypeSummary.toSorted((a, b) => isCash(b) - isCash(a));
  const byType = (isMeant: (id: number) => boolean, amountOf: (type: PaymentTypeTotal) => number) =>
    types
      .filter(({ paymentTypeId }) => isMeant(paymentTypeId))
      .map((type) => taking(type.paymentTypeName, amountOf(type)))
      .filter(counts);
  const sold = ({ totalSaleAmount }: PaymentTypeTotal) => totalSaleAmount;

  const paidNow = byType(isMoney, sold);
  const credit = total(byType((id) => id === PAYMENT_TYPE_ID_CREDIT, sold));
  const loyalty = total(byType((id) => id === PAYMENT_TYPE_ID_LOYALTY, sold));
  const refundsPaidBack = byType(isMoney, (type) => Math.abs(type.totalRefundAmount));
  const duePayments = [
    { name: '', amount: cashDuesOf(figures, decimals) / minorUnitsOf(decimals), isCash: true } as const,
    ...figures.duePaymentSummary.flatMap((due) => (due.isCash ? [] : [taking(due.paymentTypeName, due.amount)])),
  ].filter(counts);

  const [paidNowTotal, refundsPaidBackTotal, dueTotal] = [total(paidNow), total(refundsPaidBack), total(duePayments)];
  return {
    salesTotal: roundMoney(figures.totalNetSale, decimals),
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

/** The cash that customers paid on their debts, in minor units. */
const cashDuesOf = (figures: ShiftFigures, decimals: number): number =>
  moneyInMinor(sumOf(figures.duePaymentSummary.map(({ isCash, amount }) => (isCash ? amount : 0))), decimals);

/** The rows from gross to net sales. Charges are what net sales contain beyond gross, discount and tax; they may be negative. */
export function shiftSalesRows(figures: ShiftFigures, decimals: number): readonly SalesRow[] {
  const minor = (value: number) => moneyInMinor(value, decimals);
  const [gross, tax, sold] = [minor(figures.totalGrossSale), minor(figures.totalTax), minor(figures.totalNetSale)];
  const [discount, refunds] = [Math.abs(minor(figures.totalDiscount)), Math.abs(minor(figures.totalRefund))];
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

/** Whether the amount lowers the sum: it is shown with a minus then, whatever its own sign. */
export const isTakenOff = ({ kind, amount }: SalesRow): boolean => kind === 'discount' || kind === 'refunds' || amount < 0;

/** Net sales after refunds. */
export function shiftNetSales(figures: ShiftFigures, decimals: number): number {
  const net = moneyInMinor(figures.totalNetSale, decimals) - Math.abs(moneyInMinor(figures.totalRefund, decimals));
  return net / minorUnitsOf(decimals);
}

/** `totalCashIn` includes what customers paid on their debts; the cashier sees the two separately. */
export function cashInSplit(figures: ShiftFigures, decimals: number): { readonly cashIn: number; readonly dueCash: number } {
  const all = moneyInMinor(figures.totalCashIn, decimals);
  const dues = Math.max(0, Math.min(all, cashDuesOf(figures, decimals)));
  return { cashIn: (all - dues) / minorUnitsOf(decimals), dueCash: dues / minorUnitsOf(decimals) };
}

export function cashDifference(counted: number, expected: number, decimals: number): CashDifference {
  const minor = moneyInMinor(counted, decimals) - moneyInMinor(expected, decimals);
  const kind = minor === 0 ? 'exact' : minor < 0 ? 'short' : 'over';
  return { kind, amount: Math.abs(minor) / minorUnitsOf(decimals) };
}

/** For a closed shift, which stores the difference as counted minus expected. */
export const storedDifference = (difference: number, decimals: number): CashDifference => cashDifference(difference, 0, decimals);
