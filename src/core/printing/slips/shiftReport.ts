// The shift report: the figures of the drawer and the shift, for the shop's own staff. It may be printed after the page that
// closed the shift is gone, so it is made from the shift's detail and not drawn by a page. Markup and printer text are made from
// one list of rows, so that all printers show the same lines.

import type { Fields, ShiftSummary } from '../../../contracts/records.ts';
import { charsFor, isEncodable } from '../../../rules/printing/escPosLines.ts';
import { clampDecimals, roundMoney as rounded } from '../../../rules/rounding.ts';
import { isRecord, recordsOf, text, trimmedTextOf, trimmedTextOrNull } from '../../../rules/values.ts';
import { textSlip } from '../escPos/textSlip.ts';
import type { Paper } from '../printerSettings.ts';
import { escapeHtml } from '../sanitiseHtml.ts';

export interface PaymentTotal {
  readonly name: string;
  readonly amount: number;
}

/** Amounts are rounded to `decimals`; an empty text leaves its row out. */
export interface ShiftReportDoc {
  readonly decimals: number;
  readonly businessName: string;
  readonly shiftLabel: string;
  readonly openedAt: string;
  readonly openedBy: string;
  readonly closedAt: string | null;
  readonly closedBy: string | null;
  readonly sales: {
    readonly grossSales: number;
    readonly discounts: number;
    readonly refunds: number;
    readonly taxes: number;
    /** After refunds, as on the cash register screen. */
    readonly netSales: number;
  };
  readonly cash: {
    readonly openingCash: number;
    readonly cashSales: number;
    readonly cashIn: number;
    readonly cashOut: number;
    readonly cashRefunds: number;
    readonly expectedCash: number;
    readonly countedCash: number | null;
    /** Below 0 when the drawer is short. */
    readonly difference: number | null;
  };
  readonly payments: readonly PaymentTotal[];
  readonly printedAt: string;
}

export interface ShiftReportOptions {
  /** The body of the request that closes the shift; absent while it stays open. */
  readonly closeBody?: unknown;
  readonly printedAt?: string;
  readonly businessName?: string;
  readonly closedAt?: string;
  readonly closedBy?: string;
  /** When left out, those of the shift's detail. */
  readonly decimals?: number;
}

/** Also has the field names of older replies. */
type PrintedShift = ShiftSummary &
  Fields<'grossSales' | 'netSales' | 'openingCash' | 'cashSales' | 'cashIn' | 'cashOut' | 'cashRefunds' | 'expectedCash'>;

/** The text that says why the shift's figures are missing, or null. Incomplete sums would be taken for the full ones. */
export function missingFiguresText(detail: unknown): string | null {
  const shift = isRecord(detail) && isRecord(detail.shift) ? detail.shift : detail;
  return isRecord(shift) ? text(shift.desktopFiguresMissing) : null;
}

/** Null when the detail has no shift or lacks its figures. `detail` is the route's data or the shift record itself. */
export function shiftReportDocOf(detail: unknown, options: ShiftReportOptions = {}): ShiftReportDoc | null {
  if (!isRecord(detail)) return null;
  const shift: PrintedShift = isRecord(detail.shift) ? detail.shift : detail;
  const isShift = [shift.uuid, shift.serverId, shift.cashOnStart].some((value) => value != null);
  if (shift.shiftExist === false || !isShift || missingFiguresText(detail) !== null) return null;

  const close = isRecord(options.closeBody) ? options.closeBody : null;
  const decimals = clampDecimals(options.decimals ?? shift.desktopMoneyDecimals ?? detail.desktopMoneyDecimals);
  const amount = (value: unknown) => rounded(value, decimals);
  const number = trimmedTextOf(shift.shiftNumber);
  const expectedCash = amount(shift.totalExpectedCashAmount ?? shift.expectedCash);
  const isCounted = close?.cashOnEnd != null && close.cashOnEnd !== '';
  const countedCash = isCounted ? amount(close.cashOnEnd) : null;

  return Object.freeze<ShiftReportDoc>({
    decimals,
    businessName: trimmedTextOf(options.businessName),
    shiftLabel: number === '' || number === '0' ? '' : `#${number}`,
    openedAt: trimmedTextOf(shift.shiftOpenedDate ?? shift.shiftOpenedAtUtc),
    openedBy: trimmedTextOf(shift.shiftOpenedUser),
    closedAt: close ? trimmedTextOrNull(options.closedAt ?? close.closedDate) : null,
    closedBy: close ? trimmedTextOrNull(options.closedBy) : null,
    sales: {
      grossSales: amount(shift.totalGrossSale ?? shift.grossSales),
      discounts: amount(shift.totalDiscount),
      refunds: amount(shift.totalRefund),
      taxes: amount(shift.totalTax),
      netSales: netAfterRefunds(shift, decimals),
    },
    cash: {
      openingCash: amount(shift.cashOnStart ?? shift.openingCash),
      cashSales: amount(shift.totalCashPayment ?? shift.cashSales),
      cashIn: amount(shift.totalCashIn ?? shift.cashIn),
      cashOut: amount(shift.totalCashOut ?? shift.cashOut),
      cashRefunds: amount(shift.totalCashRefund ?? shift.cashRefunds),
      expectedCash,
      countedCash,
      difference: countedCash === null ? null : amount(countedCash - expectedCash),
    },
    payments: recordsOf(shift.paymentTypeSummary)
      .filter((entry) => amount(entry.netAmount) !== 0 || amount(entry.totalSaleAmount) !== 0)
      .map((entry) => ({
        name: trimmedTextOf(entry.paymentTypeName) || `#${entry.paymentTypeId}`,
        amount: amount(entry.netAmount),
      })),
    printedAt: trimmedTextOf(options.printedAt),
  });
}

