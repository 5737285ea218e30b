// Computes the figures of a cash shift by the server's own rules, so that the register shows the same offline as online. Amounts
// are added unrounded, and each sum is rounded once at the end.

import type { BillRecord, CashRecord, Fields, LedgerRecord, ShiftSummary } from '../../../contracts/records.ts';
import { roundMoney } from '../../rounding.ts';
import { type JsonRecord, numberOf, recordsOf, utcMsOf } from '../../values.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_LOYALTY, STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { paymentsOf } from '../billing/billParts.ts';
import { sumOf, totalOf } from '../billing/linePricing.ts';

export const CASH_IN = 1;
export const CASH_OUT = 2;
/** Entry type: the customer pays the shop. */
export const LEDGER_CREDIT = 1;
/** Entry type: the shop pays the customer. */
export const LEDGER_DEBIT = 2;
/** A payment to a customer and a cash-out of the same amount within this time are one payment that was saved twice. */
export const SAME_PAYOUT_WINDOW_MS = 10 * 60_000;

export const SHIFT_FIGURE_KEYS = Object.freeze([
  'totalCashPayment',
  'totalCashRefund',
  'totalCashIn',
  'totalCashOut',
  'totalExpectedCashAmount',
  'totalGrossSale',
  'totalRefund',
  'totalDiscount',
  'totalNetSale',
  'totalTax',
  'totalTendered',
  'totalCash',
  'totalCard',
] as const);
export type ShiftFigureKey = (typeof SHIFT_FIGURE_KEYS)[number];

export interface PaymentTypeTotal {
  readonly paymentTypeId: number;
  readonly paymentTypeName: string;
  readonly totalSaleAmount: number;
  readonly totalRefundAmount: number;
  readonly netAmount: number;
}

/** Money that customers paid on their ledgers. */
export interface DueTotal {
  readonly paymentTypeId: number;
  readonly paymentTypeName: string;
  readonly isCash: boolean;
  readonly amount: number;
}

export interface ShiftTotals extends Readonly<Record<ShiftFigureKey, number>> {
  readonly totalCustomerCashIn: number;
  readonly totalCustomerCashOut: number;
  readonly paymentTypeSummary: readonly PaymentTypeTotal[];
  readonly duePaymentSummary: readonly DueTotal[];
}

export interface ShiftRecords {
  readonly openingCash: unknown;
  /** The shift's bills; bills that are neither sale nor refund are ignored. */
  readonly bills: readonly BillRecord[];
  /** The active payment types, each listed even when nobody used it. */
  readonly paymentTypes: ReadonlyMap<number, string>;
  /** The shift's cash rows, without those of online payment types: their money never touches the drawer. */
  readonly cashRows: readonly CashRecord[];
  /** What the shift's user took in and paid out on customers' ledgers while the shift was open. */
  readonly ledgerEntries: readonly LedgerRecord[];
  /** Entries deleted on this computer that are still contained in the server's figures. */
  readonly deletedEntries?: readonly LedgerRecord[];
  readonly ledgerTypes: ReadonlyMap<number, string>;
  readonly userId: number | null;
  readonly decimals: number;
}

/** The shift that a bill or cash row belongs to. */
export function shiftUuidOf(record: (BillRecord | CashRecord) & Fields<'shiftUuid'>): unknown {
  return record.shiftUUID ?? record.shiftUuid;
}

/** The first of these date texts that can be read, as epoch ms; 0 when none can. */
export function firstTimeOf(...dates: readonly unknown[]): number {
  for (const date of dates) {
    const ms = utcMsOf(date);
    if (ms !== 0) return ms;
  }
  return 0;
}

/** What was paid with each payment type, or paid back on refunds. */
function paidByType(bills: readonly BillRecord[]): ReadonlyMap<number, number> {
  const paid = new Map<number, number>();
  for (const payment of bills.flatMap(paymentsOf)) {
    const id = numberOf(payment.paymentTypeId);
    paid.set(id, (paid.get(id) ?? 0) + Math.abs(numberOf(payment.paymentTotal)));
  }
  return paid;
}

