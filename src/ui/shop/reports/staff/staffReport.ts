import type { StaffDetailedReply, StaffFigures } from '../../../../rules/shop/reports/staffReport.ts';
import type { staffReport } from '../../../locales/features/staffReport.ts';

export interface StaffReportRow {
  readonly key: string;
  readonly kind: 'day' | 'employeeTotal' | 'grandTotal';
  readonly employeeName: string;
  /** Null for the rows of totals. */
  readonly date: string | null;
  readonly figures: StaffFigures;
}

export interface StaffColumn {
  readonly field: Exclude<keyof StaffFigures, 'payments'>;
  readonly text: keyof typeof staffReport;
  readonly as: 'count' | 'quantity' | 'money';
}

export const STAFF_REPORT_COLUMNS: readonly StaffColumn[] = Object.freeze([
  { field: 'bills', text: 'bills', as: 'count' },
  { field: 'items', text: 'items', as: 'quantity' },
  { field: 'gross', text: 'gross', as: 'money' },
  { field: 'discount', text: 'discount', as: 'money' },
  { field: 'tax', text: 'tax', as: 'money' },
  { field: 'net', text: 'net', as: 'money' },
  { field: 'avgBill', text: 'avgBill', as: 'money' },
  { field: 'refundCount', text: 'refunds', as: 'count' },
  { field: 'refundAmount', text: 'refundAmount', as: 'money' },
  { field: 'cancelledCount', text: 'cancelled', as: 'count' },
]);

/** The days of each employee followed by his total, then the total of all. */
export function staffReportRows({ employees, totals }: StaffDetailedReply): readonly StaffReportRow[] {
  const rows = employees.flatMap(({ employeeId: id, employeeName, days, totals: own }): StaffReportRow[] => [
    ...days.map((day) => ({ key: `${id}-${day.date}`, kind: 'day', employeeName, date: day.date, figures: day }) as const),
    { key: `${id}-total`, kind: 'employeeTotal', employeeName, date: null, figures: own },
  ]);
  if (rows.length === 0) return rows;
  return [...rows, { key: 'all-total', kind: 'grandTotal', employeeName: '', date: null, figures: totals }];
}
