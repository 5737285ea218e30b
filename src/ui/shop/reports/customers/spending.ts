import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, numberOrNull } from '../../../../rules/values.ts';
import type { ReportColumn } from '../frame/reportColumn.ts';

/** What a customer bought, as two reports tell it. They name what he kept, and his average bill, each in its own way. */
export const readSpending = (row: JsonRecord, net: string, average: string) => ({
  ...textsIn(row, 'customerName'),
  ...figuresIn(row, 'totalVisits', 'returnsTotal', 'returnsCount'),
  salesTotal: numberOrNull(row.salesTotal ?? row[net]), // older servers tell the net amount alone
  netSpend: numberOrNull(row[net]),
  averageBill: numberOrNull(row[average]),
  hasEarlierReturns: row.hasEarlierReturns === true,
});
export type Spending = ReturnType<typeof readSpending>;

/** Bought, brought back and kept. */
export const SPENDING_COLUMNS: readonly ReportColumn<Spending>[] = [
  { key: 'salesTotal', labelKey: 'reports.salesTotal', currency: true },
  { key: 'returnsTotal', labelKey: 'reports.returnsTotal', currency: true },
  { key: 'netSpend', labelKey: 'reports.netSpent', currency: true },
];
