// Who buys, and how it is paid.

import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export type CustomerCalls = ReturnType<typeof createCustomerCalls>;

export const createCustomerCalls = ({ apiGet, apiPost, apiPut, apiDelete }: ApiClient) =>
  Object.freeze({
    listCustomers: () => apiGet('/v3/Customer/list'),
    getCustomer: (serverId: number) => apiGet(`/v3/Customer/Get/${serverId}`),
    getCustomerLoyaltyHistory: (serverId: number) => apiGet(`/v3/Customer/LoyaltyHistory/${serverId}`),
    createCustomer: (customer: JsonRecord) => apiPost('/v3/Customer/Create', customer),
    updateCustomer: (customer: JsonRecord) => apiPut('/v3/Customer/Update', customer),
    deleteCustomer: (customer: JsonRecord) => apiDelete('/v3/Customer/Delete', customer),

    listPaymentTypes: () => apiGet('/v3/PaymentType/list'),
    createPaymentType: (type: JsonRecord) => apiPost('/v3/PaymentType/Create', type),
    updatePaymentType: (type: JsonRecord) => apiPut('/v3/PaymentType/Update', type),
    deletePaymentType: (type: JsonRecord) => apiDelete('/v3/PaymentType/Delete', type),
    /** The kinds of payment that a customer's ledger knows, the same for every shop. */
    listLedgerPaymentTypes: () => apiGet('/v1/list/CustomerLedger/PaymentType'),
  });
