// A customer pays what he owes on one bill. Anything above it becomes his advance; the till asks first, as it may be a typing error.

import type { Log } from '../../../../contracts/log.ts';
import { amountOwed } from '../../../../rules/shop/customers/collectionsDue.ts';
import {
  defaultLedgerPaymentTypeId,
  type LedgerPaymentType,
  orderPaymentTypes,
} from '../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import { excessOverOutstanding } from '../../../../rules/shop/customers/settlements.ts';
import { type SplitPayment, splitPayment } from '../../../../rules/shop/customers/splitPayment.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { createEntryBook } from '../bookEntry.ts';
import { refusalWords } from '../refusalWords.ts';

export type OwedBill = Pick<BillHead, 'customerId' | 'customerName' | 'receiptNumber' | 'salesOrderId' | 'uuid'>;

export interface CollectView {
  /** As typed. */
  readonly amount: string;
  readonly paymentTypeId: string;
  /** A date key, "2024-03-05"; empty for none. */
  readonly date: string;
  readonly note: string;
  readonly paymentTypes: readonly LedgerPaymentType[];
  /** Empty when unknown. */
  readonly customerName: string;
  /** What the customer owes on all his bills, less what he has paid ahead. Null until it is known. */
  readonly owed: number | null;
  readonly isLoading: boolean;
  readonly isSaving: boolean;
  /** True while the user is asked whether the rest shall stay as an advance. */
  readonly isAsking: boolean;
  readonly problem: Said | null;
}

export interface Collected {
  readonly settled: number;
  readonly advance: number;
}

export interface CollectDeps {
  readonly bill: OwedBill;
  readonly outstanding: number;
  /** The note when the user has written none. */
  readonly usualNote: string;
  readonly calls: Pick<Shop['calls'], 'customers'>;
  readonly money: Pick<Shop['money'], 'getMoneyDecimals' | 'toFixedMoney'>;
  readonly dates: Pick<Shop['dates'], 'todayKey' | 'nowUtcStamp'>;
  readonly newUuid: () => string;
  readonly log: Log;
  readonly onSaved: (collected: Collected) => void;
}

export interface CollectDesk extends Desk<CollectView> {
  type(part: Partial<Pick<CollectView, 'amount' | 'paymentTypeId' | 'date' | 'note'>>): void;
  split(): SplitPayment;
  /** The part of the amount that stays as an advance: what exceeds this bill, or all that the customer owes if that is less. */
  advance(): number;
  /** `confirmed`: the user has agreed to the advance. */
  save(confirmed?: boolean): Promise<void>;
  /** Closes the question, so that the amount can be changed. */
  stopAsking(): void;
}

const MONEY_IN = 1;

export function createCollectDesk(deps: CollectDeps): CollectDesk {
  const { bill, outstanding, usualNote, calls, money, dates, newUuid, log, onSaved } = deps;
  const { createLedgerEntry, getCustomer, loadLedgerPaymentTypes } = calls.customers;
  const { change, view, subscribe } = createView<CollectView>({
    amount: outstanding > 0 ? money.toFixedMoney(outstanding) : '',
    paymentTypeId: '',
    date: dates.todayKey(),
    note: '',
    paymentTypes: [],
    customerName: bill.customerName ?? '',
    owed: null,
    isLoading: true,
    isSaving: false,
    isAsking: false,
    problem: null,
  });
  const bookEntry = createEntryBook({ createLedgerEntry, newUuid, nowUtcStamp: dates.nowUtcStamp });
  let customerUUId: string | null = null;

  async function load(): Promise<void> {
    try {
      const [customer, types] = await Promise.all([getCustomer(bill.customerId ?? 0), loadLedgerPaymentTypes()]);
      const paymentTypes = orderPaymentTypes(types, { moneyIn: true });
      customerUUId = customer?.uuid || null;
      const customerName = customer?.displayName || view().customerName;
      const owed = customer && amountOwed(customer);
      change({ paymentTypes, paymentTypeId: defaultLedgerPaymentTypeId(paymentTypes), customerName, owed });
    } catch (error) {
      log('collect.notLoaded', { error: String(error) });
      change({ problem: refusalWords(error, 'orders.failedLoadPaymentInfo') });
    } finally {
      change({ isLoading: false });
    }
  }

  const split = () => splitPayment(view().amount, outstanding, money.getMoneyDecimals());

  function advance(): number {
    const { amount, owed } = view();
    const { extra } = split();
    return owed === null ? extra : Math.max(extra, excessOverOutstanding(amount, owed, money.getMoneyDecimals()));
  }

  function problemOf(): TextKey | null {
    const { paymentTypeId, date } = view();
    if (!(split().amount > 0)) return 'orders.enterValidAmount';
    if (paymentTypeId === '') return 'orders.selectPaymentMethod';
    if (date === '') return 'customers.paymentDateRequired';
    return customerUUId === null ? 'orders.failedLoadPaymentInfo' : null;
  }

  return Object.freeze<CollectDesk>({
    view,
    subscribe,
    open() {
      void load();
      return () => undefined;
    },
    type: (part) => change({ ...part, problem: null }),
    split,
    advance,
    async save(confirmed = false) {
      const { isSaving, isLoading, isAsking, paymentTypeId, date, note } = view();
      if (isSaving || isLoading || (isAsking && !confirmed)) return;
      const problem = problemOf();
      if (problem) return change({ problem });
      const { amount, settle } = split();
      const kept = advance();
      if (kept > 0 && !confirmed) return change({ problem: null, isAsking: true });
      change({ problem: null, isAsking: false, isSaving: true });
      try {
        const booked = await bookEntry({
          customerUUId,
          type: MONEY_IN,
          amount,
          paymentTypeId: Number(paymentTypeId),
          comment: note.trim() || usualNote,
          paymentDate: date,
          settlements: settle > 0 ? [{ orderUUId: bill.uuid, amount: settle }] : null,
        });
        onSaved({ settled: settle, advance: booked.advance ?? kept });
      } catch (error) {
        log('collect.notSaved', { error: String(error), code: error instanceof ApiError ? error.code : null });
        change({ problem: refusalWords(error, 'orders.failedRecordPayment') });
      } finally {
        change({ isSaving: false });
      }
    },
    stopAsking: () => change({ isAsking: false }),
  });
}
