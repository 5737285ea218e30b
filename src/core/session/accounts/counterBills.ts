// Open bills belong to the shop's counter: when another account signs in there, they move to that account. Each account has its
// own encrypted file and no transaction spans two, so both files first store a note with the values that apply if the other
// account ends up with the bills. The record of the account opened last decides which note is carried out. After a power cut this
// is done when the account next opens: no bill is lost, and no paid bill comes back.

import type { KvStore } from '../../../contracts/entities.ts';
import { MAX_KV_VALUE_CHARS } from '../../../contracts/pageStorage.ts';
import { type JsonRecord, parse, parseRecord, recordsOf } from '../../../rules/values.ts';
import { copySentStraight } from '../../shop/billing/storedSale.ts';
import { LS_PREFIX } from './pageStorage.ts';

/** An account's key-value store and its transactions. */
export interface AccountTexts {
  readonly kv: KvStore;
  transaction<T>(fn: () => T): T;
}

/** Null for a key that has no value. */
type Texts = ReadonlyMap<string, string | null>;

/** Key of the note: the values that apply here when another account was opened last. */
const UNLESS_LAST = 'worker.billsUnlessLast';

const keyOf = (base: string, businessId: number) => `${LS_PREFIX}${base}:${businessId}`;

/** Moves the open bills. Call the returned function as soon as the account of `to` is recorded as the one opened last. */
export function handOverBills(from: AccountTexts, to: AccountTexts, businessIds: readonly number[]): () => void {
  const moved = businessIds.flatMap((id) => [...heldBills(from.kv, to.kv, id), ...counterBills(from.kv, to.kv, id)]);
  if (moved.length === 0) return () => undefined;
  try {
    to.transaction(() => {
      note(to.kv, new Map(moved.map(([key]) => [key, to.kv.get(key) ?? null])));
      write(to.kv, new Map(moved));
      copySentStraight(from.kv, to.kv);
    });
    note(from.kv, new Map(moved.map(([key]) => [key, null])));
  } catch (error) {
    settleBills(to, false); // the bills stay with the previous account
    throw error;
  }
  return () => {
    settleBills(to, true);
    settleBills(from, false);
  };
}

/** Carries out or drops the note of an unfinished move; must run before anything else of the account is read. */
export function settleBills({ kv, transaction }: AccountTexts, isLast: boolean): void {
  const noted = kv.get(UNLESS_LAST);
  if (noted === undefined) return;
  transaction(() => {
    if (!isLast) write(kv, new Map(Object.entries(parseRecord(noted) as Record<string, string | null>)));
    kv.del(UNLESS_LAST);
  });
}

function note(kv: KvStore, values: Texts): void {
  kv.set(UNLESS_LAST, JSON.stringify(Object.fromEntries(values)));
}

function write(kv: KvStore, values: Texts): void {
  for (const [key, value] of values) {
    if (value === null) kv.del(key);
    else kv.set(key, value);
  }
}

/** Joins the held bills of both accounts. When the joined list is too long for a page to store, nothing moves. */
function heldBills(from: KvStore, to: KvStore, businessId: number): Texts {
  const key = keyOf('heldOrders', businessId);
  const listIn = (kv: KvStore): readonly JsonRecord[] => recordsOf(parse(kv.get(key) ?? null));
  const brought = listIn(from);
  const known = new Set(brought.map(({ holdId }) => holdId));
  const joined = JSON.stringify([...listIn(to).filter(({ holdId }) => !known.has(holdId)), ...brought]);
  return new Map(brought.length > 0 && joined.length <= MAX_KV_VALUE_CHARS ? [[key, joined]] : []);
}

/** The counter's tabs move as they are, but only when the other account has no bill with items in its own tabs. */
function counterBills(from: KvStore, to: KvStore, businessId: number): Texts {
  const [bills, tabs, active] = [
    keyOf('counterPosBillData', businessId),
    keyOf('counterPosBillTabs', businessId),
    keyOf('counterPosActiveTab', businessId),
  ] as const;
  const hasLines = (kv: KvStore) =>
    Object.values(parseRecord(kv.get(bills) ?? null)).some((bill) => recordsOf(parseRecord(bill).items).length > 0);
  if (!hasLines(from) || hasLines(to)) return new Map();
  return new Map([bills, tabs, active].map((key) => [key, from.get(key) ?? null]));
}
