import type { ShiftSummary } from '../../../../contracts/records.ts';
import {
  cashDifference,
  cashInSplit,
  isTakenOff,
  lacksFigures,
  type SalesRow,
  shiftSalesRows,
} from '../../../../rules/shop/shifts/shiftTakings.ts';
import { numberOf, recordsOf } from '../../../../rules/values.ts';
import type { PrintDocument, SlipRow } from '../../../printing/printDocument.ts';
import { differenceText } from '../differenceText.ts';
import { SALES_ROW_LABEL } from '../salesRowLabels.ts';
import { given, RULE, type SlipWriting, shiftNumberText, trimText } from './slipRows.ts';

export interface ShiftClosing {
  readonly countedCash: number;
  readonly notes: string;
  readonly shopName: string;
  readonly closedBy: string;
  readonly closedAt: string;
}

export interface ReportWriting extends SlipWriting {
  readonly decimals: number;
  /** Said in their place. */
  readonly figuresMissing: string;
}

/** What the shop keeps of a shift on paper: the drawer first, then the sales that filled it. */
export function shiftReportDocument(report: ShiftSummary, closing: ShiftClosing, writing: ReportWriting): PrintDocument {
  const { t, fmt, fmtDate } = writing;
  const openTime = report.shiftOpenedAtUtc ?? report.shiftOpenedDate;
  const opened = [trimText(report.shiftOpenedUserDisplayName ?? report.shiftOpenedUser), openTime ? fmtDate(openTime) : ''];
  const closed = [trimText(closing.closedBy), trimText(closing.closedAt)];
  const number = shiftNumberText(report.sequenceNo) || shiftNumberText(report.shiftNumber);
  const reason = given('text', trimText(closing.notes), t('shift.reason'));
  const counted: SlipRow = ['bold', t('shift.actualCashAmount'), fmt(numberOf(closing.countedCash))];
  return [
    ['title', t('shift.shiftReportUpper'), ''],
    ...given('center', trimText(closing.shopName)),
    RULE,
    ...given('lr', number, t('shift.shiftNumberLabel')),
    ...given('lr', joined(opened), t('shift.shiftOpened')),
    ['lr', t('shift.shiftClosed'), joined(closed)],
    RULE,
    ['head', t('shift.cashDrawer'), ''],
    ...(!lacksFigures(report)
      ? [
          ...drawerRows(report, writing),
          counted,
          differenceRow(report, closing, writing),
          ...reason,
          ...salesRows(report, writing),
        ]
      : [counted, ...reason, RULE, ['text', writing.figuresMissing, ''] satisfies SlipRow]),
  ];
}

const joined = (texts: readonly string[]): string => texts.filter((text) => text !== '').join(' ');

function drawerRows(report: ShiftSummary, { t, fmt, decimals }: ReportWriting): PrintDocument {
  const { cashIn, dueCash } = cashInSplit(report, decimals);
  return [
    ['lr', t('shift.startingCash'), fmt(numberOf(report.openingBalance ?? report.cashOnStart))],
    ['lr', t('shift.cashPayments'), fmt(numberOf(report.totalCashPayment))],
    ['lr', t('shift.cashRefunds'), fmt(numberOf(report.totalCashRefund))],
    ['lr', t('shift.paidIn'), fmt(cashIn)],
    ...given('lr', dueCash > 0 ? fmt(dueCash) : '', t('shift.dueCollectedCash')),
    ['lr', t('shift.paidOut'), fmt(numberOf(report.totalCashOut))],
    ['bold', t('shift.expectedCashAmount'), fmt(numberOf(report.totalExpectedCashAmount))],
  ];
}

function differenceRow(report: ShiftSummary, { countedCash }: ShiftClosing, { t, fmt, decimals }: ReportWriting): SlipRow {
  const difference = cashDifference(countedCash, report.totalExpectedCashAmount, decimals);
  return ['bold', t('shift.difference'), differenceText(difference, t, fmt)];
}

function salesRows(report: ShiftSummary, { t, fmt, fmtDate, decimals }: ReportWriting): PrintDocument {
  const signOf = (row: SalesRow) => (row.kind === 'gross' || row.kind === 'net' ? '' : isTakenOff(row) ? '- ' : '+ ');
  const payments = recordsOf(report.paymentTypeSummary).filter(
    ({ netAmount, totalSaleAmount }) => numberOf(netAmount) !== 0 || numberOf(totalSaleAmount) !== 0,
  );
  const movements = recordsOf(report.item);
  const section = (heading: string, rows: PrintDocument): PrintDocument =>
    rows.length === 0 ? [] : [RULE, ['head', heading, ''], ...rows];
  return [
    ...section(
      t('shift.salesSummary'),
      shiftSalesRows(report, decimals).map((row) => [
        row.kind === 'net' ? 'bold' : 'lr',
        t(SALES_ROW_LABEL[row.kind]),
        signOf(row) + fmt(Math.abs(row.amount)),
      ]),
    ),
    ...section(
      t('shift.paymentsByType'),
      payments.map(({ paymentTypeId, paymentTypeName, netAmount }) => [
        'lr',
        trimText(paymentTypeName) || `#${paymentTypeId}`,
        fmt(numberOf(netAmount)),
      ]),
    ),
    ...section(
      t('shift.payInPayOut'),
      movements.map(({ type, paymentDate, amount }) => [
        'lr',
        joined([t(Number(type) === 1 ? 'shift.payIn' : 'shift.payOut'), paymentDate ? fmtDate(paymentDate) : '']),
        fmt(numberOf(amount)),
      ]),
    ),
  ];
}
