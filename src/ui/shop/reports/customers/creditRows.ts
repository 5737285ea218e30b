// What the answers about credit tell, and what they leave out: older servers count what was brought back as paid.

import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, recordsOf, trimmedTextOf } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { ReportView } from '../frame/reportDesk.ts';

export const readDebtor = (row: JsonRecord) => ({
  ...textsIn(row, 'customerName', 'lastPaymentDate'),
  ...figuresIn(row, 'totalCredit', 'totalPaid', 'totalReturned', 'outstandingBalance'),
});
export type Debtor = ReturnType<typeof readDebtor>;

export const hasReturnedFigures = (rows: readonly Pick<Debtor, 'totalReturned'>[]): boolean =>
  rows.some(({ totalReturned }) => totalReturned !== null);

/** Only between two days can there be a change; else it is what is owed now. */
export const outstandingScopeKey = ({ fromDate, toDate }: Pick<ReportView, 'fromDate' | 'toDate'>): TextKey =>
  fromDate !== null && toDate !== null ? 'reports.outstandingChangeInDates' : 'reports.outstandingAsOfNow';

export const readSettlement = (row: JsonRecord) => ({
  ...textsIn(row, 'customerName', 'paymentDate', 'paymentComment'),
  ...figuresIn(row, 'totalPaymentAmount'),
  /** Of the bills that it settled, each once. */
  invoiceNumbers: [...new Set(recordsOf(row.settlements).map(({ invoiceNo }) => trimmedTextOf(invoiceNo)))].filter(Boolean),
});
export type Settlement = ReturnType<typeof readSettlement>;
