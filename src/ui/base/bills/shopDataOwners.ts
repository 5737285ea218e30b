// Test servers are set up anew, and a business id then means another shop. Its old bills, tables and favourites on this computer would turn
// up in a stranger's till, so each business's data is remembered with the shop's name and the account that made it.

import type { Business } from '../../../rules/session/businesses.ts';
import { isRecord, recordOf } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import { BUSINESS_DATA_KEYS, SHOP_DATA_OWNERS, shopDataOwnersIn } from './businessKeys.ts';

/** A person may change his only address, or have none: the id alone tells that he is the same. An older version, put back
 * after an update, asks for the rest. */
export interface Account {
  readonly userId: number | null;
  readonly email: string;
  readonly mobile: string;
}

/** After a sign-in with all businesses, after a switch with the chosen one. Gives the ids whose data was wiped. */
export function updateShopDataOwners(
  store: PageStore,
  businesses: readonly Pick<Business, 'businessId' | 'businessName'>[],
  profile: Account | null,
): readonly number[] {
  if (!profile?.userId) return [];
  const { userId, email, mobile } = profile;
  const owners = shopDataOwnersIn(store);
  const removed: number[] = [];
  for (const { businessId: id, businessName } of businesses) {
    const name = businessName.trim();
    const owner = owners[id];
    const isAnother = isRecord(owner) && owner.name !== name && recordOf(owner.account).userId !== userId;
    if (isAnother) removed.push(id);
    owners[id] = { name, account: { userId, email, mobile } };
  }
  for (const id of removed) for (const base of BUSINESS_DATA_KEYS) store.remove(`${base}:${id}`);
  store.set(SHOP_DATA_OWNERS, JSON.stringify(owners));
  return removed;
}
