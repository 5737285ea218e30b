// Each employee day by day, as the server works it out: its reply is read once, and turned into rows.

import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../../../rules/values.ts';
import type { staffReport } from '../../../locales/features/staffReport.ts';

export interface PaymentColumn {
  readonly id: string;
  readonly name: string;
}

interface Employee {
  readonly id: string;
  readonly name: string;
  readonly days: readonly JsonRecord[];
  readonly totals: JsonRecord;
}

export interface StaffDetailedReply {
  readonly employees: readonly Employee[];
  readonly paymentTypes: readonly PaymentColumn[];
  readonly totals: JsonRecord;
}

export interface StaffReportRow {
  readonly key: string;
  readonly kind: 'day' | 'employeeTotal' | 'grandTotal';
  readonly employeeName: string;
  /** Of a day's row. */
  readonly date: string | null;
  readonly figures: JsonRecord;
}

export interface StaffColumn {
  readonly field: string;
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

export const paidWith = ({ figures }: StaffReportRow, { id }: PaymentColumn): number =>
  numberOf(parseRecord(figures.payments)[id]);

/** Null when there is none. Without bills it has no employees. */
export function staffReplyOf(data: unknown): StaffDetailedReply | null {
  const reply = parseRecord(data);
  if (Object.keys(reply).length === 0) return null;
  return {
    employees:
      reply.state === 'noBills'
        ? []
        : recordsOf(reply.employees).map(({ employeeId, employeeName, days, totals }) => ({
            id: String(employeeId ?? ''),
            name: String(employeeName ?? ''),
            days: recordsOf(days),
            totals: parseRecord(totals),
          })),
    paymentTypes: recordsOf(reply.paymentTypes).map(({ id, name }) => ({ id: String(id ?? ''), name: String(name ?? '') })),
    totals: parseRecord(reply.totals),
  };
}

/** The days of each employee with their total, and the total of all. */
export function staffReportRows({ employees, totals }: StaffDetailedReply): readonly StaffReportRow[] {
  const rows = employees.flatMap(({ id, name: employeeName, days, totals: own }): StaffReportRow[] => [
    ...days.map((figures): StaffReportRow => {
      const date = String(figures.date ?? '');
      return { key: `${id}-${date}`, kind: 'day', employeeName, date, figures };
    }),
    { key: `${id}-total`, kind: 'employeeTotal', employeeName, date: null, figures: own },
  ]);
  if (rows.length === 0) return rows;
  return [...rows, { key: 'all-total', kind: 'grandTotal', employeeName: '', date: null, figures: totals }];
}
