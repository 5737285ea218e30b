// Bills that are still open lie on the shop's counter: whoever signs in there next finds them, and the account before has them no more. Each
// account has an encrypted file of its own, and no transaction spans two. So each file notes first what it holds should the other one have the
// bills; who has them is told by the record of the account that was open last, and the notes go. Whatever a power cut leaves of them is
// followed when that account opens again: no bill is lost, and none that was paid comes back.

import type { KvStore } from '../../../contracts/entities.ts';
import { MAX_KV_VALUE_CHARS } from '../../../contracts/pageStorage.ts';
import { type JsonRecord, parse, parseRecord, recordsOf } from '../../../rules/values.ts';
import { copySentStraight } from '../../shop/billing/storedSale.ts';
import { LS_PREFIX } from './pageStorage.ts';

/** One account's named texts. */
export interface AccountTexts {
  readonly kv: KvStore;
  transaction<T>(fn: () => T): T;
}

/** Null: nothing stands there. */
type Texts = ReadonlyMap<string, string | null>;

/** What is true here unless this account was the last one open. */
const UNLESS_LAST = 'worker.billsUnlessLast';

const keyOf = (base: string, businessId: number) => `${LS_PREFIX}${base}:${businessId}`;

/** What it gives is called as soon as the account of `to` is recorded as the one opened last. */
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
    settleBills(to, false); // they stay where they were
    throw error;
  }
  return () => {
    settleBills(to, true);
    settleBills(from, false);
  };
}

/** Before anything of the account is read. */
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

/** Both lists as one. What no page could store any more stays with the account that has it. */
function heldBills(from: KvStore, to: KvStore, businessId: number): Texts {
  const key = keyOf('heldOrders', businessId);
  const listIn = (kv: KvStore): readonly JsonRecord[] => recordsOf(parse(kv.get(key) ?? null));
  const brought = listIn(from);
  const known = new Set(brought.map(({ holdId }) => holdId));
  const joined = JSON.stringify([...listIn(to).filter(({ holdId }) => !known.has(holdId)), ...brought]);
  return new Map(brought.length > 0 && joined.length <= MAX_KV_VALUE_CHARS ? [[key, joined]] : []);
}

/** The bills side by side at the counter come as they stand there; not over those of somebody else. */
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
