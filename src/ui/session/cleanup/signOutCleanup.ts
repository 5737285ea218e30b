// Decides what a sign-out deletes from this computer. Settings of the counter stay, since they don't depend on the cashier. Open bills
// exist nowhere else, so they stay until somebody finishes them. Everything else belongs to the account and is deleted.

import { isDeviceKey } from '../../../rules/session/deviceKeys.ts';
import {
  BILL_KEY_BASES,
  normalizeBusinessId,
  otherBusinessIds,
  SHOP_DATA_OWNERS,
  shopDataOwnersIn,
} from '../../base/bills/businessKeys.ts';
import { hasStoredContent, PRESERVED_BILL_KEY } from '../../base/bills/openBills.ts';
import type { PageStore } from '../../base/pageStore.ts';
import { clearAllPins, PIN_STORE } from '../pin/pinStore.ts';

/** Tables and what is ordered there are stored on this computer alone, like the open bills. */
const isOpenWork = (key: string) => PRESERVED_BILL_KEY.test(key) || key.startsWith('posTables:');

/** The bills of all businesses but the current one stay as they are; `otherIds` has to be read before the account is deleted. */
export function clearLocalDataKeepingOpenBills(
  store: PageStore,
  session: PageStore,
  otherIds: readonly string[] = otherBusinessIds(store),
): void {
  const others = otherIds.map(normalizeBusinessId).filter((id) => id !== '');
  const untouched = new Set(others.flatMap((id) => BILL_KEY_BASES.map((base) => `${base}:${id}`)));
  const owners = Object.entries(shopDataOwnersIn(store)).filter(([id]) => others.includes(id));

  for (const key of store.keys()) {
    const stays = key === PIN_STORE || isDeviceKey(key) || untouched.has(key);
    if (!stays && !(isOpenWork(key) && hasStoredContent(store.get(key)))) store.remove(key);
  }
  if (owners.length > 0) store.set(SHOP_DATA_OWNERS, JSON.stringify(Object.fromEntries(owners)));
  clearAllPins(store);
  for (const key of session.keys()) session.remove(key);
}
