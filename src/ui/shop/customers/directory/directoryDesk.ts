// All customers of the shop, loaded once and then searched, sorted and divided into pages in memory. Ten thousand take a while to load, so
// the first page is requested alone and shown meanwhile.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import { type Customer, changedCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { nextSort, type Sort } from '../../../base/sorting.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { deleteCustomerRefusal } from '../customerChecks.ts';
import { refusalWords } from '../refusalWords.ts';
import {
  type CustomerRow,
  type CustomerSummary,
  customerRowMaker,
  foundRows,
  inOrder,
  type SortColumn,
  summaryOf,
} from './customerRows.ts';

export interface DirectoryView {
  readonly search: string;
  /** An unknown filter keeps everyone. */
  readonly filter: string;
  readonly order: Sort<SortColumn> | null;
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  /** The rows of this page; null while they load, and when they could not be loaded. */
  readonly rows: readonly CustomerRow[] | null;
  /** How many rows stand on the pages before this one. */
  readonly before: number;
  /** How many customers the search and the filter have found. */
  readonly found: number;
  readonly summary: CustomerSummary | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  /** The customer whose profile is open over the list. */
  readonly opened: Customer | null;
  readonly form: {
    /** Null for a new customer. */
    readonly editing: Customer | null;
    /** To warn when a phone number already belongs to one of them. */
    readonly customers: readonly Customer[];
  } | null;
  /** The customer who will be deleted if the user agrees. */
  readonly asksDelete: Customer | null;
  readonly isDeleting: boolean;
  readonly done: { readonly type: string; readonly message: Said } | null;
}

export interface DirectoryDeps {
  readonly calls: Pick<Shop['calls'], 'customers'>;
  readonly dates: Pick<Shop['dates'], 'todayKey' | 'toDateKey' | 'nowUtcStamp'>;
  readonly money: Pick<Shop['money'], 'formatMoneyGrouped'>;
  readonly status: Pick<Shop['status'], 'getSnapshot' | 'subscribe'>;
  readonly timers: Timers;
  readonly log: Log;
  /** The filter to begin with. */
  readonly filter: string;
  /** The customer whose profile is open from the beginning. */
  readonly opened?: Customer | null;
}

export interface DirectoryDesk extends Desk<DirectoryView> {
  load(): Promise<void>;
  type(search: string): void;
  filter(filter: string): void;
  sort(order: Sort<SortColumn> | null): void;
  /** Called when the head of a column is pressed. */
  sortBy(column: SortColumn): void;
  turnTo(page: number): void;
  setPageSize(size: number): void;
  openProfile(customer: Customer): void;
  closeProfile(): void;
  openForm(editing: Customer | null): void;
  closeForm(): void;
  /** Called when the form has saved a customer; `complete` is false when the message says what was not saved. */
  saved(message: string, customer: Customer, mode: 'create' | 'update', complete: boolean): void;
  /** Called when `count` customers were added from a file. The server has them; this computer gets them with its next pull. */
  imported(count: number): void;
  /** Called when a customer was read again elsewhere. */
  updated(customer: Customer): void;
  /** Asks before deleting, or refuses while money is open between the customer and the shop. */
  askDelete(customer: Customer): Promise<void>;
  keep(): void;
  deleteAsked(): Promise<void>;
  tell(type: string, message: Said): void;
  forgetProblem(): void;
  forgetDone(): void;
}

export const CUSTOMER_PAGE_SIZES = ['10', '25', '50'] as const;
const FIRST_ROWS = 50; // rows, as on the longest page
const PAINT_MS = 50; // ms; an old computer can't render the first rows and load the others at the same time

