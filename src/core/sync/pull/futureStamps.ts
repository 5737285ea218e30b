// Corrects timestamps that lie in the future when a pull begins. Rows delivered before the pull can have them when they were
// stamped in the same millisecond, or by a clock that was ahead and has been put right since. Such bills would be taken off the
// stock twice, and the office's changes to such customers ignored, until the clock has caught up. So the stamps are moved to just
// before the pull, and the times of earlier pulls with them: bills that came before the last full pull stay before it.

import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { createSyncStateStore } from '../../db/syncStateStore.ts';
import { readNumber } from './pullMap.ts';
import { PullKey } from './pullMarks.ts';

const DONE_ROWS = "outbox INDEXED BY ix_outbox_status_updated WHERE status = 'Done' AND updatedAt >= ?";
const MOVE = `UPDATE ${DONE_ROWS.replace(' WHERE', ' SET updatedAt = ? WHERE')}`;
const BALANCE_READ_AT = "'$.desktopBalanceReadAt'";
const MOVE_BALANCES =
  `UPDATE entity_customer SET json = json_set(json, ${BALANCE_READ_AT}, ?) ` +
  `WHERE json_extract(json, ${BALANCE_READ_AT}) >= ?`;

export function forgetFutureStamps(driver: StorageDriver, now: number): void {
  const syncState = createSyncStateStore(driver);
  const isAhead = (key: PullKey) => (readNumber(syncState.get(key)) ?? 0) >= now;
  const pulledAhead = isAhead(PullKey.LastDelta);
  if (!pulledAhead && !driver.get(`SELECT 1 FROM ${DONE_ROWS} LIMIT 1`, [now])) return;
  driver.transaction(() => {
    const fullAhead = isAhead(PullKey.StartedAt);
    if (fullAhead) driver.run(MOVE, [now - 1, readNumber(syncState.get(PullKey.StartedAt))]);
    driver.run(MOVE, [fullAhead ? now - 2 : now - 1, now]);
    if (fullAhead) syncState.set(PullKey.StartedAt, String(now - 1));
    if (!pulledAhead) return;
    driver.run(MOVE_BALANCES, [now - 1, now]);
    syncState.set(PullKey.LastDelta, String(now - 1));
  });
}
