// What the answers about credit tell, and what they leave out: older servers count what was brought back as paid.

import { recordsOf, text } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { ReportRow, ReportView } from '../frame/reportDesk.ts';

const isNumber = (value: unknown) => value != null && value !== '' && Number.isFinite(Number(value));

export const hasReturnedFigures = (rows: readonly ReportRow[]): boolean =>
  rows.some(({ totalReturned }) => isNumber(totalReturned));

/** Only between two days can there be a change; else it is what is owed now. */
export const outstandingScopeKey = ({ fromDate, toDate }: Pick<ReportView, 'fromDate' | 'toDate'>): TextKey =>
  fromDate !== null && toDate !== null ? 'reports.outstandingChangeInDates' : 'reports.outstandingAsOfNow';

/** Of the bills that a payment settled, each once. */
export const settlementInvoiceNumbers = ({ settlements }: ReportRow): readonly string[] => [
  ...new Set(recordsOf(settlements).flatMap(({ invoiceNo }) => text(String(invoiceNo ?? '')) ?? [])),
];