export function createDirectoryDesk({
  calls,
  dates,
  money,
  status,
  timers,
  log,
  filter,
  opened = null,
}: DirectoryDeps): DirectoryDesk {
  const { listCustomers, listFirstCustomers, getCustomer, deleteCustomer } = calls.customers;
  const { change, view, subscribe } = createView<DirectoryView>({
    search: '',
    filter,
    order: null,
    page: 1,
    pageSize: Number(CUSTOMER_PAGE_SIZES[0]),
    rows: null,
    before: 0,
    found: 0,
    summary: null,
    isLoading: true,
    problem: null,
    opened,
    form: null,
    asksDelete: null,
    isDeleting: false,
    done: null,
  });
  let all: readonly CustomerRow[] | null = null; // null until the whole list has loaded
  let first: { readonly rows: readonly CustomerRow[]; readonly total: number } | null = null;
  let found: readonly CustomerRow[] = [];
  let asked = 0;
  let expected = 1; // customers; while the list has fewer, it is loaded again after each pull

  /** Until the whole list has loaded, only its first rows can be shown, neither searched nor sorted. */
  function show(part: Partial<DirectoryView>, finds = true): void {
    const { search, filter: kept, order, page: wanted, pageSize } = { ...view(), ...part };
    if (all !== null && finds) found = inOrder(foundRows(all, search, kept), order);
    const total = all === null ? (first?.total ?? 0) : found.length;
    const page = Math.max(1, Math.min(wanted, Math.ceil(total / pageSize)));
    const before = (page - 1) * pageSize;
    const isPlain = search === '' && kept === 'all' && order === null && before + pageSize <= FIRST_ROWS;
    const known = all === null ? isPlain && first?.rows : found;
    change({ ...part, page, before, found: total, rows: known ? known.slice(before, before + pageSize) : null });
  }

  function take(rows: readonly CustomerRow[], part: Partial<DirectoryView> = {}): void {
    all = rows;
    show({ ...part, summary: summaryOf(rows) });
  }

  const rowOf = (customer: Customer) => customerRowMaker(dates)(customer);
  const rowsOf = (customers: readonly Customer[]) => customers.map(customerRowMaker(dates));

  async function load(): Promise<void> {
    asked += 1;
    const mine = asked;
    change({ isLoading: true, problem: null });
    try {
      if (all === null && view().filter === 'all') {
        const { customers, total } = await listFirstCustomers(FIRST_ROWS);
        if (mine !== asked) return;
        const rows = rowsOf(customers);
        if (rows.length >= total) return take(rows, { isLoading: false });
        first = { rows, total };
        show({});
        await new Promise<void>((drawn) => timers.setTimeout(drawn, PAINT_MS));
        if (mine !== asked) return;
      }
      const customers = await listCustomers();
      if (mine === asked) take(rowsOf(customers), { isLoading: false });
    } catch (error) {
      log('directory.notLoaded', { error: String(error) });
      if (mine === asked) change({ isLoading: false, problem: refusalWords(error, 'customers.failedLoad') });
    }
  }

  /** Changes the rows. A list that is still loading was read before the change, so it is requested again. */
  function edit(edited: (rows: readonly CustomerRow[]) => readonly CustomerRow[], part: Partial<DirectoryView> = {}): void {
    if (all !== null) take(edited(all), part);
    else {
      if (first !== null) first = { ...first, rows: edited(first.rows) };
      show(part);
    }
    if (view().isLoading) void load();
  }

  /** Updates the row of this customer, and no other. */
  function merge(changed: Customer, part?: Partial<DirectoryView>): void {
    const key = recordKeyOf(changed);
    edit((rows) => rows.map((row) => (row.key === key ? rowOf(changedCustomer(row.customer, changed.record)) : row)), part);
  }

  const isOpened = (customer: Customer) => {
    const { opened } = view();
    return opened !== null && recordKeyOf(opened) === recordKeyOf(customer);
  };
  const tell = (type: string, message: Said) => change({ done: { type, message } });

  /** Without the internet, returns the customer as the list knows him. */
  async function readAnew(customer: Customer): Promise<Customer> {
    try {
      const read = await getCustomer(customer.serverId ?? 0);
      if (!read) return customer;
      const { totalBalance, serverId } = read;
      const known = changedCustomer(customer, { totalBalance, serverId: serverId ?? customer.serverId });
      merge(known);
      return known;
    } catch (error) {
      log('directory.balanceNotRead', { error: String(error) });
      return customer;
    }
  }

  return Object.freeze<DirectoryDesk>({
    view,
    subscribe,
    open() {
      void load();
      const stop = onCatalogChange(status, () => {
        if (all !== null && all.length < expected) void load();
      });
      return () => {
        stop();
        asked += 1;
      };
    },
    load,
    type: (search) => show({ search, page: 1 }),
    filter: (next) => show({ filter: next, page: 1 }),
    sort: (order) => show({ order }),
    sortBy: (column) => show({ order: nextSort(view().order, column) }),
    turnTo: (page) => show({ page }, false),
    setPageSize: (pageSize) => show({ pageSize, page: 1 }, false),
    openProfile: (opened) => change({ opened }),
    closeProfile: () => change({ opened: null }),
    openForm: (editing) => change({ form: { editing, customers: (all ?? []).map((row) => row.customer) } }),
    closeForm: () => change({ form: null }),
    saved(message, customer, mode, complete) {
      const done = { type: complete ? 'success' : 'error', message: { words: message } };
      if (mode === 'create') {
        edit((rows) => [rowOf(customer), ...rows], { form: null, done });
        return;
      }
      const { opened } = view();
      merge(customer, {
        form: null,
        done,
        ...(opened && isOpened(customer) && { opened: changedCustomer(opened, customer.record) }),
      });
    },
    imported(count) {
      expected = (all?.length ?? 0) + count;
      tell('success', { key: 'customerImport.doneAdded', values: { count } });
      void load();
    },
    updated: (customer) => merge(customer),
    async askDelete(customer) {
      if (view().isDeleting) return;
      change({ isDeleting: true });
      const known = await readAnew(customer);
      change({ isDeleting: false });
      const refusal = deleteCustomerRefusal(known.displayName, known.totalBalance, money.formatMoneyGrouped);
      if (refusal) tell('error', refusal);
      else if (isOpened(customer)) change({ asksDelete: known }); // otherwise the user has moved on meanwhile
    },
    keep: () => change({ asksDelete: null }),
    async deleteAsked() {
      const { asksDelete: customer, isDeleting } = view();
      if (customer === null || isDeleting) return;
      change({ isDeleting: true });
      try {
        await deleteCustomer({ serverId: customer.serverId, updatedDate: dates.nowUtcStamp() });
        const key = recordKeyOf(customer);
        const message: Said = { key: 'customers.customerDeleted', values: { name: customer.displayName } };
        const part = { done: { type: 'success', message }, ...(isOpened(customer) && { opened: null }) };
        edit((rows) => rows.filter((row) => row.key !== key), part);
      } catch (error) {
        log('directory.notDeleted', { error: String(error) });
        tell('error', refusalWords(error, 'customers.failedDelete'));
      } finally {
        change({ isDeleting: false, asksDelete: null });
      }
    },
    tell,
    forgetProblem: () => change({ problem: null }),
    forgetDone: () => change({ done: null }),
  });
}
