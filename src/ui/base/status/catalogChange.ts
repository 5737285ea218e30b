// The first pull of data finishes after the first screens are shown, so a list that was read before it is empty. Screens that keep a list
// open learn here when to read it again.

import type { SyncStatusStore } from './syncStatusStore.ts';

/** Also reports changes made here. Returns a function that removes the listener. */
export function onCatalogChange(
  { getSnapshot, subscribe }: Pick<SyncStatusStore, 'getSnapshot' | 'subscribe'>,
  changed: () => void,
): () => void {
  let seen = getSnapshot().catalogChangedAt ?? null;
  return subscribe(({ catalogChangedAt = null }) => {
    if (catalogChangedAt === seen) return;
    seen = catalogChangedAt;
    changed();
  });
}
