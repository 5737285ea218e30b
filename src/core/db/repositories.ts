// All repositories of one account's database, on one connection. The data worker and the maintenance thread each have their own
// set; the two share nothing in memory, only the database and its write lock.

import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { IdMap } from '../../contracts/entities.ts';
import type { OutboxStore } from '../../contracts/outbox.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { type AuditStore, createAudit } from './auditStore.ts';
import { createCacheStore, type ReplyStore } from './cacheStore.ts';
import { type AccountLease, createDbLease } from './dbLease.ts';
import { createKvStore, type KeyValueStore } from './kvStore.ts';
import { createOutboxStore } from './outbox/outboxStore.ts';
import { createEntityRepo, type EntityRepository } from './records/entityRepo.ts';
import { createIdMap } from './records/idMap.ts';
import { createSyncStateStore, type SyncMarkers } from './syncStateStore.ts';

export interface Repositories {
  readonly idMap: IdMap;
  readonly entities: EntityRepository;
  readonly outbox: OutboxStore;
  readonly kv: KeyValueStore;
  readonly cache: ReplyStore;
  readonly syncState: SyncMarkers;
  readonly lease: AccountLease;
  readonly audit: AuditStore;
}

/** The driver's database must already be migrated. */
export function createRepositories(
  driver: StorageDriver,
  { clock = systemClock }: { readonly clock?: Clock } = {},
): Repositories {
  const idMap = createIdMap(driver);
  return Object.freeze({
    idMap,
    entities: createEntityRepo(driver, { idMap }),
    outbox: createOutboxStore(driver, { clock, idMap }),
    kv: createKvStore(driver, { clock }),
    cache: createCacheStore(driver),
    syncState: createSyncStateStore(driver, { clock }),
    lease: createDbLease(driver),
    audit: createAudit(driver, { clock }),
  });
}
