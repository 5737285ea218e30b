// What a sign-out takes from this computer. The counter keeps its settings, whoever sells at it; bills that are still open exist nowhere
// else, so they stay for whoever finishes them; all the rest belongs to the account and goes.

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

/** Tables and what is on them are known to this computer alone, as the bills are. */
const isOpenWork = (key: string) => PRESERVED_BILL_KEY.test(key) || key.startsWith('posTables:');

/** Of businesses but the one at hand everything of their bills stays; `otherIds` are read before the account is forgotten. */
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
