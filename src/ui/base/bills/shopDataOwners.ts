// Test servers are reset, and a business id then means another shop, whose till would show the old shop's bills, tables and favourites. So
// the data of each business is stored with the shop's name and the account that made it.

import type { Business } from '../../../rules/session/businesses.ts';
import { isRecord, recordOf } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import { BUSINESS_DATA_KEYS, SHOP_DATA_OWNERS, shopDataOwnersIn } from './businessKeys.ts';

/**
 * A person may change his only address, or have none, so the user id alone identifies him. The addresses are stored for an older version
 * that may be installed again after an update.
 */
export interface Account {
  readonly userId: number | null;
  readonly email: string;
  readonly mobile: string;
}

/** Called after a sign-in with all businesses, and after a switch with the chosen one. Returns the ids whose data was deleted. */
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
