// A customer gives or gets money. What he gives pays his oldest bills, unless the user ticks others. Before it is saved, the desk shows which
// bills those are and what stays as his advance, and asks about money that is left over.

import type { Log } from '../../../../contracts/log.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerPaymentType } from '../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import { type LedgerEntry, readLedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import {
  autoAllocate,
  BillsLoadState,
  buildSettlements,
  type ExcessMode,
  excessAmount,
  excessMode,
  isBillsLoading,
  type PendingBill,
  settleNextPending,
} from '../../../../rules/shop/customers/settlements.ts';
import { numberOf } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { refusalOf } from '../../../base/api/refusal.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { createEntryBook } from '../bookEntry.ts';
import { refusalWords } from '../refusalWords.ts';
import { withinPayment } from './withinPayment.ts';

export type PaymentField = 'amount' | 'paymentTypeId' | 'paymentDate' | 'comment';
export interface LedgerPaymentView {
  /** As typed. */
  readonly amount: string;
  /** Null until the user chooses one; empty for none. */
  readonly paymentTypeId: string | null;
  /** A date key, "2026-12-30", or empty. */
  readonly day: string;
  readonly comment: string;
  readonly bills: readonly PendingBill[];
  readonly billsState: BillsLoadState;
  readonly isSaving: boolean;
  /** What to ask about money that no ticked bill takes; null while there is no question. */
  readonly asks: ExcessMode | null;
  readonly problems: readonly Said[];
  readonly wrong: readonly string[];
}

export interface SavedPayment {
  readonly entry: LedgerEntry;
  /** The part that stays as the customer's advance. */
  readonly advance: number;
}

export interface LedgerPaymentDeps extends Pick<Shop, 'newUuid' | 'dates'> {
  readonly isIn: boolean;
  readonly customer: Customer;
  /** Null for a new entry. Of an old one, only the comment changes. */
  readonly edited: LedgerEntry | null;
  readonly calls: Pick<Shop['calls'], 'customers' | 'account'>;
  readonly money: Pick<Shop['money'], 'getMoneyDecimals' | 'roundHalfUp'>;
  readonly log: Log;
}

export interface PaymentSave {
  readonly type: LedgerPaymentType | null;
  /** All that the customer owes. */
  readonly owed: number;
  /** The answer to the question of the desk. */
  readonly choice?: ExcessMode;
}

export interface LedgerPaymentDesk extends Desk<LedgerPaymentView> {
  type(part: Partial<Pick<LedgerPaymentView, 'amount' | 'paymentTypeId' | 'day' | 'comment'>>): void;
  tick(orderUUId: string, checked: boolean): void;
  /** Sets how much of the payment a bill gets: never more than it owes, or than the payment has. */
  give(orderUUId: string, typed: string): void;
  /** Null when nothing was saved: the view then has the problems or a question. */
  save(how: PaymentSave): Promise<SavedPayment | null>;
  stopAsking(): void;
}

const [MONEY_IN, MONEY_OUT] = [1, 2];
const NOTHING_WRONG = Object.freeze({ problems: [], wrong: [] });

export function createLedgerPaymentDesk(deps: LedgerPaymentDeps): LedgerPaymentDesk {
  const { isIn, customer, edited, calls, money, dates, newUuid, log } = deps;
  const { createLedgerEntry, updateLedgerEntry, getPendingPayments } = calls.customers;
  const { nowUtcStamp, todayKey, toDateKey } = dates;
  const bookEntry = createEntryBook({ createLedgerEntry, newUuid, nowUtcStamp });
  const customerId = customer.serverId;
  const settles = isIn && edited === null && customerId !== null;
  const { change, view, subscribe } = createView<LedgerPaymentView>({
    amount: String(edited?.amount || ''),
    paymentTypeId: edited && String(edited.paymentTypeId ?? ''),
    day: (edited && toDateKey(edited.paymentDate)) ?? todayKey(),
    comment: edited?.comment ?? '',
    bills: [],
    billsState: settles ? BillsLoadState.LOADING : BillsLoadState.READY,
    isSaving: false,
    asks: null,
    ...NOTHING_WRONG,
  });
  /** The bills as the user ticked them last: a new amount is divided among these. Null until he ticks one. */
  let ticked: readonly PendingBill[] | null = null;

  function spread(bills: readonly PendingBill[], amount: string): readonly PendingBill[] {
    const decimals = money.getMoneyDecimals();
    return ticked ? withinPayment(ticked, amount, decimals) : autoAllocate(bills, amount, decimals);
  }

  async function loadBills(id: number): Promise<void> {
    try {
      const pending = await getPendingPayments(id);
      change({ bills: spread(pending, view().amount), billsState: BillsLoadState.READY });
    } catch (error) {
      log('payments.billsNotLoaded', { error: String(error) });
      change({ billsState: BillsLoadState.FAILED });
    }
  }

  function setBill(orderUUId: string, part: (bill: PendingBill) => Pick<PendingBill, 'amount' | 'checked'>): void {
    const { amount, bills } = view();
    const wanted = bills.map((bill) => (bill.orderUUId === orderUUId ? { ...bill, ...part(bill) } : bill));
    ticked = withinPayment(wanted, amount, money.getMoneyDecimals(), orderUUId);
    change({ bills: ticked });
  }

  function missing(): readonly (readonly [PaymentField, TextKey])[] {
    const { amount, day, comment } = view();
    return [
      ...(money.roundHalfUp(amount) > 0 ? [] : [['amount', 'customers.amountRequired'] as const]),
      ...(day === '' ? [['paymentDate', 'customers.paymentDateRequired'] as const] : []),
      ...(comment.trim() === '' ? [['comment', 'customers.commentRequired'] as const] : []),
    ];
  }

  async function update(old: LedgerEntry, type: LedgerPaymentType | null): Promise<SavedPayment> {
    const { amount, paymentTypeId, day, comment } = view();
    await updateLedgerEntry({
      serverId: old.serverId,
      uuid: old.uuid || newUuid(),
      customerUUId: customer.uuid,
      type: isIn ? MONEY_IN : MONEY_OUT,
      amount: Number(amount),
      paymentTypeId: paymentTypeId ? Number(paymentTypeId) : null,
      comment: comment.trim(),
      paymentDate: day,
      updatedDate: nowUtcStamp(),
    });
    const paymentTypeName = type?.name ?? old.paymentTypeName;
    return { entry: { ...old, comment: comment.trim(), paymentTypeName }, advance: 0 };
  }

  async function create({ type, owed, choice }: PaymentSave): Promise<SavedPayment> {
    const { amount: typed, day, comment, bills, billsState } = view();
    const decimals = money.getMoneyDecimals();
    const amount = money.roundHalfUp(typed);
    const settled = choice === 'settleNext' ? settleNextPending(bills, typed, decimals) : bills;
    const settlements = buildSettlements(settled, decimals);
    const { entry, serverId } = await bookEntry({
      customerUUId: customer.uuid,
      type: isIn ? MONEY_IN : MONEY_OUT,
      amount,
      paymentTypeId: type?.id ?? null,
      comment: comment.trim(),
      paymentDate: day,
      settlements: settlements?.map((bill) => ({ ...bill, amount: money.roundHalfUp(bill.amount) })) ?? null,
    });
    const made = { createdDate: entry.updatedDate, createdBy: calls.account.readProfileCache()?.userName ?? '' };
    return {
      entry: readLedgerEntry({ ...entry, ...made, serverId, paymentTypeName: type?.name }),
      advance: isIn ? excessAmount(billsState, amount, owed, decimals) : 0,
    };
  }

  return Object.freeze<LedgerPaymentDesk>({
    view,
    subscribe,
    open() {
      if (settles) void loadBills(customerId);
      return () => undefined;
    },
    type(part) {
      const { amount, bills } = { ...view(), ...part };
      change({ ...part, ...NOTHING_WRONG, ...(part.amount !== undefined && { bills: spread(bills, amount) }) });
    },
    tick: (orderUUId, checked) => setBill(orderUUId, ({ pendingAmount }) => ({ checked, amount: checked ? pendingAmount : 0 })),
    give: (orderUUId, typed) =>
      setBill(orderUUId, ({ pendingAmount }) => {
        const amount = Math.min(numberOf(typed), pendingAmount);
        return { amount, checked: amount > 0 };
      }),
    async save(how) {
      const { amount, bills, billsState, isSaving } = view();
      if (isSaving || isBillsLoading(billsState)) return null;
      const reasons = missing();
      change({ problems: reasons.map(([, key]) => key), wrong: reasons.map(([field]) => field) });
      if (reasons.length > 0) return null;
      const asks = settles && !how.choice ? excessMode(billsState, bills, amount, how.owed, money.getMoneyDecimals()) : null;
      change({ asks, isSaving: asks === null });
      if (asks) return null;
      try {
        const saved = await (edited ? update(edited, how.type) : create(how));
        if (!edited) change({ amount: '' });
        return saved;
      } catch (error) {
        log('payments.notSaved', { error: String(error), code: error instanceof ApiError ? error.code : null });
        change({ problems: [refusalWords(error, 'customers.failedSave')], wrong: refusalOf(error).fields });
        return null;
      } finally {
        change({ isSaving: false });
      }
    },
    stopAsking: () => change({ asks: null }),
  });
}
