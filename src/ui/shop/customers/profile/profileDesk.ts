// The account, bills and details of one customer. Each gets a desk of his own: a late answer can never show up in another one's profile.

import type { Log } from '../../../../contracts/log.ts';
import { cleanSum } from '../../../../rules/rounding.ts';
import { type Customer, changedCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { buildLedgerTimeline } from '../../../../rules/shop/customers/ledgerTimeline.ts';
import type { PendingBill } from '../../../../rules/shop/customers/settlements.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { withoutPassedDay } from '../passedDay.ts';
import { refusalWords } from '../refusalWords.ts';
import { ALL_DAYS, type DayRange } from './entryDays.ts';
import { NO_ORDER_FILTERS, type OrderFilters, orderPaidSplit, type ProfileOrder } from './profileOrders.ts';

export type ProfileTab = 'ledger' | 'orders' | 'details';

/** The state of a list; one that has "failed" keeps its old rows. */
export type ListState = 'loading' | 'ready' | 'failed';

export interface ProfileView {
  /** The customer as he was read last or, before that, as the list has him. */
  readonly customer: Customer;
  /** True once he was read since the profile was opened. */
  readonly isFresh: boolean;
  readonly tab: ProfileTab;
  /** Newest first. */
  readonly entries: readonly LedgerEntry[];
  readonly ledger: ListState;
  readonly range: DayRange;
  readonly orders: readonly ProfileOrder[];
  readonly ordersState: ListState;
  readonly orderFilters: OrderFilters;
  /** The payment that is being entered, or the entry whose comment is being changed. */
  readonly payment: { readonly kind: 'in' | 'out'; readonly entry: LedgerEntry | null } | null;
  /** The entry that will be deleted if the user agrees. */
  readonly asksDelete: LedgerEntry | null;
  readonly isDeleting: boolean;
}

export interface ProfileDeps {
  readonly customer: Customer;
  readonly calls: Pick<Shop['calls'], 'customers' | 'orders'>;
  readonly dates: Pick<Shop['dates'], 'todayKey' | 'toDateKey' | 'nowUtcStamp'>;
  readonly money: Pick<Shop['money'], 'getMoneyDecimals'>;
  readonly log: Log;
  readonly tell: (type: 'success' | 'error', message: Said) => void;
  /** Tells the list below about the change. */
  readonly onUpdated: (customer: Customer) => void;
}

export interface ProfileDesk extends Desk<ProfileView> {
  /** Called when the list has a new record of the customer, because somebody has edited him. */
  take(customer: Customer): void;
  openProfileTab(tab: ProfileTab): void;
  loadLedger(): Promise<void>;
  loadOrders(): Promise<void>;
  setRange(range: DayRange): void;
  filterOrders(part: Partial<OrderFilters>): void;
  openPayment(kind: 'in' | 'out', entry?: LedgerEntry): void;
  closePayment(): void;
  paid(message: string, entry: LedgerEntry, mode: 'add' | 'edit'): void;
  collectionSet(customer: Customer, message: string): void;
  askDelete(entry: LedgerEntry): void;
  keep(): void;
  deleteAsked(): Promise<void>;
  /** What the customer owed before the entry and after it; below 0 it was his advance. */
  balanceAround(entry: LedgerEntry): { readonly previous: number; readonly next: number };
  /** Reads the whole account again, for a paper that must be right. */
  readAccount(): Promise<{ readonly entries: readonly LedgerEntry[]; readonly totalBalance: number | null }>;
}

const FIRST_DAY = '2020-01-01'; // earlier than any bill of this program
const ORDERS_SHOWN = 50;

const isSame = (one: LedgerEntry, other: LedgerEntry) => recordKeyOf(one) === recordKeyOf(other);

export function createProfileDesk(deps: ProfileDeps): ProfileDesk {
  const { customer: listed, calls, dates, money, log, tell, onUpdated } = deps;
  const { getCustomer, getCustomerLedger, getPendingPayments, deleteLedgerEntry } = calls.customers;
  const { change, view, subscribe } = createView<ProfileView>({
    customer: listed,
    isFresh: false,
    tab: 'ledger',
    entries: [],
    ledger: 'loading',
    range: ALL_DAYS,
    orders: [],
    ordersState: 'ready',
    orderFilters: NO_ORDER_FILTERS,
    payment: null,
    asksDelete: null,
    isDeleting: false,
  });
  const asked = { customer: 0, ledger: 0, orders: 0 }; // these count the requests, so that a late answer never replaces a newer one
  let mayBePaidOff = false; // there was a payment since he was read

  /** Below 0 until the customer is uploaded. */
  const customerId = () => view().customer.serverId ?? 0;

  async function loadLedger(): Promise<void> {
    asked.ledger += 1;
    const mine = asked.ledger;
    change({ ledger: 'loading' });
    try {
      const entries = await getCustomerLedger(customerId());
      if (mine === asked.ledger) change({ entries, ledger: 'ready' });
    } catch (error) {
      log('profile.noLedger', { error: String(error) });
      if (mine === asked.ledger) change({ ledger: 'failed' });
    }
  }

  async function refresh(): Promise<void> {
    asked.customer += 1;
    const mine = asked.customer;
    try {
      const read = await getCustomer(customerId());
      if (!read || mine !== asked.customer) return;
      const isChanged = mayBePaidOff;
      const customer = isChanged ? await withoutPassedDay(read, deps) : read;
      if (mine !== asked.customer) return;
      mayBePaidOff = false;
      change({ customer: changedCustomer(view().customer, customer.record), isFresh: true });
      if (isChanged) onUpdated(customer);
    } catch (error) {
      log('profile.customerNotRead', { error: String(error) });
    }
  }

  async function owedBills(): Promise<readonly PendingBill[] | null> {
    try {
      return await getPendingPayments(customerId());
    } catch (error) {
      log('profile.owedNotKnown', { error: String(error) });
      return null;
    }
  }

  async function loadOrders(): Promise<void> {
    if (customerId() <= 0) return; // the server, which has the bills, doesn't know him yet
    asked.orders += 1;
    const mine = asked.orders;
    change({ ordersState: 'loading' });
    const toDate = dates.todayKey();
    const filter = { page: 1, pageSize: ORDERS_SHOWN, customerId: customerId(), fromDate: FIRST_DAY, toDate };
    try {
      const [bills, owed] = await Promise.all([calls.orders.listCustomerOrders(filter), owedBills()]);
      if (mine !== asked.orders) return;
      const orders = bills.map((bill) => ({ ...bill, ...orderPaidSplit(bill, owed, money.getMoneyDecimals()) }));
      change({ orders, ordersState: 'ready' });
    } catch (error) {
      log('profile.noOrders', { error: String(error) });
      if (mine === asked.orders) change({ ordersState: 'failed' });
    }
  }

  /** Shows a payment at once, and reads again what it has changed. `by` is added to the balance: below 0, the customer owes more. */
  function moved(entries: readonly LedgerEntry[], by: number, settledBills: boolean): void {
    const { customer, tab } = view();
    const totalBalance = cleanSum(customer.totalBalance + by, money.getMoneyDecimals());
    asked.orders += 1;
    change({
      entries,
      customer: changedCustomer(customer, { totalBalance }),
      ...(tab !== 'orders' && { orders: [], ordersState: 'ready' }),
    });
    mayBePaidOff = true;
    if (settledBills || view().ledger === 'loading') void loadLedger();
    void refresh();
  }

  return Object.freeze<ProfileDesk>({
    view,
    subscribe,
    open() {
      void loadLedger();
      void refresh();
      return () => undefined;
    },
    take(customer) {
      const { customer: known, isFresh } = view();
      const { totalBalance, nextCollectionDate } = known;
      change({
        customer: changedCustomer(known, { ...customer.record, ...(isFresh && { totalBalance, nextCollectionDate }) }),
      });
      void refresh();
    },
    openProfileTab(tab) {
      change({ tab });
      if (tab === 'orders' && view().orders.length === 0) void loadOrders();
      if (tab === 'details' && !view().isFresh) void refresh();
    },
    loadLedger,
    loadOrders,
    setRange: (range) => change({ range }),
    filterOrders: (part) => change({ orderFilters: { ...view().orderFilters, ...part } }),
    openPayment: (kind, entry) => change({ payment: { kind, entry: entry ?? null } }),
    closePayment: () => change({ payment: null }),
    paid(message, entry, mode) {
      const { entries } = view();
      change({ payment: null });
      tell('success', { words: message });
      if (mode === 'add') return moved([entry, ...entries], entry.balanceEffect, entry.settlements.length > 0);
      moved(
        entries.map((other) => (isSame(other, entry) ? entry : other)),
        0,
        false,
      );
    },
    collectionSet(customer, message) {
      asked.customer += 1;
      change({ customer });
      onUpdated(customer);
      tell('success', { words: message });
    },
    askDelete(entry) {
      if (entry.owningBill) {
        return tell('error', { key: 'customers.billEntryLocked', values: { number: entry.owningBill.receiptNumber } });
      }
      change({ asksDelete: entry });
    },
    keep: () => change({ asksDelete: null }),
    async deleteAsked() {
      const { asksDelete: entry, isDeleting } = view();
      if (entry === null || isDeleting) return;
      change({ isDeleting: true });
      try {
        await deleteLedgerEntry({ serverId: entry.serverId, updatedDate: dates.nowUtcStamp() });
        tell('success', 'customers.paymentEntryDeleted');
        const left = view().entries.filter((other) => !isSame(other, entry));
        moved(left, -entry.balanceEffect, entry.settlements.length > 0);
      } catch (error) {
        log('profile.entryNotDeleted', { error: String(error) });
        tell('error', refusalWords(error, 'customers.failedDeletePaymentEntry'));
      } finally {
        change({ isDeleting: false, asksDelete: null });
      }
    },
    balanceAround(entry) {
      const { entries, customer } = view();
      const shop = { toDateKey: dates.toDateKey, decimals: money.getMoneyDecimals() };
      const timeline = buildLedgerTimeline(entries, customer.totalBalance, shop);
      const next = timeline.find((row) => isSame(row.entry, entry))?.balanceAfter ?? 0;
      return { previous: cleanSum(next + entry.balanceEffect, shop.decimals), next };
    },
    async readAccount() {
      const [entries, customer] = await Promise.all([getCustomerLedger(customerId()), getCustomer(customerId())]);
      return { entries, totalBalance: customer?.totalBalance ?? null };
    },
  });
}
