// The list of the shop's bills, one page at a time. Answers may overtake each other while somebody types and filters, so only the answer to
// the latest request is shown.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { type OrderListSummary, orderListSummary } from '../../../../rules/shop/receipts/orderStats.ts';
import type { Employee } from '../../../../rules/shop/staff/employeeRecord.ts';
import { filterBillsBySource } from '../../../base/bills/billSource.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Notice, Said } from '../../../base/said.ts';
import { saidBy } from '../../../base/said.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import type { Shop } from '../../../base/shop.ts';
import { buildReceiptsExportBody, type HistoryFilters, isFiltered, listBodyOf, NO_FILTERS } from './historyFilters.ts';
import { createUploadWatch } from './uploadWatch.ts';

export interface Person {
  readonly value: string;
  readonly label: string;
  /** The name alone, without the role or the phone number that `label` adds. */
  readonly name: string;
}

export interface HistoryView {
  readonly filters: HistoryFilters;
  readonly typed: string;
  /** From 1: the page that was asked for last. */
  readonly page: number;
  readonly pageSize: number;
  /** Null until the first page has loaded. */
  readonly rows: readonly BillHead[] | null;
  /** How many bills stand on the pages before this one. */
  readonly before: number;
  readonly totalRecords: number;
  readonly totalPages: number;
  readonly summary: OrderListSummary | null;
  /** The server could not be reached, so the rows are the bills of this computer alone. */
  readonly isLocalOnly: boolean;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  readonly isExporting: boolean;
  readonly done: Notice | null;
  readonly customers: readonly Person[];
  readonly employees: readonly Person[];
}

export interface HistoryDeps {
  readonly calls: Pick<Shop['calls'], 'orders' | 'customers' | 'staff'>;
  readonly dates: Pick<Shop['dates'], 'todayKey'>;
  readonly money: Pick<Shop['money'], 'getMoneyDecimals'>;
  readonly status: Pick<Shop['status'], 'subscribe' | 'isPendingUpload'>;
  readonly timers: Timers;
  readonly log: Log;
  /** The customer from whose page the history was opened; null otherwise. */
  readonly customer: Person | null;
  readonly saveFile: (file: ServerFile) => void;
}

export interface HistoryDesk extends Desk<HistoryView> {
  loadBillPage(): void;
  turnTo(page: number): void;
  setPageSize(size: number): void;
  filter(part: Partial<HistoryFilters>): void;
  type(typed: string): void;
  clearAll(): void;
  exportReceipts(): Promise<void>;
  forgetProblem(): void;
  forgetDone(): void;
}

const TYPING_PAUSE_MS = 300;

export const personOf = (id: number | null, name: string, note: string): Person => ({
  value: String(id ?? ''),
  label: note === '' ? name : `${name} (${note})`,
  name,
});

const customerOf = ({ serverId, displayName, mobileNumber }: Customer) => personOf(serverId, displayName, mobileNumber);
const employeeOf = ({ employeeId, name, roleName }: Employee) => personOf(employeeId, name, roleName);

