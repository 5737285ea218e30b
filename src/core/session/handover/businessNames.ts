// The names of an account's user and businesses, stored so that the "Items not uploaded" dialog can say whose items wait while
// somebody else signs in. Names are only labels: when one can't be read or stored, it is left out.

import type { KvStore } from '../../../contracts/entities.ts';
import { isRecord, type JsonRecord, parse, parseRecord, recordsOf, text } from '../../../rules/values.ts';
import { noteLoss, quietly } from '../../quietly.ts';

export const BUSINESS_NAMES_KEY = 'worker.businessNames';
const USER_NAME_KEY = 'worker.userName';
/** The page's own list of the businesses. */
const PAGE_BUSINESSES_KEY = 'ls:businesses';
const NAME_LENGTH = 120;
const REMEMBERED_AT_ONCE = 200;

export function businessNameOf(kv: KvStore | null | undefined, businessId: number | null | undefined): string | null {
  if (!kv || businessId == null) return null;
  try {
    const remembered = text(parseRecord(kv.get(BUSINESS_NAMES_KEY) ?? null)[String(businessId)]);
    if (remembered !== null) return remembered;
    const list = recordsOf(parse(kv.get(PAGE_BUSINESSES_KEY) ?? null));
    const business = list.find((known) => Number(known.businessId) === businessId);
    return business ? nameOf(business) : null;
  } catch (error) {
    noteLoss(error);
    return null;
  }
}

export function rememberBusinessNames(kv: KvStore | null | undefined, businesses: readonly unknown[]): void {
  if (!kv || businesses.length === 0) return;
  try {
    const names = parseRecord(kv.get(BUSINESS_NAMES_KEY) ?? null);
    for (const business of businesses.slice(0, REMEMBERED_AT_ONCE).filter(isRecord)) {
      const id = Number(business.businessId);
      const name = nameOf(business);
      if (Number.isSafeInteger(id) && id > 0 && name !== null) names[String(id)] = name.slice(0, NAME_LENGTH);
    }
    kv.set(BUSINESS_NAMES_KEY, JSON.stringify(names));
  } catch (error) {
    noteLoss(error); // the sign-in goes on without them
  }
}

/** The name of the account's only user; null when it isn't known. */
export const userNameOf = (kv: KvStore): string | null => text(quietly(() => kv.get(USER_NAME_KEY)));

/** `profile`: the server's reply. */
export function rememberUserName(kv: KvStore, profile: unknown): void {
  const name = text(parseRecord(parseRecord(profile).user).userName);
  if (name !== null) quietly(() => kv.set(USER_NAME_KEY, name.slice(0, NAME_LENGTH)));
}

function nameOf(business: JsonRecord): string | null {
  return text(business.businessName) ?? text(business.name);
}
