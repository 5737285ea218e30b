// A customer who is gone while something of his waits here. When another till has deleted him, the server takes no bill for him, and his uuid no
// second time: he is made anew, and what waits is his. When the server refused him and he was discarded here, it would refuse him again: he comes
// back as he was, to be corrected.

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

/** The customer of a refused bill or payment, when he is marked deleted here. */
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

/** What the server said of a customer before he was discarded here; null when he was deleted elsewhere. */
export function refusalOf({ json }: Pick<RowOf<typeof Entity.Customer>, 'json'>): string | null {
  const { desktopRefusal }: CustomerRecord = parseRecord(json);
  return typeof desktopRefusal === 'string' ? desktopRefusal : null;
}

/** Before a refused row is sent again. */
export function createCustomerBack({ driver, outbox, clock }: CustomerBackDeps): (id: number) => void {
  const { waitingFor, repoint, repointRecords } = createRepointing({ driver, outbox });
  const insert = createInsertIgnore(driver, clock);
  const repo = createEntityRepo(driver);

  /** With an earlier bill, while this one was on its way to the server. */
  function madeBefore({ json }: RowOf<typeof Entity.Customer>): string | null {
    const { desktopMadeAnewAs }: CustomerRecord = parseRecord(json);
    const known = text(desktopMadeAnewAs);
    return known !== null && repo.getByUuid(Entity.Customer, known)?.deleted === 0 ? known : null;
  }

  /** Gives the id of his upload. */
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
    const row = outbox.getById(id); // as it is now: with an earlier bill of his it may have got him back already
    const gone = row && deletedCustomerOf(repo, row);
    if (!gone) return;
    const { businessId, createdAt } = row;
    const from = gone.uuid;
    const now = clock.now();
    const message = refusalOf(gone);
    // All of his come with him: a bill that stays refused could be thrown away.
    const his = outbox.listOpen({ businessId }).filter((other) => deletedCustomerOf(repo, other)?.uuid === from);
    if (message !== null) {
      outbox.markConflict(enter(from, gone, row, now), { kind: ConflictKind.Validation, message }, now);
    } else {
      const waiting = waitingFor({ businessId, entityUuid: from }); // before his own upload joins them
      const uuid = madeBefore(gone) ?? makeAnew(gone, row, now);
      for (const other of waiting) repoint(other, from, { uuid, serverId: null }, now);
      repointRecords({ businessId, createdAt, entityUuid: from }, waiting, uuid);
    }
    for (const other of his) outbox.resolveConflict(other.id, ConflictResolution.Retry, now);
  };
}
