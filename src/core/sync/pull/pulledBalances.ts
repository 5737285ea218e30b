// Decides which balance a pulled customer gets. This till's own uploads are added to the server's balance, so it must be certain
// which of them that balance contains: those delivered before the request, and none that came later. A customer with an upload on
// its way in between keeps the balance stored here, which is exact together with all uploads since.

import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import type { CustomerRecord } from '../../../contracts/records.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { customerMovedBy } from '../../db/outbox/customerMoved.ts';
import { createOpenHeads, isMaybeSent } from '../../db/outbox/openHeads.ts';
import { createOutboxReads } from '../../db/outbox/reads.ts';

export interface PulledBalancesDeps {
  readonly driver: StorageDriver;
  readonly entities: Pick<EntityRepo, 'getByUuid' | 'getByAnyId'>;
}

/** Returns the pulled customer with the balance that is to be stored. */
export type KeepBalance = (uuid: string, pulled: JsonRecord) => JsonRecord;

/** `startedAt` is the local time at which the server was asked. */
export function createPulledBalances({ driver, entities }: PulledBalancesDeps) {
  const outbox = createOutboxReads(driver);
  const openHeads = createOpenHeads(driver);

  return (businessId: number | null, startedAt: number): KeepBalance => {
    const sent = openHeads({ businessId })
      .filter(isMaybeSent)
      .flatMap(({ id }) => outbox.getById(id) ?? []);
    const delivered = outbox.listBalanceMovesSince({ businessId, customerUuid: null, since: startedAt });
    const inDoubt = new Set([...sent, ...delivered].map((row) => customerMovedBy(entities, row, parseRecord(row.payloadJson))));

    return (uuid, pulled) => {
      const stored = inDoubt.has(uuid) ? entities.getByUuid(Entity.Customer, uuid) : undefined;
      if (!stored) return { ...pulled, desktopBalanceReadAt: startedAt };
      const { totalBalance, desktopBalanceReadAt }: CustomerRecord = parseRecord(stored.json);
      return { ...pulled, totalBalance, desktopBalanceReadAt };
    };
  };
}
