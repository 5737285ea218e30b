// The sales of each employee by day, calculated from the same bills as the other reports.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_REFUND } from '../../../src/rules/shop/billing/billBody.ts';
import { checkStaffRange, STAFF_RANGE_MAX_DAYS } from '../../../src/rules/shop/reports/staffRange.ts';
import { type JsonRecord, recordOf, recordsOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { netSalesOf } from '../../trade/salesFigures.ts';
import { textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { refuse, success } from '../replies.ts';
import { billsByDay, type DatedBill, figuresOf } from './billsByDay.ts';
import { paymentTotals } from './breakdowns.ts';
import { needsOf } from './needs.ts';
import { reportFile } from './reportFile.ts';

const PATTERN = '/v1/Report/StaffDetailed';

export function staffReportCalls(cloud: Cloud): Endpoint[] {
  const rowOf = (business: Business, bills: readonly DatedBill[]) => {
    const rounded = (value: number) => roundMoney(value, decimalsOf(business));
    const figures = figuresOf(business, bills);
    return {
      bills: figures.bills,
      items: roundMoney(figures.items, 3),
      gross: rounded(figures.gross),
      discount: rounded(figures.discount),
      tax: rounded(figures.tax),
      net: rounded(netSalesOf(figures)),
      avgBill: figures.bills === 0 ? 0 : rounded(figures.sales / figures.bills),
      refundCount: bills.filter(({ bill }) => bill.status === STATUS_REFUND).length,
      refundAmount: rounded(figures.refunds),
      cancelledCount: 0, // bills are never cancelled in this cloud, only refunded
      payments: Object.fromEntries(
        paymentTotals(cloud, business, bills).map(({ paymentTypeId, netSale }) => [String(paymentTypeId), netSale]),
      ),
    };
  };

  function report({ business, body }: Call): Reply {
    const [from, to] = [textOf(body.fromDate), textOf(body.toDate)];
    if (checkStaffRange({ fromDate: from, toDate: to })) {
      return refuse(`Pick ${STAFF_RANGE_MAX_DAYS} days or fewer.`, { reason: 'invalidInput' });
    }
    const bills = billsByDay(cloud, business, from, to);
    const employees = [...Map.groupBy(bills, ({ bill }) => bill.userId)]
      .map(([employeeId, of]) => ({
        employeeId,
        employeeName: cloud.users.get(employeeId)?.userName ?? '',
        days: [...Map.groupBy(of, ({ day }) => day)]
          .sort(([a], [b]) => (a < b ? -1 : 1))
          .map(([date, ofDay]) => ({ date, ...rowOf(business, ofDay) })),
        totals: rowOf(business, of),
      }))
      .sort((a, b) => a.employeeName.localeCompare(b.employeeName));
    return success({
      data: {
        state: bills.length === 0 ? 'noBills' : 'ok',
        employees,
        paymentTypes: paymentTotals(cloud, business, bills).map(({ paymentTypeId, paymentType }) => ({
          id: paymentTypeId,
          name: paymentType,
        })),
        totals: rowOf(business, bills),
      },
    });
  }

  /** One row per employee and day. */
  function file(call: Call): Reply {
    const reply = report(call);
    const { employees, paymentTypes } = recordOf(recordOf(reply.body).data);
    if (employees === undefined) return reply;
    const types = recordsOf(paymentTypes);
    const data = recordsOf(employees).flatMap(({ employeeName, days }) =>
      recordsOf(days).map(({ date, payments, ...figures }): JsonRecord => {
        const paid = recordOf(payments);
        const ofTypes = types.map(({ id, name }) => [textOf(name), paid[textOf(id)] ?? 0]);
        return { employee: employeeName, date, ...figures, ...Object.fromEntries(ofTypes) };
      }),
    );
    return reportFile(PATTERN, success({ data }), call.body);
  }

  return [
    { method: 'POST', pattern: PATTERN, needs: needsOf('POST', PATTERN), run: report },
    { method: 'POST', pattern: `${PATTERN}/Download`, needs: needsOf('POST', `${PATTERN}/Download`), run: file },
  ];
}
