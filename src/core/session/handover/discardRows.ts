// Throws away items that will never upload. It happens in one transaction and only when every row is as it was when its copy was
// saved: a bill sold meanwhile, or one on its way to the server, stops the whole discard.

import { Entity, entityTable } from '../../../contracts/entities.ts';
import type { UnsentCounts } from '../../../contracts/handover.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import type { SessionCore } from '../sessionCore.ts';
import { unsentCounts } from './unsentItems.ts';

/** The rows of which a copy was saved. */
export interface CopiedRows {
  /** From a row's id to its `updatedAt` at the copy. */
  readonly stamps: ReadonlyMap<number, number>;
  readonly businessId: number;
}

/** Records that would go on without the server ever knowing them: a customer that no later bill may name, a shift that stays
 * open, money in the drawer's sum. Bills and refunds stay as they are. */
const HIDDEN_ENTITY: Partial<Record<EntityType, Entity>> = {
  [EntityType.Customer]: Entity.Customer,
  [EntityType.Shift]: Entity.Shift,
  [EntityType.Ledger]: Entity.LedgerEntry,
};

/** What was deleted; null when something had changed, and then nothing was. */
export function discardRows(core: Pick<SessionCore, 'driver' | 'repos'>, copied: CopiedRows): UnsentCounts | null {
  const { driver, repos } = core;
  return driver.transaction(() => {
    const rows = repos.outbox.listOpen();
    const asCopied = rows.length === copied.stamps.size && rows.every((row) => isAsCopied(row, copied));
    if (!asCopied) return null;
    repos.outbox.deleteUnsentRows(rows.map(({ id }) => id));
    for (const row of rows) if (row.op === Op.Create) forgetRecord(driver, row);
    return unsentCounts(rows);
  });
}

function isAsCopied(row: OutboxRow, { stamps, businessId }: CopiedRows): boolean {
  return stamps.get(row.id) === row.updatedAt && row.businessId === businessId && row.status !== OutboxStatus.InFlight;
}

function forgetRecord(driver: StorageDriver, { entityType, entityUuid }: OutboxRow): void {
  if (entityType === EntityType.Cash) {
    driver.run(`DELETE FROM ${entityTable(Entity.CashTxn)} WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
  }
  const hidden = HIDDEN_ENTITY[entityType];
  if (hidden) driver.run(`UPDATE ${entityTable(hidden)} SET deleted = 1 WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
}
