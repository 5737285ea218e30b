// A customer made here without the internet may exist on the server already, made at another counter with the same mobile number; the
// server then refuses ours for good, and with it every bill that waits for it. This puts the server's customer in its place.

import type { Clock } from '../../contracts/clock.ts';
import { Entity, type EntityRow, entityTable } from '../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus, type OutboxStore } from '../../contracts/outbox.ts';
import type { CustomerRecord, Fields } from '../../contracts/records.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { parseRecord } from '../../rules/values.ts';
import type { AuditStore } from '../db/auditStore.ts';
import { quietly } from '../quietly.ts';
import { customerNameOf } from './items/rowFacts.ts';
import { holds, type ProblemsSession, USE_EXISTING_CAPABILITY } from './problemRows.ts';
import { createRepointing } from './repointing.ts';
import { DiscardRefusal, normaliseIds, type Refused, refused, rowsOf, UseExistingRefusal } from './requestedRows.ts';

export interface UseExistingDeps {
  readonly driver: StorageDriver;
  readonly outbox: Pick<OutboxStore, 'getById' | 'listOpen' | 'resolveConflict'>;
  readonly audit?: Pick<AuditStore, 'append'>;
  readonly clock: Pick<Clock, 'now'>;
}

export interface ExistingCustomer {
  readonly uuid: string;
  readonly serverId: number;
  readonly name: string | null;
}

export type UseExisting = (
  session: ProblemsSession | null,
  id: unknown,
) => { readonly ok: true; readonly remapped: number; readonly customer: ExistingCustomer } | Refused;

interface KnownCustomer extends Pick<EntityRow, 'uuid' | 'json'> {
  readonly serverId: number;
}

const CUSTOMERS = entityTable(Entity.Customer);
const NUMBER_LENGTH = 10; // without the country's code
const LEAST_DIGITS = 6;

/** The digits by which two spellings of a mobile number are compared. */
function mobileDigits(phone: unknown): string {
  return String(phone ?? '')
    .replace(/\D/g, '')
    .slice(-NUMBER_LENGTH);
}

export function createUseExisting({ driver, outbox, audit, clock }: UseExistingDeps): UseExisting {
  const { waitingFor, close, repoint, repointRecords } = createRepointing({ driver, outbox });

  function mobileOf(row: OutboxRow): string {
    const stored = driver.get<{ mobile: string | null }>(`SELECT mobile FROM ${CUSTOMERS} WHERE uuid = ?`, [row.entityUuid]);
    const { mobileNumber, mobile, phone }: CustomerRecord & Fields<'mobile' | 'phone'> = parseRecord(row.payloadJson);
    return mobileDigits(stored?.mobile ?? mobileNumber ?? mobile ?? phone);
  }

  function matchOf(row: OutboxRow): KnownCustomer | undefined {
    const digits = mobileOf(row);
    if (digits.length < LEAST_DIGITS) return undefined;
    const match = driver
      .all<{ uuid: string; mobile: string }>(
        `SELECT uuid, mobile FROM ${CUSTOMERS} ` +
          'WHERE businessId IS ? AND serverId IS NOT NULL AND deleted = 0 AND uuid != ? AND mobile IS NOT NULL',
        [row.businessId, row.entityUuid],
      )
      .find(({ mobile }) => mobileDigits(mobile) === digits);
    return match && driver.get<KnownCustomer>(`SELECT uuid, serverId, json FROM ${CUSTOMERS} WHERE uuid = ?`, [match.uuid]);
  }

  return (session, id) => {
    if (!session) return refused(DiscardRefusal.NO_SESSION);
    const ids = normaliseIds([id]);
    if (!ids) return refused(DiscardRefusal.NO_ROWS);
    if (!holds(session, USE_EXISTING_CAPABILITY)) return refused(DiscardRefusal.NOT_ALLOWED);
    const { businessId, userId = null } = session;
    const now = clock.now();
    return driver.transaction(() => {
      const found = rowsOf(outbox, businessId, ids);
      if (!found.ok) return found;
      const [row] = found.rows;
      const isRefusedCustomer =
        row?.entityType === EntityType.Customer && row.op === Op.Create && row.status === OutboxStatus.Conflict;
      if (!isRefusedCustomer) return refused(UseExistingRefusal.NOT_CUSTOMER);
      const match = matchOf(row);
      if (!match) return refused(UseExistingRefusal.NO_MATCH);

      const waiting = waitingFor(row);
      for (const other of waiting) repoint(other, row.entityUuid, match, now);
      repointRecords(row, waiting, match.uuid);
      close(row.id, match, now);
      driver.run(`UPDATE ${CUSTOMERS} SET deleted = 1 WHERE uuid = ? AND serverId IS NULL`, [row.entityUuid]);

      const customer = { uuid: match.uuid, serverId: match.serverId, name: customerNameOf(parseRecord(match.json)) };
      const detail = {
        action: 'use-existing-customer',
        businessId,
        userId,
        outboxId: row.id,
        localUuid: row.entityUuid,
        serverUuid: match.uuid,
        serverId: match.serverId,
        remapped: waiting.length,
      };
      quietly(() => audit?.append('outbox.useExisting', detail, now));
      return { ok: true, remapped: waiting.length, customer };
    });
  };
}
