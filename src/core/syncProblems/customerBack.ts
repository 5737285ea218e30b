// Brings back a deleted customer for whom bills or payments still wait here. When another till has deleted the customer, the
// server takes neither the bills nor the same uuid again: a new customer is made and gets all that waits. When the server had
// refused the customer, who was then discarded here, it would refuse again: the customer comes back unchanged, to be corrected.

import { randomUUID } from 'node:crypto';
import type { Clock } from '../../contracts/clock.ts';
import { Entity, type EntityRepo, type RowOf } from '../../contracts/entities.ts';
import {
  ConflictKind,
  ConflictResolution,
  EntityType,
  Op,
  type OutboxRow,
  OutboxStatus,
  type OutboxStore,
} from '../../contracts/outbox.ts';
import type { BillBody, CustomerRecord, LedgerRecord } from '../../contracts/records.ts';
import { type JsonRecord, parseRecord, text } from '../../rules/values.ts';
import { createInsertIgnore } from '../db/outbox/insertRow.ts';
import { createEntityRepo } from '../db/records/entityRepo.ts';
import { CUSTOMER_FIELDS } from '../sync/uploads/customers.ts';
import { createRepointing, type RepointingDeps } from './repointing.ts';

export interface CustomerBackDeps extends RepointingDeps {
  readonly outbox: RepointingDeps['outbox'] & Pick<OutboxStore, 'getById' | 'markConflict'>;
  readonly clock: Pick<Clock, 'now'>;
}

/** The customer of a refused bill or payment, if marked as deleted here; else null. */
export function deletedCustomerOf(
  repo: Pick<EntityRepo, 'getByUuid'>,
  { status, entityType, payloadJson }: Pick<OutboxRow, 'status' | 'entityType' | 'payloadJson'>,
): RowOf<typeof Entity.Customer> | null {
  if (status !== OutboxStatus.Conflict || entityType === EntityType.Customer) return null;
  const { customerUUID, customerUUId = customerUUID }: BillBody & LedgerRecord = parseRecord(payloadJson);
  const uuid = text(customerUUId);
  const customer = uuid === null ? undefined : repo.getByUuid(Entity.Customer, uuid);
  return customer?.deleted ? customer : null;
}

/** The server's refusal of a customer who was then discarded here; null when the customer was deleted elsewhere. */
export function refusalOf({ json }: Pick<RowOf<typeof Entity.Customer>, 'json'>): string | null {
  const { desktopRefusal }: CustomerRecord = parseRecord(json);
  return typeof desktopRefusal === 'string' ? desktopRefusal : null;
}

/** Returns a function that brings back the customer of a refused row; it is called before the row is sent again. */
export function createCustomerBack({ driver, outbox, clock }: CustomerBackDeps): (id: number) => void {
  const { waitingFor, repoint, repointRecords } = createRepointing({ driver, outbox });
  const insert = createInsertIgnore(driver, clock);
  const repo = createEntityRepo(driver);

  /** The new customer, when one was made for an earlier bill while this bill was on its way to the server. */
  function madeBefore({ json }: RowOf<typeof Entity.Customer>): string | null {
    const { desktopMadeAnewAs }: CustomerRecord = parseRecord(json);
    const known = text(desktopMadeAnewAs);
    return known !== null && repo.getByUuid(Entity.Customer, known)?.deleted === 0 ? known : null;
  }

  /** Stores the customer with a row for the upload; returns that row's id. */
  function enter(uuid: string, { json }: RowOf<typeof Entity.Customer>, { businessId, userId }: OutboxRow, now: number): number {
    const known = Object.entries(parseRecord(json)).filter(([field]) => CUSTOMER_FIELDS.includes(field));
    const customer: JsonRecord = { ...Object.fromEntries(known), uuid };
    repo.putLocal(
      Entity.Customer,
      uuid,
      { ...customer, totalBalance: 0, loyaltyPoints: 0, desktopBalanceReadAt: now },
      { businessId },
    );
    const upload = { entityType: EntityType.Customer, entityUuid: uuid, op: Op.Create, payloadJson: JSON.stringify(customer) };
    return insert({ ...upload, userId, businessId, createdAt: now }).id;
  }

  function makeAnew(gone: RowOf<typeof Entity.Customer>, row: OutboxRow, now: number): string {
    const uuid = randomUUID();
    enter(uuid, gone, row, now);
    repo.updateJson(Entity.Customer, gone.uuid, (json) => ({ ...json, desktopMadeAnewAs: uuid }));
    return uuid;
  }

  return (id) => {
    const row = outbox.getById(id); // read again: an earlier bill may have brought the customer back already
    const gone = row && deletedCustomerOf(repo, row);
    if (!gone) return;
    const { businessId, createdAt } = row;
    const from = gone.uuid;
    const now = clock.now();
    const message = refusalOf(gone);
    // All refused rows of the customer are sent again: a bill that stays refused could be thrown away.
    const his = outbox.listOpen({ businessId }).filter((other) => deletedCustomerOf(repo, other)?.uuid === from);
    if (message !== null) {
      outbox.markConflict(enter(from, gone, row, now), { kind: ConflictKind.Validation, message }, now);
    } else {
      const waiting = waitingFor({ businessId, entityUuid: from }); // read before the customer's own upload is added
      const uuid = madeBefore(gone) ?? makeAnew(gone, row, now);
      for (const other of waiting) repoint(other, from, { uuid, serverId: null }, now);
      repointRecords({ businessId, createdAt, entityUuid: from }, waiting, uuid);
    }
    for (const other of his) outbox.resolveConflict(other.id, ConflictResolution.Retry, now);
  };
}
