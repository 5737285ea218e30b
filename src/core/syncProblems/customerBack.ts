// A customer whom another till has deleted while something of his waited here. The server takes no bill for him, and his uuid no second time: he is
// made anew, and what waits is his.

import { randomUUID } from 'node:crypto';
import type { Clock } from '../../contracts/clock.ts';
import { Entity } from '../../contracts/entities.ts';
import { EntityType, Op, type OutboxStore } from '../../contracts/outbox.ts';
import { type JsonRecord, parseRecord, text } from '../../rules/values.ts';
import { createInsertIgnore } from '../db/outbox/insertRow.ts';
import { createEntityRepo } from '../db/records/entityRepo.ts';
import { CUSTOMER_FIELDS } from '../sync/uploads/customers.ts';
import { createRepointing, type RepointingDeps } from './repointing.ts';

export interface CustomerBackDeps extends RepointingDeps {
  readonly outbox: RepointingDeps['outbox'] & Pick<OutboxStore, 'getById'>;
  readonly clock: Pick<Clock, 'now'>;
}

/** For the row of a bill or payment, before it is sent again. */
export function createCustomerBack({ driver, outbox, clock }: CustomerBackDeps): (id: number) => void {
  const { waitingFor, repoint, repointRecords } = createRepointing({ driver, outbox });
  const insert = createInsertIgnore(driver, clock);
  const repo = createEntityRepo(driver);

  return (id) => {
    const row = outbox.getById(id); // as it is now: with an earlier bill of his it may have got him back already
    if (!row) return;
    const { businessId, userId, createdAt } = row;
    const payload: JsonRecord = parseRecord(row.payloadJson);
    const from = text(payload.customerUUID ?? payload.customerUUId);
    const gone = from === null ? undefined : repo.getByUuid(Entity.Customer, from);
    if (from === null || !gone?.deleted) return;
    const uuid = randomUUID();
    const known = Object.entries(parseRecord(gone.json)).filter(([field]) => CUSTOMER_FIELDS.includes(field));
    const customer: JsonRecord = { ...Object.fromEntries(known), uuid };
    const now = clock.now();
    const waiting = waitingFor({ businessId, entityUuid: from }); // before his own upload joins them
    repo.putLocal(
      Entity.Customer,
      uuid,
      { ...customer, totalBalance: 0, loyaltyPoints: 0, desktopBalanceReadAt: now },
      { businessId },
    );
    const upload = { entityType: EntityType.Customer, entityUuid: uuid, op: Op.Create, payloadJson: JSON.stringify(customer) };
    insert({ ...upload, userId, businessId, createdAt: now });
    for (const other of waiting) repoint(other, from, { uuid, serverId: null }, now);
    repointRecords({ businessId, createdAt, entityUuid: from }, waiting, uuid);
  };
}