/** The route's net total contains only the sales, so refunds are subtracted here. */
function netAfterRefunds(shift: PrintedShift, decimals: number): number {
  if (shift.totalNetSale == null && shift.netSales != null) return rounded(shift.netSales, decimals);
  return rounded(rounded(shift.totalNetSale, decimals) - Math.abs(rounded(shift.totalRefund, decimals)), decimals);
}

/** An amount as staff read it: without grouping or a currency sign. */
export function amountText(amount: unknown, decimals: unknown): string {
  return rounded(amount, decimals).toFixed(clampDecimals(decimals));
}

export type MoneyText = (amount: number) => string;

export const moneyFmtOf =
  ({ decimals }: Pick<ShiftReportDoc, 'decimals'>): MoneyText =>
  (amount) =>
    amountText(amount, decimals);

/** Local time of the business, or UTC and marked so. */
export function printedAtText(ms: number, zone?: string | null): string {
  const time = new Date(ms);
  if (Number.isNaN(time.getTime())) return '';
  return (zone ? localText(time, zone) : null) ?? `${time.toISOString().slice(0, 16).replace('T', ' ')} UTC`;
}

function localText(time: Date, zone: string): string | null {
  try {
    const format = new Intl.DateTimeFormat('en-US-u-ca-gregory-nu-latn', {
      timeZone: zone,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      hourCycle: 'h23',
    });
    const { year, month, day, hour, minute } = Object.fromEntries(
      format.formatToParts(time).map((part) => [part.type, part.value]),
    );
    return `${year}-${month}-${day} ${hour}:${minute}`;
  } catch {
    return null; // a zone that this computer doesn't know
  }
}

export const ShiftLabels = Object.freeze({
  title: 'SHIFT REPORT',
  shift: 'Shift',
  opened: 'Opened',
  openedBy: 'Opened by',
  closed: 'Closed',
  closedBy: 'Closed by',
  salesHeading: 'SALES',
  grossSales: 'Gross sales',
  discounts: 'Discounts',
  refunds: 'Refunds',
  taxes: 'Taxes',
  netSales: 'Net sales',
  paymentsHeading: 'PAYMENTS',
  cashHeading: 'CASH DRAWER',
  openingCash: 'Opening cash',
  cashSales: 'Cash sales',
  cashIn: 'Cash in',
  cashOut: 'Cash out',
  cashRefunds: 'Cash refunds',
  expectedCash: 'Expected cash',
  countedCash: 'Counted cash',
  difference: 'Difference',
  printed: 'Printed',
});
export type ShiftLabels = Readonly<Record<keyof typeof ShiftLabels, string>>;

export interface ShiftPrintOptions {
  readonly labels?: Partial<ShiftLabels>;
  readonly fmt?: MoneyText;
}

export interface ShiftEscPosOptions extends ShiftPrintOptions {
  readonly paper?: Paper;
  readonly endLines?: number;
  readonly cut?: boolean;
}

/** "bold" is a total; "rule" has no texts, and only "lr" and "bold" have a right one. */
export type SlipRow = readonly [kind: 'title' | 'center' | 'rule' | 'head' | 'lr' | 'bold', left: string, right: string];

