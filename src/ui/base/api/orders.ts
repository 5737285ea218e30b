// Saving, reading, listing and sending bills.

import type { Log } from '../../../contracts/log.ts';
import type { BillBody, BillRecord } from '../../../contracts/records.ts';
import {
  normalizeOrderCode,
  type OnlineOrderLink,
  onlineOrderIdOf,
  onlineOrderLinkIn,
} from '../../../rules/shop/online/onlineOrder.ts';
import { type Bill, type BillHead, readBill, readBillHead } from '../../../rules/shop/receipts/billRecord.ts';
import { type BillListInfo, readBillListInfo } from '../../../rules/shop/receipts/orderStats.ts';
import { isRecord, type JsonRecord, numberOf, recordOf, recordsOf } from '../../../rules/values.ts';
import type { PageEvents } from '../pageEvents.ts';
import { pdfFileFromBase64, type ServerFile, serverFileIn } from '../serverFile.ts';
import { listIn } from './answer.ts';
import { type ApiClient, WHOLE } from './apiClient.ts';
import { storedOnce } from './storedOnce.ts';

export interface OrderCallsDeps {
  readonly api: Pick<ApiClient, 'apiGet' | 'apiPost'>;
  readonly events: Pick<PageEvents, 'emit'>;
  /** Links a bill to its online order when no server does so; null when the server does it. */
  readonly linkSale?: (bill: BillBody) => Promise<OnlineOrderLink | null>;
  readonly log: Log;
}

export interface BillPage {
  readonly bills: readonly BillHead[];
  /** Null when the answer holds no totals. */
  readonly info: BillListInfo | null;
}

/** A sale with the refunds that the server and this computer know of. */
export interface SaleWithRefunds {
  readonly sale: Bill;
  /** The refunds known to this computer, in the form that the refund rules take. */
  readonly refunds: readonly BillRecord[];
  /** The sum of all refunds, also those made on other tills. */
  readonly refundedNetTotal: number;
}

export type OrderCalls = ReturnType<typeof createOrderCalls>;

export interface SentByWhatsApp {
  readonly salesOrderId: number;
  readonly countryCode: string;
  readonly mobileNumber: string;
}

const EXCEL = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

const pageIn = (reply: JsonRecord): BillPage => ({
  bills: listIn(reply, readBillHead),
  info: isRecord(reply.info) ? readBillListInfo(reply.info) : null,
});

/** Older servers use another name for the bill, or no wrapper at all. Null when the answer holds no bill. */
function billIn({ salesOrder, data, ...reply }: JsonRecord): Bill | null {
  const record = isRecord(salesOrder) ? salesOrder : [data, reply].filter(isRecord).find(({ uuid }) => uuid);
  return record ? readBill(record) : null;
}

export function createOrderCalls({ api: { apiGet, apiPost }, events, linkSale, log }: OrderCallsDeps) {
  const postOnce = storedOnce(apiPost, log, 'orders.sentAgain');

  return Object.freeze({
    /** Returns the bill with its number and its points, as far as they are known. */
    async postSalesOrder(bill: BillBody): Promise<Bill> {
      const reply = await postOnce('/v3/Sales/Order/Create', bill);
      const onlineOrderId = onlineOrderIdOf(bill);
      if (onlineOrderId !== null) {
        const link = onlineOrderLinkIn(reply) ?? (await linkSale?.(bill).catch(() => null)) ?? null;
        events.emit('zelmar:online-order-billed', { onlineOrderId, link });
      }
      const saved: BillRecord = [reply.salesOrder, reply.data].find(isRecord) ?? {};
      const receiptNumber = saved.receiptNumber ?? bill.receiptNumber;
      return readBill({ ...bill, ...saved, uuid: bill.uuid, receiptNumber });
    },
    refundSalesOrder: (refund: object) => postOnce('/v3/Sales/Order/Refund', refund),
    /** Marks the customer's order code as used by this bill. */
    closeOrderCodeAfterBill: (code: unknown, bill: { readonly orderUuid: string; readonly receiptNumber: string }) =>
      apiPost(`/v1/OnlineOrder/Code/${encodeURIComponent(normalizeOrderCode(code))}/used`, bill),
    /** Null when the answer holds no bill. */
    getSalesOrder: async (id: string | number): Promise<Bill | null> => billIn(await apiGet(`/v3/Sales/Order/Get/${id}`)),
    /** Waits for the server however long it takes: this computer answers only when the server can't be reached. */
    async getSalesOrderNow(id: string | number): Promise<SaleWithRefunds | null> {
      const reply = await apiGet(`/v3/Sales/Order/Get/${id}`, WHOLE);
      const sale = billIn(reply);
      const { refunds, refundedNetTotal } = recordOf(reply.refundInfo);
      return sale && { sale, refunds: recordsOf(refunds), refundedNetTotal: numberOf(refundedNetTotal) };
    },
    /** Unpaid and partly paid ones. */
    listSalesOrdersPL: async (filter: JsonRecord) => pageIn(await apiPost('/v3/Sales/Order/listPL', filter)),
    listSalesOrdersPM: async (filter: JsonRecord) => pageIn(await apiPost('/v3/Sales/Order/listPM', filter)),
    listCustomerOrders: async (filter: JsonRecord): Promise<readonly BillHead[]> =>
      listIn(await apiPost('/v3/Sales/Order/Customer', filter), readBillHead),
    sendReceiptEmail: (to: { readonly salesOrderId: number; readonly email: string }) =>
      apiPost('/v3/Sales/Order/SendReceipt', to),
    /** Gives how many messages the shop has left; null when the server did not say. */
    async sendWhatsAppReceipt(to: SentByWhatsApp): Promise<number | null> {
      const { remainingBalance } = await apiPost('/v3/Sales/Order/SendWhatsAppReceipt', to);
      return remainingBalance == null ? null : numberOf(remainingBalance);
    },
    /** Null when the answer holds no file. */
    downloadReceiptPdf: async (salesOrderId: number, usualName: string): Promise<ServerFile | null> =>
      pdfFileFromBase64(await apiPost('/v3/Sales/Order/Download', { salesOrderId }), usualName),
    /** The bills of a span of days, as a file; null when there are none. */
    exportSalesOrders: async (filter: { readonly fromDate: string; readonly toDate: string }): Promise<ServerFile | null> =>
      serverFileIn(await apiPost('/v1/Report/SalesOrder/Export', filter), {
        type: EXCEL,
        name: `Receipts-${filter.fromDate}-${filter.toDate}.xlsx`,
      }),
  });
}
