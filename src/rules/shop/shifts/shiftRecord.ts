// A shift in the form that all screens use. The register's answer, a row of the list and older versions name some fields
// differently; only this file knows those names.

import type { CashRecord, Fields, ShiftSummary } from '../../../contracts/records.ts';
import { numberOf, numberOrNull, recordsOf, text, trimmedTextOf } from '../../values.ts';
import { sumOf } from '../billing/linePricing.ts';
import { CASH_IN, cashRowForScreen } from './shiftFigures.ts';

type SpelledShift = ShiftSummary & Fields<'shiftUUID'>;

/** Cash put into the drawer or taken out of it. */
export type CashMovement = ReturnType<typeof readCashMovement>;
function readCashMovement(row: CashRecord) {
  const { uuid, type, amount, comment, paymentDate } = cashRowForScreen(row);
  return {
    uuid: trimmedTextOf(uuid),
    isIn: Number(type) === CASH_IN,
    amount: numberOf(amount),
    comment: text(comment),
    paymentDate: text(paymentDate),
  };
}

export type ShiftFigures = ReturnType<typeof readFigures>;
function readFigures(record: ShiftSummary) {
  const paymentTypeSummary = recordsOf(record.paymentTypeSummary).map((type) => ({
    paymentTypeId: numberOf(type.paymentTypeId),
    paymentTypeName: trimmedTextOf(type.paymentTypeName),
    totalSaleAmount: numberOf(type.totalSaleAmount ?? type.netAmount),
    totalRefundAmount: numberOf(type.totalRefundAmount),
    netAmount: numberOf(type.netAmount),
  }));
  return {
    totalCashPayment: numberOf(record.totalCashPayment),
    totalCashRefund: numberOf(record.totalCashRefund),
    /** Includes what customers paid on their debts in cash. */
    totalCashIn: numberOf(record.totalCashIn),
    totalCashOut: numberOf(record.totalCashOut),
    totalExpectedCashAmount: numberOf(record.totalExpectedCashAmount),
    totalGrossSale: numberOf(record.totalGrossSale),
    totalDiscount: numberOf(record.totalDiscount),
    totalTax: numberOf(record.totalTax),
    /** Before refunds. */
    totalNetSale: numberOf(record.totalNetSale ?? sumOf(paymentTypeSummary.map(({ totalSaleAmount }) => totalSaleAmount))),
    totalRefund: numberOf(record.totalRefund),
    paymentTypeSummary,
    duePaymentSummary: recordsOf(record.duePaymentSummary).map((due) => ({
      paymentTypeName: trimmedTextOf(due.paymentTypeName),
      isCash: Boolean(due.isCash),
      amount: numberOf(due.amount),
    })),
    movements: recordsOf(record.item).map(readCashMovement),
  };
}

function readOpening(record: SpelledShift) {
  return {
    uuid: text(record.shiftUUID) ?? text(record.uuid) ?? '',
    /** 0 for a shift that was opened offline, because the server assigns the numbers. */
    shiftNumber: numberOrNull(record.sequenceNo ?? record.shiftNumber),
    openedBy: text(record.shiftOpenedUserDisplayName) ?? text(record.shiftOpenedUser) ?? '',
    /** A time as the server writes it. */
    openedAt: text(record.shiftOpenedAtUtc) ?? text(record.shiftOpenedDate),
    cashOnStart: numberOf(record.openingBalance ?? record.cashOnStart),
  };
}

export type Shift = ReturnType<typeof readShift>;
export const readShift = (record: SpelledShift) => ({
  ...readOpening(record),
  /** Null when figures are missing: the rest would be taken for the whole, and missing sums would show as 0. */
  figures: text(record.desktopFiguresMissing) === null ? readFigures(record) : null,
});

/** A shift in the list of all shifts, with the server's sums. */
export type ListedShift = ReturnType<typeof readListedShift>;
export const readListedShift = (record: SpelledShift) => ({
  ...readOpening(record),
  figures: readFigures(record),
  /** Null while it is open. */
  closedAt: text(record.shiftClosingDate) && (text(record.shiftClosedAtUtc) ?? text(record.shiftClosingDate)),
  cashOnEnd: numberOf(record.cashOnEnd),
  /** Counted minus expected. */
  difference: numberOf(record.difference),
});
