import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, numberOrNull } from '../../../../rules/values.ts';
import type { ReportColumn } from '../frame/reportColumn.ts';

/** What a customer bought. Two reports send it, with different names for the net amount and the average bill. */
export const readSpending = (row: JsonRecord, net: string, average: string) => ({
  ...textsIn(row, 'customerName'),
  ...figuresIn(row, 'totalVisits', 'returnsTotal', 'returnsCount'),
  salesTotal: numberOrNull(row.salesTotal ?? row[net]), // older servers send the net amount alone
  netSpend: numberOrNull(row[net]),
  averageBill: numberOrNull(row[average]),
  hasEarlierReturns: row.hasEarlierReturns === true,
});
export type Spending = ReturnType<typeof readSpending>;

/** What a customer bought, returned and kept. */
export const SPENDING_COLUMNS: readonly ReportColumn<Spending>[] = [
  { key: 'salesTotal', labelKey: 'reports.salesTotal', currency: true },
  { key: 'returnsTotal', labelKey: 'reports.returnsTotal', currency: true },
  { key: 'netSpend', labelKey: 'reports.netSpent', currency: true },
];
