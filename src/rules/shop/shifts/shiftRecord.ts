// A shift as its screens know it. The register's answer, a row of the list and older versions each spell some of it otherwise; this is the one
// place that knows how.

import type { CashRecord, Fields, ShiftSummary } from '../../../contracts/records.ts';
import { numberOf, recordsOf, text } from '../../values.ts';
import { sumOf } from '../billing/linePricing.ts';
import { CASH_IN, cashRowForScreen, type DueTotal, type PaymentTypeTotal } from './shiftFigures.ts';

export interface Shift {
  readonly uuid: string;
  /** 0 for one that was opened offline: the server numbers them. */
  readonly shiftNumber: number | null;
  readonly openedBy: string;
  /** Times as the server writes them. */
  readonly openedAt: string | null;
  readonly cashOnStart: number;
  /** Null while they can't be told: what is there would pass for the whole, and what is not would show as 0. */
  readonly figures: ShiftFigures | null;
}

/** Out of the list of all shifts. The server has summed each of them. */
export interface ListedShift extends Shift {
  readonly figures: ShiftFigures;
  /** Null while it is open. */
  readonly closedAt: string | null;
  readonly cashOnEnd: number;
  /** Counted minus expected. */
  readonly difference: number;
}

export interface ShiftFigures {
  readonly totalCashPayment: number;
  readonly totalCashRefund: number;
  /** With what customers paid on their dues in cash. */
  readonly totalCashIn: number;
  readonly totalCashOut: number;
  readonly totalExpectedCashAmount: number;
  readonly totalGrossSale: number;
  readonly totalDiscount: number;
  readonly totalTax: number;
  /** Before refunds. */
  readonly totalNetSale: number;
  readonly totalRefund: number;
  readonly paymentTypeSummary: readonly PaymentTypeTotal[];
  readonly duePaymentSummary: readonly Omit<DueTotal, 'paymentTypeId'>[];
  readonly movements: readonly CashMovement[];
}

/** Cash put into the drawer or taken out of it. */
export interface CashMovement {
  readonly uuid: string;
  readonly isIn: boolean;
  readonly amount: number;
  readonly comment: string | null;
  readonly paymentDate: string | null;
}

type SpelledShift = ShiftSummary & Fields<'shiftUUID'>;

function readCashMovement(row: CashRecord): CashMovement {
  const { uuid, type, amount, comment, paymentDate } = cashRowForScreen(row);
  return {
    uuid: text(uuid) ?? '',
    isIn: Number(type) === CASH_IN,
    amount: numberOf(amount),
    comment: text(comment),
    paymentDate: text(paymentDate),
  };
}

function readFigures(record: ShiftSummary): ShiftFigures {
  const paymentTypeSummary = recordsOf(record.paymentTypeSummary).map((type) => ({
    paymentTypeId: numberOf(type.paymentTypeId),
    paymentTypeName: text(type.paymentTypeName) ?? '',
    totalSaleAmount: numberOf(type.totalSaleAmount ?? type.netAmount),
    totalRefundAmount: numberOf(type.totalRefundAmount),
    netAmount: numberOf(type.netAmount),
  }));
  return {
    totalCashPayment: numberOf(record.totalCashPayment),
    totalCashRefund: numberOf(record.totalCashRefund),
    totalCashIn: numberOf(record.totalCashIn),
    totalCashOut: numberOf(record.totalCashOut),
    totalExpectedCashAmount: numberOf(record.totalExpectedCashAmount),
    totalGrossSale: numberOf(record.totalGrossSale),
    totalDiscount: numberOf(record.totalDiscount),
    totalTax: numberOf(record.totalTax),
    totalNetSale: numberOf(record.totalNetSale ?? sumOf(paymentTypeSummary.map(({ totalSaleAmount }) => totalSaleAmount))),
    totalRefund: numberOf(record.totalRefund),
    paymentTypeSummary,
    duePaymentSummary: recordsOf(record.duePaymentSummary).map((due) => ({
      paymentTypeName: text(due.paymentTypeName) ?? '',
      isCash: Boolean(due.isCash),
      amount: numberOf(due.amount),
    })),
    movements: recordsOf(record.item).map(readCashMovement),
  };
}

const readOpening = (record: SpelledShift) => {
  const number = record.sequenceNo ?? record.shiftNumber;
  return {
    uuid: text(record.shiftUUID) ?? text(record.uuid) ?? '',
    shiftNumber: number == null ? null : numberOf(number),
    openedBy: text(record.shiftOpenedUserDisplayName) ?? text(record.shiftOpenedUser) ?? '',
    openedAt: text(record.shiftOpenedAtUtc) ?? text(record.shiftOpenedDate),
    cashOnStart: numberOf(record.openingBalance ?? record.cashOnStart),
  };
};

export const readShift = (record: SpelledShift): Shift => ({
  ...readOpening(record),
  figures: text(record.desktopFiguresMissing) === null ? readFigures(record) : null,
});

export const readListedShift = (record: SpelledShift): ListedShift => ({
  ...readOpening(record),
  figures: readFigures(record),
  closedAt: text(record.shiftClosingDate) && (text(record.shiftClosedAtUtc) ?? text(record.shiftClosingDate)),
  cashOnEnd: numberOf(record.cashOnEnd),
  difference: numberOf(record.difference),
});
