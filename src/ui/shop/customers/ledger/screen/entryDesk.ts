// Adds an entry to a customer's account by hand, or changes the comment of an old one. The desk belongs to one account for as long as the
// form is open: however late an answer comes, the money is booked for the customer for whom it was typed.

import type { Log } from '../../../../../contracts/log.ts';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import {
  defaultLedgerPaymentTypeId,
  type LedgerPaymentType,
  orderPaymentTypes,
} from '../../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import type { LedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';
import { ApiError } from '../../../../base/api/apiError.ts';
import { refusalOf } from '../../../../base/api/refusal.ts';
import { createView, type Shown } from '../../../../base/desk.ts';
import type { Said } from '../../../../base/said.ts';
import type { Shop } from '../../../../base/shop.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';
import { createEntryBook } from '../../bookEntry.ts';
import { refusalWords } from '../../refusalWords.ts';

export type EntryWay = 'in' | 'out';
export interface EntryView {
  readonly way: EntryWay;
  /** As typed. */
  readonly amount: string;
  /** Null until the user chooses one. */
  readonly paymentTypeId: string | null;
  /** "2026-12-30"; empty for none. */
  readonly day: string;
  readonly comment: string;
  readonly problems: readonly Said[];
  /** The fields that the problems are about. */
  readonly wrong: readonly string[];
  readonly isSaving: boolean;
}

export interface EntryDeps extends Pick<Shop, 'newUuid'> {
  readonly customer: Customer;
  /** The direction of a new entry, or the entry whose comment is to be changed. */
  readonly entry: EntryWay | LedgerEntry;
  /** A function, because they may load after the form has opened. */
  readonly paymentTypes: () => readonly LedgerPaymentType[];
  readonly calls: Pick<Shop['calls'], 'customers'>;
  readonly money: Pick<Shop['money'], 'roundHalfUp'>;
  readonly dates: Pick<Shop['dates'], 'todayKey' | 'toDateKey' | 'nowUtcStamp'>;
  readonly log: Log;
  readonly onSaved: () => void;
}

export interface EntryDesk extends Shown<EntryView> {
  /** The payment types for the chosen direction. */
  paymentTypes(): readonly LedgerPaymentType[];
  /** The chosen one, else the usual one; empty when there is none. */
  paymentTypeId(): string;
  type(part: Partial<Pick<EntryView, 'way' | 'amount' | 'paymentTypeId' | 'day' | 'comment'>>): void;
  save(): Promise<void>;
}

const TYPES = { in: 1, out: 2 } as const;
const NOTHING_WRONG = Object.freeze({ problems: [], wrong: [] });

export function createEntryDesk(deps: EntryDeps): EntryDesk {
  const { customer, entry, paymentTypes, calls, money, dates, newUuid, log, onSaved } = deps;
  const { createLedgerEntry, updateLedgerEntry } = calls.customers;
  const { todayKey, toDateKey, nowUtcStamp } = dates;
  const bookEntry = createEntryBook({ createLedgerEntry, newUuid, nowUtcStamp });
  const edited = typeof entry === 'string' ? null : entry;
  const keepId = edited?.paymentTypeId ?? null;

  const { change, view, subscribe } = createView<EntryView>({
    way: entry === 'in' || edited?.kind === 'in' ? 'in' : 'out',
    amount: String(edited?.amount ?? ''),
    paymentTypeId: edited && String(keepId ?? ''),
    day: (edited && toDateKey(edited.paymentDate)) ?? todayKey(),
    comment: edited?.comment ?? '',
    isSaving: false,
    ...NOTHING_WRONG,
  });

  const typesNow = () => orderPaymentTypes(paymentTypes(), { moneyIn: view().way === 'in', keepId });

  function chosenType(): string {
    const { paymentTypeId } = view();
    if (edited) return paymentTypeId ?? '';
    const types = typesNow();
    const isOffered = types.some(({ id }) => String(id) === paymentTypeId);
    return isOffered ? (paymentTypeId ?? '') : defaultLedgerPaymentTypeId(types);
  }

  function problems(): readonly (readonly [field: string, problem: TextKey])[] {
    const { amount, day } = view();
    if (edited) return []; // of an old entry, only the comment is changed
    return [
      ...(money.roundHalfUp(amount) > 0 ? [] : [['amount', 'customers.amountGreaterZero'] as const]),
      ...(chosenType() === '' ? [['paymentTypeId', 'customers.paymentTypeRequired'] as const] : []),
      ...(day === '' ? [['paymentDate', 'customers.paymentDateRequired'] as const] : []),
    ];
  }

  async function send(): Promise<void> {
    const { way, amount, day, comment } = view();
    const paymentTypeId = chosenType();
    const customerId = customer.serverId;
    const written = { type: TYPES[way], comment: comment.trim(), paymentDate: day };
    if (!edited) {
      const facts = { amount: money.roundHalfUp(amount), paymentTypeId: Number(paymentTypeId) };
      await bookEntry({ customerUUId: customer.uuid, customerId, ...written, ...facts });
      return;
    }
    await updateLedgerEntry({
      serverId: edited.serverId,
      customerId,
      ...written,
      amount: Number(amount),
      paymentTypeId: paymentTypeId === '' ? null : Number(paymentTypeId),
      updatedDate: nowUtcStamp(),
    });
  }

  return Object.freeze<EntryDesk>({
    view,
    subscribe,
    paymentTypes: typesNow,
    paymentTypeId: chosenType,
    type: (part) => change({ ...part, ...NOTHING_WRONG }),
    async save() {
      if (view().isSaving) return;
      const found = problems();
      change({ problems: found.map(([, problem]) => problem), wrong: found.map(([field]) => field) });
      if (found.length > 0) return;
      change({ isSaving: true });
      try {
        await send();
        onSaved();
      } catch (error) {
        log('ledger.entryNotSaved', { error: String(error), code: error instanceof ApiError ? error.code : null });
        const otherwise = edited ? 'customers.failedUpdateEntry' : 'customers.failedCreateEntry';
        change({ problems: [refusalWords(error, otherwise)], wrong: refusalOf(error).fields });
      } finally {
        change({ isSaving: false });
      }
    },
  });
}
