// The rows of the reports about credit. Older servers don't tell returns apart: they count them as paid.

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

/** With both dates, the report shows the change between them; otherwise the balance as it is now. */
export const outstandingScopeKey = ({ fromDate, toDate }: Pick<ReportView, 'fromDate' | 'toDate'>): TextKey =>
  fromDate !== null && toDate !== null ? 'reports.outstandingChangeInDates' : 'reports.outstandingAsOfNow';

export const readSettlement = (row: JsonRecord) => ({
  ...textsIn(row, 'customerName', 'paymentDate', 'paymentComment'),
  ...figuresIn(row, 'totalPaymentAmount'),
  /** The invoice numbers of the bills that the payment settled, each once. */
  invoiceNumbers: [...new Set(recordsOf(row.settlements).map(({ invoiceNo }) => trimmedTextOf(invoiceNo)))].filter(Boolean),
});
export type Settlement = ReturnType<typeof readSettlement>;
