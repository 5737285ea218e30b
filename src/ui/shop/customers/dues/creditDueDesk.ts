// All credit bills that are not paid yet. The list of bills only says that something is open; the amount is in the account of each customer.
// So even a thousand bills need only one request for each customer, and when that fails, his bills stay in the list without an amount.

import type { Log } from '../../../../contracts/log.ts';
import { cleanSum } from '../../../../rules/rounding.ts';
import { PaymentStatus, STATUS_SALE } from '../../../../rules/shop/billing/billBody.ts';
import { pendingAmountOf } from '../../../../rules/shop/customers/settlements.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { type DueFilters, NO_FILTERS, type OpenAmounts, openAmountOf } from './creditDueRows.ts';

export interface CreditDueView {
  /** Null until they have loaded. */
  readonly bills: readonly BillHead[] | null;
  readonly open: OpenAmounts;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  readonly filters: DueFilters;
  /** The page that was asked for, from 1. */
  readonly page: number;
}

export interface CreditDueDeps {
  readonly calls: Pick<Shop['calls'], 'orders' | 'customers'>;
  readonly money: Pick<Shop['money'], 'getMoneyDecimals'>;
  readonly log: Log;
  /** Without this right, no open amounts are read. */
  readonly seesAccounts: boolean;
}

export interface CreditDueDesk extends Desk<CreditDueView> {
  load(): void;
  /**
   * Called when `settled` was paid on the bill. The list shows it at once: loading a new one may fail, and nobody must be asked for the same
   * money again.
   */
  collected(bill: BillHead, settled: number): void;
  filter(part: Partial<DueFilters>): void;
  turnTo(page: number): void;
  forgetProblem(): void;
}

const PAGE_SIZE = 100;
const MOST_PAGES = 20;
const UNPAID = [PaymentStatus.Pending, PaymentStatus.PartiallyPaid];

const newestFirst = (a: BillHead, b: BillHead) => {
  const [dayOfA, dayOfB] = [a.orderedDate ?? '', b.orderedDate ?? ''];
  return dayOfA === dayOfB ? 0 : dayOfA < dayOfB ? 1 : -1;
};

export function createCreditDueDesk({ calls, money, log, seesAccounts }: CreditDueDeps): CreditDueDesk {
  const { change, view, subscribe } = createView<CreditDueView>({
    bills: null,
    open: new Map(),
    isLoading: true,
    problem: null,
    filters: NO_FILTERS,
    page: 1,
  });
  let asked = 0;

  async function listUnpaidBills(paymentStatus: PaymentStatus): Promise<readonly BillHead[]> {
    const bills: BillHead[] = [];
    for (let page = 1; page <= MOST_PAGES; page += 1) {
      const { bills: rows, info } = await calls.orders.listSalesOrdersPL({
        page,
        pageSize: PAGE_SIZE,
        status: STATUS_SALE,
        paymentStatus,
      });
      bills.push(...rows);
      if (rows.length === 0 || page >= (info?.totalPages ?? 1)) break;
    }
    return bills;
  }

  async function openOf(customerId: number, bills: readonly BillHead[]): Promise<readonly (readonly [number | null, number])[]> {
    try {
      const owed = await calls.customers.getPendingPayments(customerId);
      return bills.map((bill) => [bill.salesOrderId, pendingAmountOf(owed, bill)]);
    } catch (error) {
      log('creditDue.openNotKnown', { error: String(error) });
      return [];
    }
  }

  async function load(): Promise<void> {
    asked += 1;
    const mine = asked;
    change({ isLoading: true, problem: null });
    try {
      const bills = (await Promise.all(UNPAID.map(listUnpaidBills))).flat().sort(newestFirst);
      const byCustomer = Map.groupBy(seesAccounts ? bills : [], ({ customerId }) => customerId);
      const open = await Promise.all([...byCustomer].map(([id, own]) => (id === null ? [] : openOf(id, own))));
      if (mine === asked) change({ isLoading: false, bills, open: new Map(open.flat()) });
    } catch (error) {
      log('creditDue.notLoaded', { error: String(error) });
      if (mine === asked) change({ isLoading: false, problem: saidBy(error, 'orders.failedLoadOrders') });
    }
  }

  return Object.freeze<CreditDueDesk>({
    view,
    subscribe,
    open() {
      void load();
      return () => {
        asked += 1;
      };
    },
    load: () => void load(),
    collected(bill, settled) {
      const { open } = view();
      const left = cleanSum((openAmountOf(open, bill) ?? 0) - settled, money.getMoneyDecimals());
      change({ open: new Map(open).set(bill.salesOrderId, left) });
      void load();
    },
    filter: (part) => change({ filters: { ...view().filters, ...part }, page: 1 }),
    turnTo: (page) => change({ page }),
    forgetProblem: () => change({ problem: null }),
  });
}
