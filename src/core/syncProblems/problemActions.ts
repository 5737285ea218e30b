// Retry, save, discard. A discard has two phases, because the copy of what goes is written by the main process in between: the first
// phase changes nothing and gives a token, the second one deletes only rows that have stayed as they were.

import type { Clock } from '../../contracts/clock.ts';
import { Entity, entityTable } from '../../contracts/entities.ts';
import { ConflictResolution, EntityType, Op, type OutboxRow, OutboxStatus, type OutboxStore } from '../../contracts/outbox.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import type { ProblemItem, ProblemsList } from '../../contracts/syncProblems.ts';
import { PaymentStatus, paymentStatusOf } from '../../rules/shop/billing/billBody.ts';
import { parseRecord } from '../../rules/values.ts';
import type { AuditStore } from '../db/auditStore.ts';
import { quietly } from '../quietly.ts';
import { depsOf } from '../sync/rowRules.ts';
import { buildExport, exportFileName, type SyncProblemsExport } from './problemExport.ts';
import { DISCARD_CAPABILITY, holds, type ProblemRows, type ProblemsSession } from './problemList.ts';
import { DiscardRefusal, normaliseIds, type Refused, refused, rowsOf } from './requestedRows.ts';

export interface ActionDeps {
  readonly driver: StorageDriver;
  readonly outbox: Pick<OutboxStore, 'getById' | 'listOpen' | 'resolveConflict' | 'deleteUnsentRows' | 'updatePayloadIfWaiting'>;
  /** A note that fails never blocks an action. */
  readonly audit?: Pick<AuditStore, 'append'>;
  readonly clock: Pick<Clock, 'now'>;
  readonly random: (bytes: number) => Uint8Array;
  readonly rows: ProblemRows;
}

export interface ExportOptions {
  readonly appVersion?: string | null;
}

export interface PreparedDiscard {
  readonly ok: true;
  /** For the main process alone. */
  readonly token: string;
  readonly doc: SyncProblemsExport;
  readonly fileName: string;
  readonly ids: readonly number[];
}

export interface ProblemActions {
  /** No ids: everything that is listed. */
  retry(session: ProblemsSession | null, ids?: unknown): { readonly ok: true; readonly retried: number } | Refused;
  /** Ids that aren't listed are passed over; no ids: everything that is listed. */
  exportDoc(session: ProblemsSession, ids?: unknown, options?: ExportOptions): SyncProblemsExport;
  prepareDiscard(session: ProblemsSession | null, ids: unknown, options?: ExportOptions): PreparedDiscard | Refused;
  commitDiscard(
    session: ProblemsSession | null,
    token: unknown,
    options?: { readonly exportFile?: string | null },
  ): { readonly ok: true; readonly discarded: number; readonly ids: readonly number[] } | Refused;
}

const DISCARD_TOKEN_TTL_MS = 600_000; // time to find a place for the copy

const TOKEN_BYTES = 16;
const FILE_NAME_LENGTH = 200;
const DISCARD_PREFIX = 'discarded-uploads';

/**
 * What would go on here although the server never took it: every later bill of such a customer would be refused too, and his account
 * would show a payment that doesn't count. Cash goes altogether, since the drawer is counted by it.
 */
const HIDDEN_ENTITY: Partial<Record<EntityType, Entity>> = {
  [EntityType.Customer]: Entity.Customer,
  [EntityType.Ledger]: Entity.LedgerEntry,
};

type AsOf = Pick<ProblemsList, 'money' | 'now'>;

interface PendingDiscard {
  /** From a row's id to its `updatedAt` at the copy. */
  readonly stamps: ReadonlyMap<number, number>;
  readonly businessId: number;
  readonly userId: number;
  readonly expiresAt: number;
}

