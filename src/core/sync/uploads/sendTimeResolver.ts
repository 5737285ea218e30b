// Looks up server ids at the moment of sending. A row written offline names its shift, customer or bill by the uuid made here,
// and the upload that brought the server's id may have ended a moment ago. Everything is read from local tables, without waiting.

import { Entity, type EntityRepo, type IdMap, type KvStore } from '../../../contracts/entities.ts';
import {
  EntityType,
  Op,
  type OutboxRow,
  OutboxStatus,
  type OutboxStore,
  type SendTimeResolver,
} from '../../../contracts/outbox.ts';
import type { BillBody, LedgerRecord } from '../../../contracts/records.ts';
import { creditAmountOf } from '../../../rules/shop/billing/billBody.ts';
import { parse, parseRecord, recordsOf } from '../../../rules/values.ts';
import { isMaybeSent } from '../../db/outbox/openHeads.ts';
import { ledgerCustomerUuidOf } from '../../db/records/ledgerCustomer.ts';
import { sentStraightKey } from '../../shop/billing/storedSale.ts';

export interface ResolverRepositories {
  readonly idMap: Pick<IdMap, 'serverIdOf'>;
  readonly entities: Pick<EntityRepo, 'getByUuid' | 'getByAnyId'>;
  readonly kv: Pick<KvStore, 'get' | 'del'>;
  readonly outbox: Pick<OutboxStore, 'listOpen'>;
}

/** The categories of cash movements, as the last pull left them. */
export const CASH_CATEGORIES_KEY = 'worker.cashCategories';

/** The bills that a customer owes, wholly or in part, and that still wait here. */
export function unsentCreditBillsOf(outbox: Pick<OutboxStore, 'listOpen'>, customerUuid: string): OutboxRow[] {
  return outbox.listOpen({ entityType: EntityType.Order, dependsOn: customerUuid }).filter(({ payloadJson }) => {
    const bill: BillBody = parseRecord(payloadJson);
    return bill.customerUUID === customerUuid && creditAmountOf(bill) > 0;
  });
}

export function createResolver(
  { idMap, entities, kv, outbox }: ResolverRepositories,
  requestFullPull?: () => void,
): SendTimeResolver {
  function serverIdOf(entity: Entity, uuid: string): number | null {
    if (typeof uuid !== 'string' || uuid === '') return null;
    return idMap.serverIdOf(entity, uuid) ?? entities.getByUuid(entity, uuid)?.serverId ?? null;
  }

  const wasSentStraight = (billUuid: string) => kv.get(sentStraightKey(billUuid)) !== undefined;

  return Object.freeze({
    serverIdOf,
    shiftIdOf: (uuid) => serverIdOf(Entity.Shift, uuid),
    customerRowOf(uuid) {
      const row = typeof uuid === 'string' ? entities.getByUuid(Entity.Customer, uuid) : undefined;
      if (!row || row.deleted) return null;
      const customer = parseRecord(row.json);
      return { ...customer, uuid: row.uuid, serverId: row.serverId ?? customer.serverId ?? null };
    },
    customerIdOfEntry(uuid) {
      const entry = entities.getByUuid(Entity.LedgerEntry, uuid);
      const customerUuid = entry ? ledgerCustomerUuidOf({ repo: entities }, parseRecord(entry.json)) : null;
      return customerUuid === null ? null : serverIdOf(Entity.Customer, customerUuid);
    },
    hasUnsentCredit: (customerUuid) => unsentCreditBillsOf(outbox, customerUuid).length > 0,
    settlementsToCome: (customerUuid) =>
      outbox
        .listOpen({ entityType: EntityType.Ledger, dependsOn: customerUuid })
        .filter((row) => row.op === Op.Create && row.status === OutboxStatus.Pending && !isMaybeSent(row))
        .map(({ payloadJson }): LedgerRecord => parseRecord(payloadJson))
        .flatMap(({ customerUUId, settlements }) => (customerUUId === customerUuid ? recordsOf(settlements) : [])),
    wasSentStraight,
    forgetSentStraight(billUuid) {
      if (!wasSentStraight(billUuid)) return;
      kv.del(sentStraightKey(billUuid)); // a separate write, which hardly any bill needs
      requestFullPull?.(); // the last pull may hold the bill's goods and points as they were sent first
    },
    cashCategories() {
      const categories = parse(kv.get(CASH_CATEGORIES_KEY));
      return Array.isArray(categories) ? categories : [];
    },
  } satisfies SendTimeResolver);
}
