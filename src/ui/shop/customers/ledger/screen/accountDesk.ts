// The account of one customer. Each gets a desk of his own: a late answer can never show up in another one's account. Of several answers, only
// the one to the latest request is used.

import type { Log } from '../../../../../contracts/log.ts';
import { type Customer, changedCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerPaymentType } from '../../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import type { LedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Said } from '../../../../base/said.ts';
import type { Shop } from '../../../../base/shop.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';
import { deleteCustomerRefusal } from '../../customerChecks.ts';
import { withoutPassedDay } from '../../passedDay.ts';
import { refusalWords } from '../../refusalWords.ts';
import type { EntryWay } from './entryDesk.ts';

export interface AccountView {
  /** The customer as the search has found him, until he is read again. */
  readonly customer: Customer;
  readonly isFresh: boolean;
  /** Below 0, the customer owes the shop. */
  readonly balance: number;
  readonly entries: readonly LedgerEntry[];
  readonly paymentTypes: readonly LedgerPaymentType[];
  readonly isLoading: boolean;
  readonly problem: Said | null;
  /** The direction of a new entry, or the entry whose comment is being changed. */
  readonly form: EntryWay | LedgerEntry | null;
  readonly asksDelete: LedgerEntry | 'customer' | null;
  readonly isDeleting: boolean;
  readonly deleteProblem: Said | null;
}

export interface AccountDeps {
  readonly customer: Customer;
  readonly calls: Pick<Shop['calls'], 'customers'>;
  readonly money: Pick<Shop['money'], 'formatMoneyGrouped' | 'roundAtDecimals'>;
  readonly dates: Pick<Shop['dates'], 'nowUtcStamp'>;
  readonly log: Log;
  readonly tell: (type: 'success' | 'error', message: Said) => void;
  /** Called when the customer is deleted. */
  readonly onDeleted: () => void;
}

export interface AccountDesk extends Desk<AccountView> {
  load(): Promise<void>;
  openForm(form: EntryWay | LedgerEntry): void;
  closeForm(): void;
  entrySaved(message: TextKey): void;
  /** Called when the customer was changed in his form, or got another collection day. */
  take(customer: Customer, message: string): void;
  askDelete(entry: LedgerEntry): void;
  /** Refuses while money is open between the customer and the shop. */
  askDeleteCustomer(): void;
  keep(): void;
  deleteAsked(): Promise<void>;
  /** Reads the account again, as it is now. */
  read(): Promise<{ readonly entries: readonly LedgerEntry[]; readonly totalBalance: number | null }>;
}

export function createAccountDesk(deps: AccountDeps): AccountDesk {
  const { customer: found, calls, money, dates, log, tell, onDeleted } = deps;
  const { getCustomer, getCustomerLedger, deleteLedgerEntry, deleteCustomer } = calls.customers;
  const { change, view, subscribe } = createView<AccountView>({
    customer: found,
    isFresh: false,
    balance: found.totalBalance,
    entries: [],
    paymentTypes: [],
    isLoading: true,
    problem: null,
    form: null,
    asksDelete: null,
    isDeleting: false,
    deleteProblem: null,
  });
  const customerId = found.serverId ?? 0;
  let asked = 0;

  async function read() {
    const [entries, customer] = await Promise.all([getCustomerLedger(customerId), getCustomer(customerId)]);
    return { entries, totalBalance: customer?.totalBalance ?? null, customer };
  }

  async function load(afterWrite = false): Promise<void> {
    asked += 1;
    const mine = asked;
    change({ isLoading: true, problem: null });
    try {
      const { entries, customer } = await read();
      if (mine !== asked) return;
      change({
        entries,
        ...(customer && { customer, isFresh: true, balance: customer.totalBalance }),
      });
      if (!customer || !afterWrite) return;
      const settled = await withoutPassedDay(customer, deps);
      if (mine === asked) change({ customer: settled });
    } catch (error) {
      log('ledger.notRead', { error: String(error) });
      if (mine === asked) change({ problem: refusalWords(error, 'customers.failedLoadLedger') });
    } finally {
      if (mine === asked) change({ isLoading: false });
    }
  }

  async function loadPaymentTypes(): Promise<void> {
    try {
      change({ paymentTypes: await calls.customers.loadLedgerPaymentTypes() });
    } catch (error) {
      log('ledger.paymentTypesNotRead', { error: String(error) });
    }
  }

  /** True for an entry that belongs to a bill; a message then names the bill. */
  function isLocked({ owningBill }: LedgerEntry): boolean {
    if (owningBill) tell('error', { key: 'customers.billEntryLocked', values: { number: owningBill.receiptNumber } });
    return owningBill !== null;
  }

  async function deleteEntry(entry: LedgerEntry): Promise<void> {
    await deleteLedgerEntry({ serverId: entry.serverId, updatedDate: dates.nowUtcStamp() });
    const { entries, balance } = view();
    change({
      entries: entries.filter((other) => other !== entry),
      balance: money.roundAtDecimals(balance - entry.balanceEffect),
      asksDelete: null,
    });
    tell('success', 'customers.ledgerDeleted');
    void load(true); // with the bills that the entry had paid: they are due again
  }

  async function deleteHim(): Promise<void> {
    const { customer } = view();
    await deleteCustomer({ serverId: customer.serverId, updatedDate: dates.nowUtcStamp() });
    tell('success', { key: 'customers.customerDeleted', values: { name: customer.displayName } });
    onDeleted();
  }

  return Object.freeze<AccountDesk>({
    view,
    subscribe,
    open() {
      void load();
      void loadPaymentTypes();
      return () => {
        asked += 1;
      };
    },
    load: () => load(),
    read,
    openForm(form) {
      if (typeof form === 'object' && isLocked(form)) return;
      change({ form });
      if (view().paymentTypes.length === 0) void loadPaymentTypes();
    },
    closeForm: () => change({ form: null }),
    entrySaved(message) {
      change({ form: null });
      tell('success', message);
      void load(true);
    },
    take(customer, message) {
      change({ customer: changedCustomer(view().customer, customer.record) });
      tell('success', { words: message });
      void load(); // an answer that is still on its way may be older than this change
    },
    askDelete(entry) {
      if (isLocked(entry)) return;
      change({ asksDelete: entry, deleteProblem: null });
    },
    askDeleteCustomer() {
      const { customer, balance } = view();
      const refusal = deleteCustomerRefusal(customer.displayName, balance, money.formatMoneyGrouped);
      if (refusal) return tell('error', refusal);
      change({ asksDelete: 'customer', deleteProblem: null });
    },
    keep: () => change({ asksDelete: null }),
    async deleteAsked() {
      const { asksDelete, isDeleting } = view();
      if (asksDelete === null || isDeleting) return;
      change({ isDeleting: true, deleteProblem: null });
      try {
        await (asksDelete === 'customer' ? deleteHim() : deleteEntry(asksDelete));
      } catch (error) {
        log('ledger.notDeleted', { error: String(error) });
        const otherwise = asksDelete === 'customer' ? 'customers.failedDelete' : 'customers.failedDeleteEntry';
        change({ deleteProblem: refusalWords(error, otherwise) });
      } finally {
        change({ isDeleting: false });
      }
    },
  });
}
