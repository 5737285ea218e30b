// Puts one customer in the place of another, in all that waits for upload and in the records that name him.

import { Entity, entityTable } from '../../contracts/entities.ts';
import { ConflictResolution, encodeDeps, type OutboxRow, OutboxStatus, type OutboxStore } from '../../contracts/outbox.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { utcStamp } from '../../rules/values.ts';

export interface RepointingDeps {
  readonly driver: StorageDriver;
  readonly outbox: Pick<OutboxStore, 'listOpen' | 'resolveConflict'>;
}

type OurCustomer = Pick<OutboxRow, 'businessId' | 'entityUuid'>;

interface NewOwner {
  readonly uuid: string;
  readonly serverId: number | null;
}

const DAY_MS = 86_400_000; // more than any time zone or late clock

export function createRepointing({ driver, outbox }: RepointingDeps) {
  /** Everything that waits for our customer, but what is on its way to the server now. */
  function waitingFor({ id, businessId, entityUuid }: OurCustomer & { readonly id?: number }): OutboxRow[] {
    return outbox
      .listOpen({ businessId })
      .filter((row) => row.id !== id && row.status !== OutboxStatus.InFlight)
      .filter((row) => [row.entityUuid, row.payloadJson, row.dependsOnUuids].some((stored) => stored.includes(entityUuid)));
  }

  /** Never sent again: what it said is the server's customer now. */
  function close(id: number, customer: NewOwner, now: number): void {
    outbox.resolveConflict(id, ConflictResolution.Accept, now);
    driver.run('UPDATE outbox SET serverId = ?, lastError = ? WHERE id = ?', [
      customer.serverId,
      `Used the existing customer (${customer.uuid})`,
      id,
    ]);
  }

  function repoint(row: OutboxRow, from: string, customer: NewOwner, now: number): void {
    const to = customer.uuid;
    const twin = 'SELECT id FROM outbox WHERE entityType = ? AND entityUuid = ? AND op = ?';
    const isTaken = row.entityUuid === from && driver.get(twin, [row.entityType, to, row.op]) !== undefined;
    driver.run('UPDATE outbox SET payloadJson = ?, dependsOnUuids = ?, entityUuid = ?, updatedAt = ? WHERE id = ?', [
      row.payloadJson.replaceAll(from, to),
      encodeDeps(row.dependsOnUuids.split(',').map((entry) => entry.replaceAll(from, to))),
      row.entityUuid === from && !isTaken ? to : row.entityUuid,
      now,
      row.id,
    ]);
    // An edit is sent as the customer stands then. Ours has no place on the server, and theirs has its own edit already.
    if (isTaken) close(row.id, customer, now);
  }

  /**
   * Bills are many, and each would have to be read to its end while the counter waits. Only those made since our customer can name
   * it, and older ones that were changed since, which wait for upload.
   */
  function repointRecords(
    { businessId, createdAt, entityUuid: from }: OurCustomer & Pick<OutboxRow, 'createdAt'>,
    waiting: readonly OutboxRow[],
    to: string,
  ): void {
    const replace = (entity: Entity, more = '', ...values: string[]) =>
      driver.run(
        `UPDATE ${entityTable(entity)} SET json = replace(json, ?, ?) WHERE businessId IS ? AND instr(json, ?) > 0 ${more}`,
        [from, to, businessId, from, ...values],
      );
    replace(Entity.SalesOrder, 'AND deleted IN (0, 1) AND orderedUtc >= ?', utcStamp(createdAt - DAY_MS));
    for (const { entityUuid } of waiting) replace(Entity.SalesOrder, 'AND uuid = ?', entityUuid);
    replace(Entity.LedgerEntry);
  }

  return { waitingFor, close, repoint, repointRecords };
}
