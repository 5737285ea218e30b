// The first pull comes after the first screens: a list that was read before it is empty and says so. Whoever keeps one open reads it again here.

import type { SyncStatusStore } from './syncStatusStore.ts';

/** Also told of changes made here. Returns what ends it. */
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
