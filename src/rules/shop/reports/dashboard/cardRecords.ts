// What the dashboard's cards show, out of the server's answers: lists come as rows or as a series, and older versions name things otherwise.

import { isRecord, type JsonRecord, numberOf, parseRecord, recordsOf, text } from '../../../values.ts';

export interface StockAlertRow {
  readonly productName: string;
  readonly currentStock: number;
  readonly sku: string | null;
  readonly categoryName: string | null;
}

export interface StockAlerts {
  readonly rows: readonly StockAlertRow[];
  readonly outOfStock: number;
}

export interface RecentBillRow {
  readonly receiptNumber: string;
  readonly totalAmount: number;
  /** A time of day for a bill of today. */
  readonly orderedDate: string | null;
  readonly orderStatus: string | null;
  readonly paymentStatus: number;
  readonly customerName: string | null;
}

export interface PaymentShare {
  readonly paymentTypeName: string;
  readonly amount: number;
}

export interface Payments {
  readonly shares: readonly PaymentShare[];
  readonly period: string | null;
}

export interface SalesMonth {
  readonly month: string;
  readonly sales: number;
}

export interface SalesSeries {
  readonly months: readonly SalesMonth[];
  readonly totalSales: number;
  readonly totalProfit: number;
}

export interface TopItemRow {
  readonly name: string;
  readonly amount: number;
  readonly quantity: number;
}

/** An hour of one day. */
export interface HourSales {
  /** 1 is Monday. */
  readonly dayOfWeek: number;
  readonly saleHour: number | null;
  readonly netSale: number;
  readonly bills: number;
}

const nameIn = (record: JsonRecord, ...names: readonly string[]) => names.map((name) => text(record[name])).find(Boolean) ?? '';
const firstAmount = (record: JsonRecord, ...names: readonly string[]) =>
  names.map((name) => numberOf(record[name])).find((amount) => amount !== 0) ?? 0;

/** The members of a series stand at the same place in several lists; null when this is none. */
function seriesIn<Row>(body: unknown, labels: string, rowOf: (label: string, at: (name: string) => number) => Row): Row[] | null {
  const record = parseRecord(body);
  const names = record[labels];
  if (!Array.isArray(names)) return null;
  return names.map((name, place) =>
    rowOf(String(name ?? ''), (list) => {
      const values = record[list];
      return numberOf(Array.isArray(values) ? values[place] : 0);
    }),
  );
}

export function readStockAlerts(body: unknown): StockAlerts {
  const record = parseRecord(body);
  const items = recordsOf(Array.isArray(record.items) ? record.items : body);
  const total = (isRecord(record.data) ? record.data : record).outOfStockTotal;
  const isTold = typeof total === 'number' && Number.isFinite(total) && total >= 0;
  return {
    rows: items.map((item) => ({
      productName: nameIn(item, 'productTitle', 'productName'),
      currentStock: numberOf(item.quantity),
      sku: text(item.skuCode),
      categoryName: text(item.category),
    })),
    outOfStock: isTold ? total : items.filter((item) => numberOf(item.quantity ?? item.currentStock) <= 0).length,
  };
}

export const readRecentBills = (body: unknown): readonly RecentBillRow[] =>
  recordsOf(Array.isArray(body) ? body : parseRecord(body).orders).map((bill) => ({
    receiptNumber: String(bill.receiptNumber ?? ''),
    totalAmount: firstAmount(bill, 'netPrice', 'totalAmount', 'netAmount'),
    orderedDate: text(bill.orderedDate),
    orderStatus: text(bill.status),
    paymentStatus: numberOf(bill.paymentStatus),
    customerName: text(bill.customerName),
  }));

export function readPayments(body: unknown): Payments {
  const isSeries = Array.isArray(parseRecord(body).values);
  const shares = isSeries && seriesIn(body, 'labels', (paymentTypeName, at) => ({ paymentTypeName, amount: at('values') }));
  const rows = recordsOf(body).map((row) => ({
    paymentTypeName: nameIn(row, 'paymentTypeName', 'name'),
    amount: numberOf(row.amount),
  }));
  return { shares: shares || rows, period: text(parseRecord(parseRecord(body).period).label) };
}

/** Null when the answer has no months, which is another thing than a year without sales. */
export function readSalesSeries(body: unknown): SalesSeries | null {
  const record = parseRecord(body);
  const months = seriesIn(record, 'seriesLabel', (month, at) => ({ month, sales: at('netSalesValue') }));
  if (months) {
    const total = parseRecord(record.total);
    return { months, totalSales: numberOf(total.netSales), totalProfit: numberOf(total.profit) };
  }
  if (!Array.isArray(record.months)) return null;
  return {
    months: recordsOf(record.months).map((row) => ({ month: nameIn(row, 'month', 'label'), sales: numberOf(row.sales) })),
    totalSales: numberOf(record.totalSales),
    totalProfit: numberOf(record.totalProfit),
  };
}

export const readTopItems = (body: unknown): readonly TopItemRow[] =>
  seriesIn(body, 'seriesLabel', (name, at) => ({ name, amount: at('seriesValue'), quantity: at('seriesQty') })) ??
  recordsOf(body).map((row) => ({
    name: nameIn(row, 'productName', 'categoryName', 'name'),
    amount: firstAmount(row, 'totalSales', 'amount'),
    quantity: firstAmount(row, 'quantity', 'qty'),
  }));

export const readHourSales = (body: unknown): readonly HourSales[] =>
  recordsOf(body).map(({ dayOfWeek, saleHour, netSale, bills }) => ({
    dayOfWeek: numberOf(dayOfWeek),
    saleHour: saleHour == null ? null : numberOf(saleHour),
    netSale: numberOf(netSale),
    bills: numberOf(bills),
  }));