interface LedgerMoney {
  readonly cashIn: number;
  readonly cashOut: number;
  readonly due: readonly DueTotal[];
}

function ledgerMoneyOf({ ledgerEntries, ledgerTypes, cashRows, userId, decimals }: ShiftRecords): LedgerMoney {
  const payOuts = cashRows
    .filter((row) => Number(row.type) === CASH_OUT && (row.userId == null || Number(row.userId) === userId))
    .map((row) => ({
      amount: roundMoney(row.amount, decimals),
      at: firstTimeOf(row.createdDate, row.updatedDate, row.paymentDate),
    }));
  const due = new Map<number, DueTotal>();
  let cashIn = 0;
  let cashOut = 0;
  for (const entry of ledgerEntries) {
    const paymentTypeId = numberOf(entry.paymentTypeId ?? entry.customerLedgerPaymentTypeId);
    if (paymentTypeId === 0) continue; // an opening balance or a due: no money moved
    const type = Number(entry.type);
    const credit = numberOf(type === LEDGER_CREDIT ? entry.amount : entry.credit);
    const debit = numberOf(type === LEDGER_DEBIT ? entry.amount : entry.debit);
    const paymentTypeName = ledgerTypes.get(paymentTypeId) ?? '';
    const isCash = paymentTypeId === PAYMENT_TYPE_ID_CASH || /cash/i.test(paymentTypeName);
    if (credit > 0) {
      const amount = (due.get(paymentTypeId)?.amount ?? 0) + credit;
      due.set(paymentTypeId, { paymentTypeId, paymentTypeName, isCash, amount });
      if (isCash) cashIn += credit;
    }
    if (debit > 0 && isCash) {
      const at = firstTimeOf(entry.createdDate, entry.updatedDate);
      const same = payOuts.findIndex(
        (payOut) =>
          payOut.amount === roundMoney(debit, decimals) && (payOut.at === 0 || Math.abs(payOut.at - at) <= SAME_PAYOUT_WINDOW_MS),
      );
      if (same >= 0) payOuts.splice(same, 1);
      else cashOut += debit;
    }
  }
  return { cashIn, cashOut, due: [...due.values()].map((total) => ({ ...total, amount: roundMoney(total.amount, decimals) })) };
}

export function shiftTotalsOf(records: ShiftRecords): ShiftTotals {
  const { bills, cashRows, decimals, paymentTypes } = records;
  const round = (value: number) => roundMoney(value, decimals);
  const sales = bills.filter((bill) => Number(bill.status) === STATUS_SALE);
  const refunds = bills.filter((bill) => Number(bill.status) === STATUS_REFUND);
  const sold = paidByType(sales);
  const refunded = paidByType(refunds);
  const payments = [...new Set([...paymentTypes.keys(), ...sold.keys(), ...refunded.keys()])]
    .sort((a, b) => a - b)
    .map((id) => ({ id, sold: sold.get(id) ?? 0, refunded: refunded.get(id) ?? 0 }));
  const netOf = (types: typeof payments) => sumOf(types.map((type) => type.sold - type.refunded));

  const cashPaid = sold.get(PAYMENT_TYPE_ID_CASH) ?? 0;
  const cashRefunded = refunded.get(PAYMENT_TYPE_ID_CASH) ?? 0;
  const drawer = (type: number) =>
    totalOf(
      cashRows.filter((row) => Number(row.type) === type),
      'amount',
    );
  const ledger = ledgerMoneyOf(records);
  const deleted = ledgerMoneyOf({ ...records, ledgerEntries: records.deletedEntries ?? [], cashRows: [] });
  const cashIn = drawer(CASH_IN) + ledger.cashIn - deleted.cashIn;
  const cashOut = drawer(CASH_OUT) + ledger.cashOut - deleted.cashOut;

  return {
    totalCashPayment: round(cashPaid),
    totalCashRefund: round(cashRefunded),
    totalCashIn: round(cashIn),
    totalCashOut: round(cashOut),
    totalExpectedCashAmount: round(numberOf(records.openingCash) + cashPaid + cashIn - cashRefunded - cashOut),
    totalGrossSale: round(totalOf(sales, 'grossPrice')),
    totalRefund: round(sumOf(refunds.map((refund) => Math.abs(numberOf(refund.netPrice))))),
    totalDiscount: round(totalOf(sales, 'totalDiscount')),
    totalNetSale: round(totalOf(sales, 'netPrice')),
    totalTax: round(totalOf(sales, 'totalTax')),
    totalTendered: round(netOf(payments)),
    totalCash: round(cashPaid - cashRefunded),
    // Credit counts as card money, as in the server's sums.
    totalCard: round(netOf(payments.filter(({ id }) => id !== PAYMENT_TYPE_ID_CASH && id !== PAYMENT_TYPE_ID_LOYALTY))),
    totalCustomerCashIn: round(ledger.cashIn),
    totalCustomerCashOut: round(ledger.cashOut),
    paymentTypeSummary: payments.map((type) => ({
      paymentTypeId: type.id,
      paymentTypeName: paymentTypes.get(type.id) ?? '',
      totalSaleAmount: round(type.sold),
      totalRefundAmount: round(type.refunded),
      netAmount: round(type.sold - type.refunded),
    })),
    duePaymentSummary: [...ledger.due, ...deleted.due.map((total) => ({ ...total, amount: -total.amount }))],
  };
}

