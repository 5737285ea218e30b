// Stored bills for the history, the bill's details and the customer screens.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { PaymentStatus, STATUS_REFUND, STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { orderSourceOf, sourceFilterOf } from '../../../src/rules/shop/billing/orderSource.ts';
import { type JsonRecord, numberOf, utcStamp } from '../../../src/rules/values.ts';
import { dayFormatter } from '../../businessDay.ts';
import { billRow } from '../../rows/billRow.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Stored } from '../../state/records.ts';
import { refundsOf } from '../../trade/refunds.ts';
import { idOf, sum, textOf } from '../../values.ts';
import { WORKBOOK_TYPE, workbookOf } from '../../workbook.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { notFound, pageOf, success } from '../replies.ts';

const VIEW = ['ACCESS_BILL_VIEW', 'ACCESS_BILL_VIEW_ALL', 'ACCESS_BILL_PROCESS_REFUND', 'ACCESS_POS'] as const;
const netOf = (bill: Stored<'bill'>) => Math.abs(numberOf(bill.fields.body.netPrice));

/** The sales and refunds that match the request and that this user may see, newest first. */
function billsFor(cloud: Cloud, { business, user, body }: Call): Stored<'bill'>[] {
  const toDay = dayFormatter(business.timeZone);
  const seesAll = mayAny(cloud, user, ['ACCESS_BILL_VIEW_ALL']);
  const number = textOf(body.referenceNumber).toLowerCase();
  const source = sourceFilterOf(body);
  const wanted = (value: unknown, actual: number | null) => idOf(value) === 0 || idOf(value) === actual;
  const inDays = (from: string, to: string, at: number) => {
    if (from === '' && to === '') return true;
    const day = toDay(at);
    return (from === '' || day >= from.slice(0, 10)) && (to === '' || day <= to.slice(0, 10));
  };
  return cloud.tables.bill
    .all(business.businessId)
    .filter(
      ({ fields }) =>
        (fields.status === STATUS_SALE || fields.status === STATUS_REFUND) &&
        (seesAll || fields.userId === user.userId) &&
        wanted(body.status, fields.status) &&
        wanted(body.paymentStatus, fields.paymentStatus) &&
        wanted(body.customerId, fields.customerId) &&
        wanted(body.employeeId, fields.userId) &&
        (source === null || orderSourceOf(fields.body) === source) &&
        (number === '' || [fields.receiptNumber, fields.invoiceNo ?? ''].some((text) => text.toLowerCase().includes(number))) &&
        inDays(textOf(body.fromDate), textOf(body.toDate), fields.orderedAt),
    )
    .sort((a, b) => b.fields.orderedAt - a.fields.orderedAt || b.id - a.id);
}

function totalsOf(bills: readonly Stored<'bill'>[]): JsonRecord {
  const sales = bills.filter(({ fields }) => fields.status === STATUS_SALE);
  const refunds = bills.filter(({ fields }) => fields.status === STATUS_REFUND);
  return {
    netSales: roundMoney(sum(sales.map(netOf)) - sum(refunds.map(netOf)), 3),
    pendingCount: sales.filter(({ fields }) => fields.paymentStatus !== PaymentStatus.Paid).length,
    refundCount: refunds.length,
  };
}

/** One row per bill, so that the shop's accountant can sort and add them up. */
function exportOf(cloud: Cloud, call: Call): Reply {
  const bills = billsFor(cloud, call);
  if (bills.length === 0) return success({ content: null });
  const rows = bills.map(({ fields: { receiptNumber, invoiceNo, orderedAt, status, body } }) => [
    receiptNumber,
    invoiceNo ?? '',
    utcStamp(orderedAt),
    status === STATUS_REFUND ? 'Refund' : 'Sale',
    numberOf(body.netPrice),
  ]);
  const heads = ['Receipt No', 'Invoice No', 'Date (UTC)', 'Type', 'Amount'];
  return success({
    content: workbookOf([heads, ...rows]).toString('base64'),
    contentType: WORKBOOK_TYPE,
    fileName: `Receipts-${textOf(call.body.fromDate)}-${textOf(call.body.toDate)}.xlsx`,
  });
}

export function receiptCalls(cloud: Cloud): Endpoint[] {
  const list = (pattern: string, withLists: boolean): Endpoint => ({
    method: 'POST',
    pattern,
    needs: VIEW,
    run(call) {
      const bills = billsFor(cloud, call);
      const { rows, info } = pageOf(bills, call.body);
      return success({ data: rows.map((bill) => billRow(cloud, bill, withLists)), info: { ...info, ...totalsOf(bills) } });
    },
  });

  return [
    list('/v3/Sales/Order/listPL', true),
    list('/v3/Sales/Order/listPM', false),
    list('/v3/Sales/Order/Customer', true),
    { method: 'POST', pattern: '/v1/Report/SalesOrder/Export', needs: VIEW, run: (call) => exportOf(cloud, call) },
    {
      method: 'GET',
      pattern: '/v3/Sales/Order/Get/:id',
      needs: VIEW,
      run({ business: { businessId }, params }) {
        const bill = cloud.tables.bill.byId(businessId, idOf(params.id));
        if (!bill) return notFound();
        return success({
          salesOrder: billRow(cloud, bill),
          refundInfo: { refundedNetTotal: roundMoney(sum(refundsOf(cloud, bill).map(netOf)), 3) },
        });
      },
    },
  ];
}
