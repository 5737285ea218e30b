// Replaces one customer by another, in all rows that wait for upload and in the records that name the customer.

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

const DAY_MS = 86_400_000; // more than a time zone or a slow clock can shift a time

export function createRepointing({ driver, outbox }: RepointingDeps) {
  /** All open rows that name our customer, except those on their way to the server now. */
  function waitingFor({ id, businessId, entityUuid }: OurCustomer & { readonly id?: number }): OutboxRow[] {
    return outbox
      .listOpen({ businessId })
      .filter((row) => row.id !== id && row.status !== OutboxStatus.InFlight)
      .filter((row) => [row.entityUuid, row.payloadJson, row.dependsOnUuids].some((stored) => stored.includes(entityUuid)));
  }

  /** Closes a row that is never sent again, because the server's customer takes its place. */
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
    // The other customer already has such a row, and an edit is sent as the customer is stored by then: this row isn't needed.
    if (isTaken) close(row.id, customer, now);
  }

  /**
   * Searching the text of all bills would keep the counter waiting. Only those made since our customer can name it, and older
   * ones that were changed since, which wait for upload.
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
