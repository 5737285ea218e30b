// Whatever is delivered when a pull begins is older than the pull. Its stamp may say otherwise: it was given in the same millisecond,
// or by a clock that was ahead and has been put right since. Such bills would be taken off the stock twice, and the office's changes
// to such customers ignored, until the clock has caught up. So they move to just before the pull; which of them came before the last
// full pull stays as it was.

import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { createSyncStateStore, PULL_STARTED_KEY } from '../syncStateStore.ts';

const DONE_ROWS = "outbox INDEXED BY ix_outbox_status_updated WHERE status = 'Done' AND updatedAt >= ?";
const MOVE = `UPDATE ${DONE_ROWS.replace(' WHERE', ' SET updatedAt = ? WHERE')}`;

export function forgetFutureStamps(driver: StorageDriver, now: number): void {
  if (!driver.get(`SELECT 1 FROM ${DONE_ROWS} LIMIT 1`, [now])) return;
  driver.transaction(() => {
    const syncState = createSyncStateStore(driver);
    const lastFull = Number(syncState.get(PULL_STARTED_KEY));
    const wasAhead = lastFull >= now;
    if (wasAhead) {
      driver.run(MOVE, [now - 1, lastFull]);
      syncState.set(PULL_STARTED_KEY, String(now - 1));
    }
    driver.run(MOVE, [wasAhead ? now - 2 : now - 1, now]);
  });
}
