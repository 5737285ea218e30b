import type { Shift, ShiftFigures } from '../../../../rules/shop/shifts/shiftRecord.ts';
import {
  cashDifference,
  cashInSplit,
  isTakenOff,
  type SalesRow,
  shiftSalesRows,
} from '../../../../rules/shop/shifts/shiftTakings.ts';
import type { PrintDocument, SlipRow } from '../../../printing/printDocument.ts';
import { differenceText } from '../differenceText.ts';
import { SALES_ROW_LABEL } from '../salesRowLabels.ts';
import { given, RULE, type SlipWriting, shiftNumberText } from './slipRows.ts';

export interface ShiftClosing {
  readonly countedCash: number;
  readonly notes: string;
  readonly shopName: string;
  readonly closedBy: string;
  readonly closedAt: string;
}

export interface ReportWriting extends SlipWriting {
  readonly decimals: number;
  /** Printed in place of figures that are missing. */
  readonly figuresMissing: string;
}

/** The shift report that the shop keeps on paper: first the cash in the drawer, then the sales. */
export function shiftReportDocument(report: Shift, closing: ShiftClosing, writing: ReportWriting): PrintDocument {
  const { t, fmt, fmtDate } = writing;
  const { shiftNumber, openedBy, openedAt, figures } = report;
  const opened = [openedBy, openedAt === null ? '' : fmtDate(openedAt)];
  const closed = [closing.closedBy.trim(), closing.closedAt];
  const reason = given('text', closing.notes.trim(), t('shift.reason'));
  const counted: SlipRow = ['bold', t('shift.actualCashAmount'), fmt(closing.countedCash)];
  return [
    ['title', t('shift.shiftReportUpper'), ''],
    ...given('center', closing.shopName.trim()),
    RULE,
    ...given('lr', shiftNumberText(shiftNumber), t('shift.shiftNumberLabel')),
    ...given('lr', joined(opened), t('shift.shiftOpened')),
    ['lr', t('shift.shiftClosed'), joined(closed)],
    RULE,
    ['head', t('shift.cashDrawer'), ''],
    ...(figures
      ? [
          ...drawerRows(report.cashOnStart, figures, writing),
          counted,
          differenceRow(figures, closing, writing),
          ...reason,
          ...salesRows(figures, writing),
        ]
      : [counted, ...reason, RULE, ['text', writing.figuresMissing, ''] satisfies SlipRow]),
  ];
}

const joined = (texts: readonly string[]): string => texts.filter((text) => text !== '').join(' ');

function drawerRows(cashOnStart: number, figures: ShiftFigures, { t, fmt, decimals }: ReportWriting): PrintDocument {
  const { cashIn, dueCash } = cashInSplit(figures, decimals);
  return [
    ['lr', t('shift.startingCash'), fmt(cashOnStart)],
    ['lr', t('shift.cashPayments'), fmt(figures.totalCashPayment)],
    ['lr', t('shift.cashRefunds'), fmt(figures.totalCashRefund)],
    ['lr', t('shift.paidIn'), fmt(cashIn)],
    ...given('lr', dueCash > 0 ? fmt(dueCash) : '', t('shift.dueCollectedCash')),
    ['lr', t('shift.paidOut'), fmt(figures.totalCashOut)],
    ['bold', t('shift.expectedCashAmount'), fmt(figures.totalExpectedCashAmount)],
  ];
}

function differenceRow(figures: ShiftFigures, { countedCash }: ShiftClosing, { t, fmt, decimals }: ReportWriting): SlipRow {
  const difference = cashDifference(countedCash, figures.totalExpectedCashAmount, decimals);
  return ['bold', t('shift.difference'), differenceText(difference, t, fmt)];
}

function salesRows(figures: ShiftFigures, { t, fmt, fmtDate, decimals }: ReportWriting): PrintDocument {
  const signOf = (row: SalesRow) => (row.kind === 'gross' || row.kind === 'net' ? '' : isTakenOff(row) ? '- ' : '+ ');
  const payments = figures.paymentTypeSummary.filter(
    ({ netAmount, totalSaleAmount }) => netAmount !== 0 || totalSaleAmount !== 0,
  );
  const section = (heading: string, rows: PrintDocument): PrintDocument =>
    rows.length === 0 ? [] : [RULE, ['head', heading, ''], ...rows];
  return [
    ...section(
      t('shift.salesSummary'),
      shiftSalesRows(figures, decimals).map((row) => [
        row.kind === 'net' ? 'bold' : 'lr',
        t(SALES_ROW_LABEL[row.kind]),
        signOf(row) + fmt(Math.abs(row.amount)),
      ]),
    ),
    ...section(
      t('shift.paymentsByType'),
      payments.map(({ paymentTypeId, paymentTypeName, netAmount }) => [
        'lr',
        paymentTypeName || `#${paymentTypeId}`,
        fmt(netAmount),
      ]),
    ),
    ...section(
      t('shift.payInPayOut'),
      figures.movements.map(({ isIn, paymentDate, amount }) => [
        'lr',
        joined([t(isIn ? 'shift.payIn' : 'shift.payOut'), paymentDate ? fmtDate(paymentDate) : '']),
        fmt(amount),
      ]),
    ),
  ];
}
