// Bills, from the sale to the copy that a customer asks for next week.

import type { Log } from '../../../contracts/log.ts';
import type { BillBody } from '../../../contracts/records.ts';
import { normalizeOrderCode, onlineOrderIdOf } from '../../../rules/shop/online/onlineOrder.ts';
import { isRecord, type JsonRecord, text } from '../../../rules/values.ts';
import type { PageEvents } from '../pageEvents.ts';
import { type ApiClient, WHOLE } from './apiClient.ts';
import { storedOnce } from './storedOnce.ts';

export interface OrderCallsDeps {
  readonly api: ApiClient;
  readonly events: Pick<PageEvents, 'emit'>;
  /** Where no server ties a bill to its online order; null where one does. */
  readonly linkSale?: (bill: BillBody) => Promise<string | null>;
  readonly log: Log;
}

export type OrderCalls = ReturnType<typeof createOrderCalls>;

/** How the server tied the bill to its online order: "linked", or why it did not. */
function onlineOrderLinkOf(reply: JsonRecord): string | null {
  const { data, salesOrder } = reply;
  const [inData, inOrder] = [data, salesOrder].map((part) => (isRecord(part) ? part.onlineOrderLink : null));
  return text(reply.onlineOrderLink ?? inData ?? inOrder);
}

export function createOrderCalls({ api: { apiGet, apiPost }, events, linkSale, log }: OrderCallsDeps) {
  const postOnce = storedOnce(apiPost, log, 'orders.sentAgain');

  return Object.freeze({
    async postSalesOrder(bill: BillBody): Promise<JsonRecord> {
      const reply = await postOnce('/v3/Sales/Order/Create', bill);
      const onlineOrderId = onlineOrderIdOf(bill);
      if (onlineOrderId !== null) {
        const link = onlineOrderLinkOf(reply) ?? (await linkSale?.(bill).catch(() => null)) ?? null;
        events.emit('zelmar:online-order-billed', { onlineOrderId, link });
      }
      return reply;
    },
    refundSalesOrder: (refund: object) => postOnce('/v3/Sales/Order/Refund', refund),
    /** The customer's code is used up by this bill. */
    closeOrderCodeAfterBill: (code: unknown, bill: { readonly orderUuid: string; readonly receiptNumber: string }) =>
      apiPost(`/v1/OnlineOrder/Code/${encodeURIComponent(normalizeOrderCode(code))}/used`, bill),
    getSalesOrder: (id: string | number) => apiGet(`/v3/Sales/Order/Get/${id}`),
    /** However long the server takes: this computer answers only when it can't be reached. */
    getSalesOrderNow: (id: string | number) => apiGet(`/v3/Sales/Order/Get/${id}`, WHOLE),
    /** Unpaid and partly paid ones. */
    listSalesOrdersPL: (filter: JsonRecord) => apiPost('/v3/Sales/Order/listPL', filter),
    listSalesOrdersPM: (filter: JsonRecord) => apiPost('/v3/Sales/Order/listPM', filter),
    listCustomerOrders: (filter: JsonRecord) => apiPost('/v3/Sales/Order/Customer', filter),
    sendReceiptEmail: (to: { readonly salesOrderId: number; readonly email: string }) =>
      apiPost('/v3/Sales/Order/SendReceipt', to),
    sendWhatsAppReceipt: (to: { readonly salesOrderId: number; readonly countryCode: string; readonly mobileNumber: string }) =>
      apiPost('/v3/Sales/Order/SendWhatsAppReceipt', to),
    downloadReceiptPdf: (salesOrderId: number) => apiPost('/v3/Sales/Order/Download', { salesOrderId }),
    /** The bills of a span of days, as a file. */
    exportSalesOrders: (filter: object) => apiPost('/v1/Report/SalesOrder/Export', filter),
  });
}