export function createHistoryDesk(deps: HistoryDeps): HistoryDesk {
  const { calls, dates, money, status, timers, log, customer, saveFile } = deps;
  const { change, view, subscribe } = createView<HistoryView>({
    filters: { ...NO_FILTERS, customerId: customer?.value ?? '' },
    typed: '',
    page: 1,
    pageSize: 10,
    rows: null,
    before: 0,
    totalRecords: 0,
    totalPages: 1,
    summary: null,
    isLocalOnly: false,
    isLoading: true,
    problem: null,
    isExporting: false,
    done: null,
    customers: customer ? [customer] : [],
    employees: [],
  });
  let sought = ''; // the search text at the last pause in typing
  let pause: unknown = null;
  let asked = 0;

  const hasUploaded = createUploadWatch(status);

  function renewUploaded(): void {
    const { rows, isLoading } = view();
    if (!isLoading && rows && hasUploaded(rows)) void load();
  }

  async function load(): Promise<void> {
    asked += 1;
    const mine = asked;
    const { filters, page, pageSize } = view();
    change({ isLoading: true, problem: null });
    try {
      const { bills, info } = await calls.orders.listSalesOrdersPM(
        listBodyOf({ filters, sought, page, pageSize }, dates.todayKey()),
      );
      if (mine !== asked) return;
      change({
        isLoading: false,
        rows: filterBillsBySource(bills, filters.source),
        before: (page - 1) * pageSize,
        ...(info && {
          totalRecords: info.totalRecords ?? 0,
          totalPages: info.totalPages,
          summary: orderListSummary(info, bills, money.getMoneyDecimals()),
          isLocalOnly: info.isLocalOnly,
        }),
      });
      renewUploaded(); // a bill may have been uploaded while the answer was on its way
    } catch (error) {
      log('history.notLoaded', { error: String(error) });
      if (mine === asked) change({ isLoading: false, problem: saidBy(error, 'orders.failedLoadOrders') });
    }
  }

  /** Loads a list of people to choose from; when that fails, the list is empty and the rest of the page works. */
  async function people(ask: () => Promise<readonly Person[]>): Promise<readonly Person[]> {
    try {
      return await ask();
    } catch (error) {
      log('history.noPeople', { error: String(error) });
      return [];
    }
  }

  async function loadPeople(): Promise<void> {
    await Promise.all([
      people(async () => (await calls.customers.listCustomers()).map(customerOf)).then((known) => {
        const isListed = customer === null || known.some(({ value }) => value === customer.value);
        change({ customers: isListed ? known : [customer, ...known] });
      }),
      people(async () => (await calls.staff.listEmployees()).map(employeeOf)).then((employees) => change({ employees })),
    ]);
  }

  function from(part: Partial<HistoryView>): void {
    change({ page: 1, ...part });
    void load();
  }

  return Object.freeze<HistoryDesk>({
    view,
    subscribe,
    open() {
      let isOpen = true;
      void load().then(() => {
        if (isOpen) void loadPeople(); // the bills first: a shop may have thousands of customers
      });
      const end = status.subscribe(renewUploaded);
      return () => {
        end();
        isOpen = false;
        asked += 1;
        timers.clearTimeout(pause);
      };
    },
    loadBillPage: () => void load(),
    turnTo: (page) => from({ page }),
    setPageSize: (pageSize) => from({ pageSize }),
    filter: (part) => from({ filters: { ...view().filters, ...part } }),
    type(typed) {
      change({ typed });
      timers.clearTimeout(pause);
      pause = timers.setTimeout(() => {
        sought = typed.trim();
        from({});
      }, TYPING_PAUSE_MS);
    },
    clearAll() {
      timers.clearTimeout(pause);
      sought = '';
      from({ filters: NO_FILTERS, typed: '' });
    },
    async exportReceipts() {
      const { filters, typed, isExporting } = view();
      if (isExporting) return;
      change({ isExporting: true, problem: null });
      const body = buildReceiptsExportBody(filters, typed, dates.todayKey());
      try {
        const file = await calls.orders.exportSalesOrders(body);
        if (file === null) return change({ problem: 'webParity.receiptsExportEmpty' });
        saveFile(file);
        const hasPills = filters.status !== '' || filters.paymentStatus !== '';
        const message = hasPills ? 'webParity.receiptsExportChips' : 'webParity.receiptsExported';
        change({ done: { type: 'success', text: message } });
      } catch (error) {
        log('history.notExported', { error: String(error) });
        change({ problem: saidBy(error, 'webParity.receiptsExportFailed') });
      } finally {
        change({ isExporting: false });
      }
    },
    forgetProblem: () => change({ problem: null }),
    forgetDone: () => change({ done: null }),
  });
}

/** True when a filter or a search text leaves bills out. */
export const isNarrowed = ({ filters, typed }: Pick<HistoryView, 'filters' | 'typed'>): boolean => isFiltered(filters, typed);
