// The server's report on each employee, day by day.

import { type JsonRecord, recordOf, recordsOf } from '../../values.ts';
import { figuresIn, sumsIn, textsIn } from './reportFields.ts';

const readFigures = (record: JsonRecord) => ({
  ...figuresIn(record, 'bills', 'items', 'gross', 'discount', 'tax', 'net', 'avgBill'),
  ...figuresIn(record, 'refundCount', 'refundAmount', 'cancelledCount'),
  /** By payment type id. */
  payments: sumsIn(recordOf(record.payments)),
});
export type StaffFigures = ReturnType<typeof readFigures>;

const readEmployee = (record: JsonRecord) => ({
  ...textsIn(record, 'employeeId', 'employeeName'),
  days: recordsOf(record.days).map((day) => ({ ...textsIn(day, 'date'), ...readFigures(day) })),
  totals: readFigures(recordOf(record.totals)),
});

/** Null for an empty answer. Without bills, the report has no employees. */
export function readStaffReport(data: unknown) {
  const reply = recordOf(data);
  if (Object.keys(reply).length === 0) return null;
  return {
    employees: reply.state === 'noBills' ? [] : recordsOf(reply.employees).map(readEmployee),
    paymentTypes: recordsOf(reply.paymentTypes).map((type) => textsIn(type, 'id', 'name')),
    totals: readFigures(recordOf(reply.totals)),
  };
}
export type StaffDetailedReply = NonNullable<ReturnType<typeof readStaffReport>>;
