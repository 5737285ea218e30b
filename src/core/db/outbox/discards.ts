// Discards rows that will never be uploaded. This takes two steps, because a copy is saved to a file in between: the first
// returns a token and deletes nothing; the second deletes only when no row has changed since the copy. A bill sold meanwhile, or
// one that is being sent, stops the whole discard.

import type { Clock } from '../../../contracts/clock.ts';
import { Entity, type EntityRow, entityTable } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus, type OutboxStore } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export interface Discarder {
  /** The business that all the rows belong to. */
  readonly businessId: number;
  readonly userId?: number;
}

/** The rows of which a copy was saved. */
export interface CopiedRows extends Discarder {
  /** Maps a row's id to its `updatedAt` when the copy was made. */
  readonly stamps: ReadonlyMap<number, number>;
}

/** Held only in memory: after a restart the copy has to be made again. */
export interface PreparedDiscards {
  /** Returns the token, which only the main process may get. */
  prepare(discarder: Discarder, rows: readonly OutboxRow[]): string;
  /** A token works once, even when the discard then fails; null for a token that is unknown, used or too old. */
  take(token: unknown): CopiedRows | null;
  /** Invalidates all tokens. */
  clear(): void;
}

export interface PreparedDiscardsDeps {
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly random: (bytes: number) => Uint8Array;
}

export const DISCARD_TOKEN_TTL_MS = 10 * 60_000; // time to find a place for the copy
const TOKEN_BYTES = 16;

export function createPreparedDiscards({ clock, random }: PreparedDiscardsDeps): PreparedDiscards {
  const prepared = new Map<string, CopiedRows & { readonly expiresAt: number }>();
  return Object.freeze({
    prepare({ businessId, userId }, rows) {
      const now = clock.elapsed();
      for (const [token, { expiresAt }] of prepared) if (expiresAt <= now) prepared.delete(token);
      const token = Buffer.from(random(TOKEN_BYTES)).toString('hex');
      const stamps = new Map(rows.map(({ id, updatedAt }) => [id, updatedAt]));
      prepared.set(token, { businessId, userId, stamps, expiresAt: now + DISCARD_TOKEN_TTL_MS });
      return token;
    },
    take(token) {
      const copied = typeof token === 'string' ? prepared.get(token) : undefined;
      if (typeof token !== 'string' || !copied) return null;
      prepared.delete(token);
      return copied.expiresAt > clock.elapsed() ? copied : null;
    },
    clear: () => prepared.clear(),
  } satisfies PreparedDiscards);
}

/**
 * Records that are hidden when their upload is discarded. If they stayed, every later bill of such a customer would be refused
 * too, and a customer's account would show a payment that the server doesn't know.
 */
const HIDDEN: Partial<Record<EntityType, Entity>> = {
  [EntityType.Customer]: Entity.Customer,
  [EntityType.Ledger]: Entity.LedgerEntry,
};

/**
 * Bills and refunds stay among the receipts, because the customer has the printed one. Cash movements are deleted, because the
 * cash expected in the drawer is calculated from them.
 */
function forgetRecord(driver: StorageDriver, { entityType, entityUuid }: OutboxRow, hidden: Entity | undefined): void {
  if (entityType === EntityType.Cash) {
    driver.run(`DELETE FROM ${entityTable(Entity.CashTxn)} WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
  }
  if (hidden) driver.run(`UPDATE ${entityTable(hidden)} SET deleted = 1 WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
}

/** Shows a payment again whose deletion was discarded: the server still has it, and a hidden payment can't be deleted here. */
function bringBack(driver: StorageDriver, { entityType, entityUuid }: OutboxRow): void {
  if (entityType !== EntityType.Ledger) return;
  driver.run(`UPDATE ${entityTable(Entity.LedgerEntry)} SET deleted = 0 WHERE uuid = ? AND serverId IS NOT NULL`, [entityUuid]);
}

/** True when the record's upload was discarded: the server doesn't know it, though a bill stays in the receipts and its shift. */
export function isDiscarded(
  { outbox }: { readonly outbox: Pick<OutboxStore, 'rowsOfEntity'> },
  { uuid, localOnly, serverId }: Pick<EntityRow, 'uuid' | 'localOnly' | 'serverId'>,
): boolean {
  const isUploadOf = ({ entityType }: OutboxRow) => entityType !== EntityType.OnlineOrderUsed; // stored under its bill's uuid
  return localOnly === 1 && serverId === null && !outbox.rowsOfEntity(uuid).some(isUploadOf);
}

export interface DiscardPlace {
  readonly driver: StorageDriver;
  readonly outbox: Pick<OutboxStore, 'deleteUnsentRows'>;
  /** Further records to hide when their upload is discarded. */
  readonly alsoHidden?: Partial<Record<EntityType, Entity>>;
}

/** Runs in the caller's transaction. False when a row was changed, added or removed since the copy: then nothing is deleted. */
export function discardAsCopied(place: DiscardPlace, rows: readonly OutboxRow[], { stamps, businessId }: CopiedRows): boolean {
  const { driver, outbox, alsoHidden } = place;
  const isAsCopied = (row: OutboxRow) =>
    stamps.get(row.id) === row.updatedAt && row.businessId === businessId && row.status !== OutboxStatus.InFlight;
  if (rows.length !== stamps.size || !rows.every(isAsCopied)) return false;
  outbox.deleteUnsentRows(rows.map(({ id }) => id));
  const hidden = { ...HIDDEN, ...alsoHidden };
  for (const row of rows) {
    if (row.op === Op.Create) forgetRecord(driver, row, hidden[row.entityType]);
    if (row.op === Op.Delete) bringBack(driver, row);
  }
  return true;
}