export function createProblemActions(deps: ActionDeps): ProblemActions {
  const { driver, outbox, audit, clock, random, rows: problemRows } = deps;
  /** By their tokens, in memory alone: after a restart the copy has to be made anew. */
  const pending = new Map<string, PendingDiscard>();

  function retryRow({ id, status }: OutboxRow, hasProblem: boolean, now: number): boolean {
    if (status === OutboxStatus.Conflict || (status === OutboxStatus.Done && hasProblem)) {
      outbox.resolveConflict(id, ConflictResolution.Retry, now);
      return true;
    }
    const isDue = driver.run("UPDATE outbox SET nextAttemptAt = 0, updatedAt = ? WHERE id = ? AND status = 'Pending'", [now, id]);
    return isDue.changes === 1;
  }

  const retry: ProblemActions['retry'] = (session, ids) => {
    if (!session) return refused(DiscardRefusal.NO_SESSION);
    const wanted = normaliseIds(ids);
    if (!wanted) return refused(DiscardRefusal.NO_ROWS);
    const { businessId, userId = null } = session;
    return driver.transaction(() => {
      const problems = problemRows.openProblems(businessId);
      const found =
        wanted.length === 0
          ? { ok: true as const, rows: problemRows.listed(businessId, problems) }
          : rowsOf(outbox, businessId, wanted);
      if (!found.ok) return found;
      const now = clock.now();
      const retried = found.rows.filter((row) => retryRow(row, problems.has(row.id), now)).length;
      if (retried > 0) {
        const detail = { businessId, userId, ids: found.rows.map(({ id }) => id), count: retried };
        quietly(() => audit?.append('outbox.retry', detail, now));
      }
      return { ok: true, retried };
    });
  };

  function documentOf(businessId: number, items: readonly ProblemItem[], { money, now }: AsOf, options: ExportOptions) {
    const rowsById = new Map(items.map(({ id }) => [id, outbox.getById(id)]));
    return buildExport({ businessId, appVersion: options.appVersion, nowMs: now, items, rowsById, money });
  }

  const exportDoc: ProblemActions['exportDoc'] = (session, ids, options = {}) => {
    const list = problemRows.list(session);
    const wanted = new Set(normaliseIds(ids) ?? []);
    const chosen = wanted.size === 0 ? list.items : list.items.filter(({ id }) => wanted.has(id));
    return documentOf(session.businessId, chosen, list, options);
  };

  const prepareDiscard: ProblemActions['prepareDiscard'] = (session, ids, options = {}) => {
    if (!session) return refused(DiscardRefusal.NO_SESSION);
    const wanted = normaliseIds(ids);
    if (!wanted?.length) return refused(DiscardRefusal.NO_ROWS);
    const { businessId } = session;
    const found = rowsOf(outbox, businessId, wanted);
    if (!found.ok) return found;
    if (!holds(session, DISCARD_CAPABILITY)) return refused(DiscardRefusal.NOT_ALLOWED);
    const maker = problemRows.makerFor(session, problemRows.openProblems(businessId));
    if (!found.rows.every((row) => maker.describe(row).refused)) return refused(DiscardRefusal.NOT_REFUSED);

    const { now } = maker;
    for (const [token, { expiresAt }] of pending) if (expiresAt <= now) pending.delete(token);
    const token = Buffer.from(random(TOKEN_BYTES)).toString('hex');
    pending.set(token, {
      stamps: new Map(found.rows.map(({ id, updatedAt }) => [id, updatedAt])),
      businessId,
      userId: Number(session.userId),
      expiresAt: now + DISCARD_TOKEN_TTL_MS,
    });
    const doc = documentOf(businessId, found.rows.map(maker.itemOf), maker, options);
    return { ok: true, token, doc, fileName: exportFileName(businessId, now, DISCARD_PREFIX), ids: wanted };
  };

  /** A refused bill stays in the receipts of this computer: the customer has it in his hand. */
  function forgetRecord({ entityType, entityUuid }: OutboxRow): void {
    if (entityType === EntityType.Cash) {
      driver.run(`DELETE FROM ${entityTable(Entity.CashTxn)} WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
    }
    const hidden = HIDDEN_ENTITY[entityType];
    if (hidden) driver.run(`UPDATE ${entityTable(hidden)} SET deleted = 1 WHERE uuid = ? AND serverId IS NULL`, [entityUuid]);
  }

  /** The server refuses a sale of a customer it doesn't know. One that was paid reaches the books without him; credit can't. */
  function releaseSalesOf({ entityUuid, businessId }: OutboxRow, now: number): void {
    for (const row of outbox.listOpen({ businessId, entityType: EntityType.Order, dependsOn: entityUuid })) {
      const sale = parseRecord(row.payloadJson);
      if (paymentStatusOf(sale) !== PaymentStatus.Paid) continue;
      const others = depsOf(row).filter((uuid) => uuid !== entityUuid);
      outbox.updatePayloadIfWaiting(row.id, JSON.stringify({ ...sale, customerUUID: null }), others, now);
    }
  }

  /** Nothing when one of the rows is no longer as it was. */
  function deleteRows({ stamps, businessId }: PendingDiscard, now: number): OutboxRow[] | null {
    return driver.transaction(() => {
      const ids = [...stamps.keys()];
      const found = rowsOf(outbox, businessId, ids);
      const isSame = ({ id, status, updatedAt }: OutboxRow) => status === OutboxStatus.Conflict && updatedAt === stamps.get(id);
      if (!found.ok || !found.rows.every(isSame)) return null;
      outbox.deleteUnsentRows(ids);
      for (const row of found.rows.filter(({ op }) => op === Op.Create)) {
        forgetRecord(row);
        if (row.entityType === EntityType.Customer) releaseSalesOf(row, now);
      }
      return [...found.rows];
    });
  }

  const commitDiscard: ProblemActions['commitDiscard'] = (session, token, { exportFile = null } = {}) => {
    if (!session) return refused(DiscardRefusal.NO_SESSION);
    const prepared = typeof token === 'string' ? pending.get(token) : undefined;
    if (typeof token !== 'string' || !prepared) return refused(DiscardRefusal.BAD_TOKEN);
    pending.delete(token); // it serves one commit, however that ends
    const { businessId, userId, expiresAt } = prepared;
    const now = clock.now();
    const isSameUser = session.businessId === businessId && Number(session.userId) === userId;
    if (expiresAt <= now || !isSameUser) return refused(DiscardRefusal.BAD_TOKEN);
    if (!holds(session, DISCARD_CAPABILITY)) return refused(DiscardRefusal.NOT_ALLOWED);
    const deleted = deleteRows(prepared, now);
    if (!deleted) return refused(DiscardRefusal.CHANGED);

    const rows = deleted.map(({ id, entityType, op, entityUuid }) => ({
      outboxId: id,
      type: entityType,
      operation: op,
      entityUuid,
    }));
    const file = exportFile?.slice(0, FILE_NAME_LENGTH) ?? null;
    const detail = { action: 'export-and-discard', businessId, userId, export: file, rows };
    quietly(() => audit?.append('outbox.discard', detail, now));
    return { ok: true, discarded: deleted.length, ids: deleted.map(({ id }) => id) };
  };

  return Object.freeze({ retry, exportDoc, prepareDiscard, commitDiscard } satisfies ProblemActions);
}
