// Customers, what they owe, and how they have paid.

import type { Log } from '../../../contracts/log.ts';
import type { CustomerRecord, LedgerRecord } from '../../../contracts/records.ts';
import { type PaymentType, readPaymentType } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { type Customer, readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { customerUpdateBody } from '../../../rules/shop/customers/customerUpdate.ts';
import {
  type ImportPreview,
  type ImportSaved,
  readImportPreview,
  readImportSaved,
} from '../../../rules/shop/customers/importRecord.ts';
import {
  type LedgerPaymentType,
  ledgerPaymentTypesFor,
  readLedgerPaymentType,
} from '../../../rules/shop/customers/ledgerPaymentTypes.ts';
import { type LedgerEntry, readLedgerEntry } from '../../../rules/shop/customers/ledgerRecord.ts';
import { type PointsRow, readPointsRow } from '../../../rules/shop/customers/pointsRecord.ts';
import { type PendingBill, readPendingBill } from '../../../rules/shop/customers/settlements.ts';
import { type OffersAudience, readOffersAudience } from '../../../rules/shop/online/offersAudience.ts';
import { isRecord, type JsonRecord, numberOrNull, recordOf } from '../../../rules/values.ts';
import { pdfFileFromBase64, type ServerFile } from '../serverFile.ts';
import { listIn, listInfoIn } from './answer.ts';
import type { ApiClient, ApiParams } from './apiClient.ts';
import { idMade } from './refusal.ts';
import { storedOnce } from './storedOnce.ts';
import type { ApiFile } from './uploadFile.ts';

export interface CustomerCallsDeps {
  readonly api: ApiClient;
  readonly nowUtcStamp: () => string;
  readonly isIndia: () => boolean;
  readonly log: Log;
}

export interface OffersAudienceQuery {
  readonly filter: 'all' | 'birthdaysToday';
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  /** Without blanks around it. */
  readonly search: string;
  readonly customerId: number | null;
}

/** The outcome of saving a ledger entry. */
export interface BookedMoney {
  /** Negative until the entry is uploaded. */
  readonly serverId: number | null;
  /** The part of the amount that was not used to pay a bill; null when the server did not say. */
  readonly advance: number | null;
}

export type CustomerCalls = ReturnType<typeof createCustomerCalls>;

const PDF = 1; // the server's code for the file format of a statement

export function createCustomerCalls({ api, nowUtcStamp, isIndia, log }: CustomerCallsDeps) {
  const { apiGet, apiPost, apiPut, apiDelete, apiUpload } = api;
  const onceBy = (send: typeof apiPost) => storedOnce(send, log, 'customers.sentAgain');
  const [postOnce, putOnce, deleteOnce] = [onceBy(apiPost), onceBy(apiPut), onceBy(apiDelete)];
  const listPaymentTypes = async (params?: ApiParams): Promise<readonly PaymentType[]> =>
    listIn(await apiGet('/v3/PaymentType/list', params), readPaymentType);
  const updateCustomer = (customer: object) => apiPut('/v3/Customer/Update', customer);

  /** Null when the answer holds no customer. */
  async function getCustomer(serverId: number): Promise<Customer | null> {
    const { customer } = await apiGet(`/v3/Customer/Get/${serverId}`);
    return isRecord(customer) ? readCustomer(customer) : null;
  }

  /**
   * Loads the customer again, since the list that he was taken from may be hours old. Without the internet, this computer's own copy is
   * returned.
   */
  async function asHeIsNow(customer: Customer): Promise<Customer> {
    try {
      return (await getCustomer(customer.serverId ?? 0)) ?? customer;
    } catch (error) {
      log('customers.notReadAnew', { error: String(error) });
      return customer;
    }
  }

  /** Empty after a failure; then the ledger's own names of the payment types are shown. */
  async function shopPaymentTypes(): Promise<readonly PaymentType[]> {
    try {
      return await listPaymentTypes();
    } catch (error) {
      log('customers.paymentTypesNotRead', { error: String(error) });
      return [];
    }
  }

  return Object.freeze({
    /** By name. */
    listCustomers: async (): Promise<readonly Customer[]> => listIn(await apiGet('/v3/Customer/list'), readCustomer),
    /** Returns the first customers long before the whole list could arrive; `total` is the number of all customers. */
    async listFirstCustomers(first: number): Promise<{ readonly customers: readonly Customer[]; readonly total: number }> {
      const reply = await apiGet('/v3/Customer/list', { first });
      const customers = listIn(reply, readCustomer);
      return { customers, total: listInfoIn(reply)?.totalRecords ?? customers.length };
    },
    getCustomer,
    asHeIsNow,
    getCustomerLoyaltyHistory: async (serverId: number): Promise<readonly PointsRow[]> =>
      listIn(await apiGet(`/v3/Customer/LoyaltyHistory/${serverId}`), readPointsRow),
    /** Returns the id of the new customer. */
    createCustomer: async (customer: CustomerRecord) => idMade(await apiPost('/v3/Customer/Create', customer)),
    updateCustomer,
    /** `nextCollectionDate` is "YYYY-MM-DD"; null removes it. The server takes the customer only as a whole. */
    setNextCollectionDate: async (customer: Customer, nextCollectionDate: string | null) =>
      updateCustomer(customerUpdateBody(await asHeIsNow(customer), nowUtcStamp(), { nextCollectionDate })),
    deleteCustomer: (customer: JsonRecord) => apiDelete('/v3/Customer/Delete', customer),
    /** Checks each row of a file and says what importing it would do; saves nothing. */
    previewCustomerImport: async (file: ApiFile): Promise<ImportPreview> =>
      readImportPreview(recordOf((await apiUpload('/v3/Customer/ImportPreview', file)).data)),
    saveCustomerImport: async (rows: readonly object[]): Promise<ImportSaved> =>
      readImportSaved(recordOf((await apiPost('/v3/Customer/ImportSave', { dryRun: false, rows })).data)),
    /** A page of the customers who can be sent an offer; one alone when `customerId` is given. */
    async fetchOffersAudience({ search, customerId, ...page }: OffersAudienceQuery): Promise<OffersAudience | null> {
      const query = { ...page, ...(search && { search }), ...(customerId && { customerId }) };
      return readOffersAudience((await apiGet('/v1/Customers/Offers/Audience', query)).data);
    },
    getCustomerLedger: async (customerId: number): Promise<readonly LedgerEntry[]> =>
      listIn(await apiGet(`/v3/Ledger/customer/${customerId}/`), readLedgerEntry),
    async createLedgerEntry(entry: LedgerRecord): Promise<BookedMoney> {
      const reply = await postOnce('/v3/Ledger/Create', entry);
      const { advance } = recordOf(reply.details);
      return { serverId: idMade(reply), advance: numberOrNull(advance) };
    },
    /** Only the comment of an entry can be changed. */
    updateLedgerEntry: (entry: LedgerRecord) => putOnce('/v3/Ledger/Update', entry),
    deleteLedgerEntry: (entry: LedgerRecord) => deleteOnce('/v3/Ledger/Delete', entry),
    /** Null when the answer holds no file. */
    downloadLedgerStatement: async (customerId: number): Promise<ServerFile | null> =>
      pdfFileFromBase64(await apiGet(`/v3/Ledger/customer/${customerId}/${PDF}/download`), `statement-${customerId}.pdf`),
    /** The bills on which the customer still owes something, and how much. */
    getPendingPayments: async (customerId: number): Promise<readonly PendingBill[]> =>
      listIn(await apiGet(`/v1/Ledger/customer/${customerId}/pending-payments`), readPendingBill),

    listPaymentTypes,
    /** The payment types of a customer's ledger, under the shop's own names for them. */
    async loadLedgerPaymentTypes(): Promise<readonly LedgerPaymentType[]> {
      const [reply, shopTypes] = await Promise.all([apiGet('/v1/list/CustomerLedger/PaymentType'), shopPaymentTypes()]);
      return ledgerPaymentTypesFor(listIn(reply, readLedgerPaymentType), shopTypes, isIndia());
    },
  });
}
