// Bills, from the sale to the copy that a customer asks for next week.

import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export type OrderCalls = ReturnType<typeof createOrderCalls>;

export const createOrderCalls = ({ apiGet, apiPost }: ApiClient) =>
  Object.freeze({
    postSalesOrder: (bill: object) => apiPost('/v3/Sales/Order/Create', bill),
    refundSalesOrder: (refund: object) => apiPost('/v3/Sales/Order/Refund', refund),
    getSalesOrder: (id: string | number) => apiGet(`/v3/Sales/Order/Get/${id}`),
    /** Unpaid and partly paid ones. */
    listSalesOrdersPL: (filter: JsonRecord) => apiPost('/v3/Sales/Order/listPL', filter),
    listSalesOrdersPM: (filter: JsonRecord) => apiPost('/v3/Sales/Order/listPM', filter),
    listCustomerOrders: (filter: JsonRecord) => apiPost('/v3/Sales/Order/Customer', filter),
    sendReceiptEmail: (to: { readonly salesOrderId: number; readonly email: string }) =>
      apiPost('/v3/Sales/Order/SendReceipt', to),
    sendWhatsAppReceipt: (to: { readonly salesOrderId: number; readonly countryCode: string; readonly mobileNumber: string }) =>
      apiPost('/v3/Sales/Order/SendWhatsAppReceipt', to),
    downloadReceiptPdf: (salesOrderId: number) => apiPost('/v3/Sales/Order/Download', { salesOrderId }),
  });
