// Reads what the dashboard's cards show. The server sends lists as rows or series; older versions name some fields differently.

import { firstTextIn, isRecord, type JsonRecord, numberOf, recordOf, recordsOf, text } from '../../../values.ts';
import { figuresIn, totalsIn } from '../reportFields.ts';

const firstAmount = (record: JsonRecord, ...names: readonly string[]) =>
  names.map((name) => numberOf(record[name])).find((amount) => amount !== 0) ?? 0;

/** Reads a series, in which the values of one entry have the same index in several lists; null when the answer is no series. */
function seriesIn<Row>(body: unknown, labels: string, rowOf: (label: string, at: (name: string) => number) => Row): Row[] | null {
  const record = recordOf(body);
  const names = record[labels];
  if (!Array.isArray(names)) return null;
  return names.map((name, place) =>
    rowOf(String(name ?? ''), (list) => {
      const values = record[list];
      return numberOf(Array.isArray(values) ? values[place] : 0);
    }),
  );
}

export function readStockAlerts(body: unknown) {
  const record = recordOf(body);
  const items = recordsOf(Array.isArray(record.items) ? record.items : body);
  const total = (isRecord(record.data) ? record.data : record).outOfStockTotal;
  const isTold = typeof total === 'number' && Number.isFinite(total) && total >= 0;
  return {
    rows: items.map((item) => ({
      productName: firstTextIn(item, 'productTitle', 'productName'),
      currentStock: numberOf(item.quantity),
      sku: text(item.skuCode),
      categoryName: text(item.category),
    })),
    outOfStock: isTold ? total : items.filter((item) => numberOf(item.quantity ?? item.currentStock) <= 0).length,
  };
}
export type StockAlerts = ReturnType<typeof readStockAlerts>;

const readRecentBill = (bill: JsonRecord) => ({
  receiptNumber: String(bill.receiptNumber ?? ''),
  totalAmount: firstAmount(bill, 'netPrice', 'totalAmount', 'netAmount'),
  /** Only the time of day for a bill of today. */
  orderedDate: text(bill.orderedDate),
  /** A word such as "Success" or "Refund". */
  orderStatus: text(bill.status),
  paymentStatus: numberOf(bill.paymentStatus),
  customerName: text(bill.customerName),
});
export type RecentBillRow = ReturnType<typeof readRecentBill>;

export const readRecentBills = (body: unknown) =>
  recordsOf(Array.isArray(body) ? body : recordOf(body).orders).map(readRecentBill);

export function readPayments(body: unknown) {
  const isSeries = Array.isArray(recordOf(body).values);
  const shares = isSeries && seriesIn(body, 'labels', (paymentTypeName, at) => ({ paymentTypeName, amount: at('values') }));
  const rows = recordsOf(body).map((row) => ({
    paymentTypeName: firstTextIn(row, 'paymentTypeName', 'name'),
    amount: numberOf(row.amount),
  }));
  return { shares: shares || rows, period: text(recordOf(recordOf(body).period).label) };
}
export type Payments = ReturnType<typeof readPayments>;

/** Null when the answer has no months, which is another thing than a year without sales. */
export function readSalesSeries(body: unknown) {
  const record = recordOf(body);
  const months = seriesIn(record, 'seriesLabel', (month, at) => ({ month, sales: at('netSalesValue') }));
  if (months) {
    const total = recordOf(record.total);
    return { months, totalSales: numberOf(total.netSales), totalProfit: numberOf(total.profit) };
  }
  if (!Array.isArray(record.months)) return null;
  return {
    months: recordsOf(record.months).map((row) => ({ month: firstTextIn(row, 'month', 'label'), sales: numberOf(row.sales) })),
    totalSales: numberOf(record.totalSales),
    totalProfit: numberOf(record.totalProfit),
  };
}
export type SalesSeries = ReturnType<typeof readSalesSeries>;

export const readTopItems = (body: unknown) =>
  seriesIn(body, 'seriesLabel', (name, at) => ({ name, amount: at('seriesValue'), quantity: at('seriesQty') })) ??
  recordsOf(body).map((row) => ({
    name: firstTextIn(row, 'productName', 'categoryName', 'name'),
    amount: firstAmount(row, 'totalSales', 'amount'),
    quantity: firstAmount(row, 'quantity', 'qty'),
  }));

export type TopItemRow = ReturnType<typeof readTopItems>[number];

/** The sales in one hour of a weekday; the first day of the week is Monday. */
const readHour = (hour: JsonRecord) => ({ ...totalsIn(hour, 'dayOfWeek', 'netSale', 'bills'), ...figuresIn(hour, 'saleHour') });
export type HourSales = ReturnType<typeof readHour>;

export const readHourSales = (body: unknown) => recordsOf(body).map(readHour);
