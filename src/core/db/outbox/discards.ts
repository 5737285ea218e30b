// What will never upload can be thrown away, in two phases, because a copy of it is saved to a file in between. The first phase gives
// a token and deletes nothing; the second deletes only when every row is as it was when its copy was made: a bill sold meanwhile, or
// one on its way to the server, stops it all.

import type { Clock } from '../../../contracts/clock.ts';
import { Entity, type EntityRow, entityTable } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus, type OutboxStore } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export interface Discarder {
  /** Whose rows they all are. */
  readonly businessId: number;
  readonly userId?: number;
}

/** The rows of which a copy was saved. */
export interface CopiedRows extends Discarder {
  /** From a row's id to its `updatedAt` at the copy. */
  readonly stamps: ReadonlyMap<number, number>;
}

/** In memory alone: after a restart the copy has to be made anew. */
export interface PreparedDiscards {
  /** The token is for the main process alone. */
  prepare(discarder: Discarder, rows: readonly OutboxRow[]): string;
  /** Serves one commit, however that ends; null for a token that is unknown, used or too old. */
  take(token: unknown): CopiedRows | null;
  /** No token is good any more. */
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
 * Records that would go on here although the server never took them: every later bill of such a customer would be refused too, and
 * his account would show a payment that doesn't count.
 */
const HIDDEN: Partial<Record<EntityType, Entity>> = {
  [EntityType.Customer]: Entity.Customer,
  [EntityType.Ledger]: Entity.LedgerEntry,
};

/** Bills and refunds stay in the receipts: the customer has them in his hand. Cash goes altogether, as the drawer is counted by it. */
function forgetRecord(driver: StorageDriver, { entityType, entityUuid }: OutboxRow, hidden: Entity | undefined): void {
  if (entityType === EntityType.Cash) {
    driver.run(`DELETE FROM ${entityTable(Entity.CashTxn)} WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
  }
  if (hidden) driver.run(`UPDATE ${entityTable(hidden)} SET deleted = 1 WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
}

/** The server keeps a payment whose deletion it never took. While it is hidden here, nobody can delete it. */
function bringBack(driver: StorageDriver, { entityType, entityUuid }: OutboxRow): void {
  if (entityType !== EntityType.Ledger) return;
  driver.run(`UPDATE ${entityTable(Entity.LedgerEntry)} SET deleted = 0 WHERE uuid = ? AND serverId IS NOT NULL`, [entityUuid]);
}

/** Its upload was thrown away: the server has never heard of it, though a bill stays among the receipts and a register has its money. */
export function isDiscarded(
  { outbox }: { readonly outbox: Pick<OutboxStore, 'rowsOfEntity'> },
  { uuid, localOnly, serverId }: Pick<EntityRow, 'uuid' | 'localOnly' | 'serverId'>,
): boolean {
  const isUploadOf = ({ entityType }: OutboxRow) => entityType !== EntityType.OnlineOrderUsed; // which bears the uuid of its bill
  return localOnly === 1 && serverId === null && !outbox.rowsOfEntity(uuid).some(isUploadOf);
}

export interface DiscardPlace {
  readonly driver: StorageDriver;
  readonly outbox: Pick<OutboxStore, 'deleteUnsentRows'>;
  /** Further records that go with their upload. */
  readonly alsoHidden?: Partial<Record<EntityType, Entity>>;
}

/** In the caller's transaction. False when a row has changed, came or went since the copy, and then nothing is deleted. */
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
