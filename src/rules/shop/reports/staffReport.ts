// Each employee day by day, as the server works it out.

import { type JsonRecord, recordOf, recordsOf } from '../../values.ts';
import { figuresIn, sumsIn, textsIn } from './reportFields.ts';

const readFigures = (record: JsonRecord) => ({
  ...figuresIn(record, 'bills', 'items', 'gross', 'discount', 'tax', 'net', 'avgBill'),
  ...figuresIn(record, 'refundCount', 'refundAmount', 'cancelledCount'),
  /** By the id of the payment type. */
  payments: sumsIn(recordOf(record.payments)),
});
export type StaffFigures = ReturnType<typeof readFigures>;

const readEmployee = (record: JsonRecord) => ({
  ...textsIn(record, 'employeeId', 'employeeName'),
  days: recordsOf(record.days).map((day) => ({ ...textsIn(day, 'date'), ...readFigures(day) })),
  totals: readFigures(recordOf(record.totals)),
});

/** Null when there is none. Without bills it has no employees. */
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