export function rows(doc: ShiftReportDoc, { labels, fmt = moneyFmtOf(doc) }: ShiftPrintOptions = {}): SlipRow[] {
  const words: ShiftLabels = { ...ShiftLabels, ...labels };
  const { sales, cash, payments } = doc;
  const rule: SlipRow = ['rule', '', ''];
  const section = (heading: string): SlipRow[] => [rule, ['head', heading, '']];
  const given = (label: string, value: string | null): SlipRow[] => (value ? [['lr', label, value]] : []);
  const amounts = <Name extends keyof ShiftLabels>(from: Readonly<Record<Name, number>>, ...names: Name[]): SlipRow[] =>
    names.map((name) => ['lr', words[name], fmt(from[name])]);
  return [
    ['title', words.title, ''],
    ...(doc.businessName ? [['center', doc.businessName, ''] satisfies SlipRow] : []),
    rule,
    ...given(words.shift, doc.shiftLabel),
    ...given(words.opened, doc.openedAt),
    ...given(words.openedBy, doc.openedBy),
    ...given(words.closed, doc.closedAt),
    ...given(words.closedBy, doc.closedBy),
    ...section(words.salesHeading),
    ...amounts(sales, 'grossSales', 'discounts', 'refunds', 'taxes'),
    ['bold', words.netSales, fmt(sales.netSales)],
    ...(payments.length > 0 ? section(words.paymentsHeading) : []),
    ...payments.map(({ name, amount }): SlipRow => ['lr', name, fmt(amount)]),
    ...section(words.cashHeading),
    ...amounts(cash, 'openingCash', 'cashSales', 'cashIn', 'cashOut', 'cashRefunds'),
    ['bold', words.expectedCash, fmt(cash.expectedCash)],
    ...given(words.countedCash, cash.countedCash === null ? null : fmt(cash.countedCash)),
    ...(cash.difference === null ? [] : [['bold', words.difference, fmt(cash.difference)] satisfies SlipRow]),
    ...(doc.printedAt ? [rule, ['lr', words.printed, doc.printedAt] satisfies SlipRow] : []),
  ];
}

const STYLE = [
  '.slip{font:12px Consolas,"Courier New",monospace;width:100%;box-sizing:border-box;padding:2mm 3mm;color:#000}',
  '.slip .c{text-align:center}',
  '.slip .t{font-size:16px;font-weight:700}',
  '.slip hr{border:0;border-top:1px dashed #000;margin:4px 0}',
  '.slip .h{text-align:left;font-weight:700;margin-top:2px}',
  '.slip .r{display:flex;justify-content:space-between;gap:6px}',
  '.slip .r span+span{text-align:right}',
  '.slip .b{font-weight:700}',
].join('');

function rowHtml([kind, left, right]: SlipRow): string {
  const block = (classes: string, content: string) => `<div class="${classes}">${content}</div>`;
  const pair = () => `<span>${escapeHtml(left)}</span><span>${escapeHtml(right)}</span>`;
  switch (kind) {
    case 'title':
      return block('c t', escapeHtml(left));
    case 'center':
      return block('c', escapeHtml(left));
    case 'rule':
      return '<hr>';
    case 'head':
      return block('h', escapeHtml(left));
    case 'lr':
      return block('r', pair());
    case 'bold':
      return block('r b', pair());
  }
}

export function shiftReportHtml(doc: ShiftReportDoc, options?: ShiftPrintOptions): string {
  return `<style>${STYLE}</style><div class="slip">${rows(doc, options).map(rowHtml).join('')}</div>`;
}

/** Undefined when a name has letters that the printer's own font lacks: the slip is then printed as a picture. */
export function shiftReportEscPos(
  doc: ShiftReportDoc,
  { paper, endLines = 0, cut = true, ...options }: ShiftEscPosOptions = {},
): Uint8Array | undefined {
  const all = rows(doc, options);
  if (!all.every(([, left, right]) => isEncodable(left + right))) return undefined;
  const slip = textSlip(charsFor(paper));
  for (const [kind, left, right] of all) {
    if (kind === 'title') slip.center(left, { bold: true, big: true });
    else if (kind === 'center') slip.center(left);
    else if (kind === 'rule') slip.rule();
    else if (kind === 'head') slip.center(left, { bold: true });
    else slip.lr(left, right, { bold: kind === 'bold' });
  }
  return slip.end({ endLines, cut });
}