/** Adds the amounts of each payment type; a type that only the delta knows is appended unless all of it is 0. */
function mergedByType<Total extends PaymentTypeTotal | DueTotal>(
  server: unknown,
  delta: readonly Total[],
  amounts: readonly (keyof Total & string)[],
  round: (value: number) => number,
): JsonRecord[] {
  const merged = recordsOf(server);
  for (const total of delta) {
    if (amounts.every((amount) => total[amount] === 0)) continue;
    const index = merged.findIndex((known) => Number(known.paymentTypeId) === total.paymentTypeId);
    const known = merged[index];
    if (!known) {
      merged.push({ ...total });
      continue;
    }
    merged[index] = {
      ...known,
      ...Object.fromEntries(amounts.map((amount) => [amount, round(numberOf(known[amount]) + numberOf(total[amount]))])),
      paymentTypeName: known.paymentTypeName || total.paymentTypeName,
    };
  }
  return merged;
}

/** Adds the figures of rows that the server didn't have yet to the server's figures. */
export function combineShiftFigures(server: ShiftSummary, delta: ShiftTotals, decimals: number): ShiftSummary {
  const round = (value: number) => roundMoney(value, decimals);
  const { paymentTypeSummary, duePaymentSummary } = server;
  const sales = ['totalSaleAmount', 'totalRefundAmount', 'netAmount'] as const;
  return {
    ...Object.fromEntries(SHIFT_FIGURE_KEYS.map((key) => [key, round(numberOf(server[key]) + delta[key])])),
    // The server's own cash in and out hold this money already.
    totalCustomerCashIn: delta.totalCustomerCashIn,
    totalCustomerCashOut: delta.totalCustomerCashOut,
    paymentTypeSummary: mergedByType(paymentTypeSummary, delta.paymentTypeSummary, sales, round),
    duePaymentSummary: mergedByType(duePaymentSummary, delta.duePaymentSummary, ['amount'], round),
  };
}

const TIME_OF_DAY = /\d{1,2}:\d{2}/;

/** A pulled cash row has only a date in `paymentDate`; the time of its creation is shown instead of midnight. */
export function cashRowForScreen(row: CashRecord): CashRecord {
  const hasTime = (date: unknown) => TIME_OF_DAY.test(String(date ?? ''));
  if (hasTime(row.paymentDate)) return row;
  const paymentDate = [row.createdDate, row.updatedDate].find(hasTime);
  return paymentDate === undefined ? row : { ...row, paymentDate };
}
