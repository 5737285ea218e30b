// One customer to look at: his details, his account and his bills. Each of them is loaded when its tab is first opened.

import type { Log } from '../../../../contracts/log.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { refusalWords } from '../refusalWords.ts';

export type DetailTab = 'details' | 'ledger' | 'bills';

/** `rows` is null until they have loaded. After a failure it is empty, and only `hasFailed` tells that from a list without entries. */
export interface Listed<Row> {
  readonly rows: readonly Row[] | null;
  readonly hasFailed: boolean;
}

export interface DetailView {
  readonly tab: DetailTab;
  readonly customer: Customer | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  readonly ledger: Listed<LedgerEntry>;
  readonly bills: Listed<BillHead>;
}

export interface DetailDeps {
  /** The customer, if the screen before has loaded him already. */
  readonly customer: Customer | null;
  readonly customerId: number | null;
  readonly calls: Pick<Shop['calls'], 'customers' | 'orders'>;
  readonly dates: Pick<Shop['dates'], 'todayKey'>;
  readonly log: Log;
}

export interface DetailDesk extends Desk<DetailView> {
  /** Null when no customer was chosen. */
  readonly id: number | null;
  load(): Promise<void>;
  openTab(tab: DetailTab): Promise<void>;
  forgetProblem(): void;
}

const FIRST_DAY = '2020-01-01'; // earlier than any bill of this program
const BILLS_SHOWN = 50;
const NOT_YET = Object.freeze({ rows: null, hasFailed: false });

export function createDetailDesk({ customer, customerId, calls, dates, log }: DetailDeps): DetailDesk {
  const id = customerId ?? customer?.serverId ?? null;
  const { change, view, subscribe } = createView<DetailView>({
    tab: 'details',
    customer,
    isLoading: customer === null,
    problem: null,
    ledger: NOT_YET,
    bills: NOT_YET,
  });

  async function load(): Promise<void> {
    if (id === null) return change({ isLoading: false, problem: { key: 'customers.noCustomerSelected' } });
    change({ isLoading: true, problem: null });
    try {
      const read = await calls.customers.getCustomer(id);
      change(read ? { customer: read } : { problem: { key: 'customers.failedLoadCustomer' } });
    } catch (error) {
      log('customer.notLoaded', { error: String(error) });
      change({ problem: refusalWords(error, 'customers.failedLoadCustomer') });
    } finally {
      change({ isLoading: false });
    }
  }

  async function read<Row>(ask: () => Promise<readonly Row[]>): Promise<Listed<Row>> {
    try {
      return { rows: await ask(), hasFailed: false };
    } catch (error) {
      log('customer.listNotLoaded', { error: String(error) });
      return { rows: [], hasFailed: true };
    }
  }

  return Object.freeze<DetailDesk>({
    id,
    view,
    subscribe,
    open() {
      if (view().customer === null || id === null) void load();
      return () => undefined;
    },
    load,
    async openTab(tab) {
      change({ tab });
      if (tab === 'details' || id === null || view()[tab].rows?.length) return;
      change({ [tab]: NOT_YET });
      if (tab === 'ledger') return change({ ledger: await read(() => calls.customers.getCustomerLedger(id)) });
      const filter = { page: 1, pageSize: BILLS_SHOWN, customerId: id, fromDate: FIRST_DAY, toDate: dates.todayKey() };
      change({ bills: await read(() => calls.orders.listCustomerOrders(filter)) });
    },
    forgetProblem: () => change({ problem: null }),
  });
}
