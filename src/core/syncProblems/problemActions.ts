// Retries, exports and discards rows. A discard has two phases, because in between the main process writes a copy of the rows:
// the first phase changes nothing and returns a token, the second deletes the rows only if none has changed since.

import type { Clock } from '../../contracts/clock.ts';
import { Entity } from '../../contracts/entities.ts';
import { ConflictResolution, EntityType, Op, type OutboxRow, OutboxStatus, type OutboxStore } from '../../contracts/outbox.ts';
import type { BillBody } from '../../contracts/records.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import type { ProblemItem, ProblemsList } from '../../contracts/syncProblems.ts';
import { PaymentStatus, paymentStatusOf } from '../../rules/shop/billing/billBody.ts';
import { parseRecord } from '../../rules/values.ts';
import type { AuditStore } from '../db/auditStore.ts';
import { type CopiedRows, createPreparedDiscards, discardAsCopied } from '../db/outbox/discards.ts';
import { createEntityRepo } from '../db/records/entityRepo.ts';
import { quietly } from '../quietly.ts';
import { depsOf } from '../sync/rowRules.ts';
import { createCustomerBack } from './customerBack.ts';
import { buildExport, exportFileName, type SyncProblemsExport } from './problemExport.ts';
import { DISCARD_CAPABILITY, holds, type ProblemRows, type ProblemsSession } from './problemRows.ts';
import { DiscardRefusal, normaliseIds, type Refused, refused, rowsOf } from './requestedRows.ts';

export interface ActionDeps {
  readonly driver: StorageDriver;
  readonly outbox: Pick<
    OutboxStore,
    'getById' | 'listOpen' | 'markConflict' | 'resolveConflict' | 'deleteUnsentRows' | 'updatePayloadIfWaiting'
  >;
  /** An audit note that can't be written never blocks an action. */
  readonly audit?: Pick<AuditStore, 'append'>;
  readonly clock: Clock;
  readonly random: (bytes: number) => Uint8Array;
  readonly rows: ProblemRows;
  /** Called when the server's version of a discarded row must come back: a pull of the changes lacks what never changed there. */
  readonly requestFullPull?: () => void;
}

export interface ExportOptions {
  readonly appVersion?: string | null;
}

export interface PreparedDiscard {
  readonly ok: true;
  /** Only for the main process, never for a page. */
  readonly token: string;
  readonly doc: SyncProblemsExport;
  readonly fileName: string;
  readonly ids: readonly number[];
}

export interface ProblemActions {
  /** Without ids: everything that is listed. */
  retry(session: ProblemsSession | null, ids?: unknown): { readonly ok: true; readonly retried: number } | Refused;
  /** Ids that aren't listed are ignored; without ids: everything that is listed. */
  exportDoc(session: ProblemsSession, ids?: unknown, options?: ExportOptions): SyncProblemsExport;
  prepareDiscard(session: ProblemsSession | null, ids: unknown, options?: ExportOptions): PreparedDiscard | Refused;
  commitDiscard(
    session: ProblemsSession | null,
    token: unknown,
    options?: { readonly exportFile?: string | null },
  ): { readonly ok: true; readonly discarded: number; readonly ids: readonly number[] } | Refused;
}

const FILE_NAME_LENGTH = 200;
const DISCARD_PREFIX = 'discarded-uploads';

type AsOf = Pick<ProblemsList, 'money' | 'now'>;

export function createProblemActions(deps: ActionDeps): ProblemActions {
  const { driver, outbox, audit, clock, random, rows: problemRows, requestFullPull } = deps;
  const discards = createPreparedDiscards({ clock, random });
  const repo = createEntityRepo(driver);
  const bringCustomerBack = createCustomerBack({ driver, outbox, clock });

  function retryRow({ id, status }: OutboxRow, hasProblem: boolean, now: number): boolean {
    bringCustomerBack(id);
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

    const token = discards.prepare({ businessId, userId: Number(session.userId) }, found.rows);
    const doc = documentOf(businessId, found.rows.map(maker.toItem), maker, options);
    return { ok: true, token, doc, fileName: exportFileName(businessId, maker.now, DISCARD_PREFIX), ids: wanted };
  };

  /**
   * For a discarded new customer. The server refuses sales of a customer that it doesn't know, so paid ones are sent without the
   * customer; sales on credit can't be.
   */
  function releaseSalesOf({ entityUuid, businessId }: OutboxRow, now: number): void {
    for (const row of outbox.listOpen({ businessId, entityType: EntityType.Order, dependsOn: entityUuid })) {
      const sale: BillBody = parseRecord(row.payloadJson);
      if (paymentStatusOf(sale) !== PaymentStatus.Paid) continue;
      const others = depsOf(row).filter((uuid) => uuid !== entityUuid);
      outbox.updatePayloadIfWaiting(row.id, JSON.stringify({ ...sale, customerUUID: null } satisfies BillBody), others, now);
    }
  }

  /**
   * Stores the server's refusal with the customer: otherwise the list would say of the customer's other rows that another device
   * has deleted the customer.
   */
  function keepRefusalOf({ entityUuid, lastError }: OutboxRow): void {
    repo.updateJson(Entity.Customer, entityUuid, (json) => ({ ...json, desktopRefusal: lastError ?? '' }));
  }

  /** Deletes a discarded shift's close: the server never had the shift and would refuse it, and the next opening would wait. */
  function dropCloseOf({ entityUuid, businessId }: OutboxRow): void {
    const waiting = outbox.listOpen({ businessId, entityType: EntityType.Shift, dependsOn: entityUuid });
    outbox.deleteUnsentRows(waiting.filter((row) => row.entityUuid === entityUuid).map(({ id }) => id));
  }

  /** Deletes nothing and returns null when one of the rows has changed since its copy was made. */
  function deleteRows(copied: CopiedRows, now: number): readonly OutboxRow[] | null {
    return driver.transaction(() => {
      const found = rowsOf(outbox, copied.businessId, [...copied.stamps.keys()]);
      if (!found.ok || !found.rows.every(({ status }) => status === OutboxStatus.Conflict)) return null;
      if (!discardAsCopied({ driver, outbox }, found.rows, copied)) return null;
      for (const row of found.rows.filter(({ op }) => op === Op.Create)) {
        if (row.entityType === EntityType.Customer) {
          releaseSalesOf(row, now);
          keepRefusalOf(row);
        }
        if (row.entityType === EntityType.Shift) dropCloseOf(row);
      }
      return found.rows;
    });
  }

  const commitDiscard: ProblemActions['commitDiscard'] = (session, token, { exportFile = null } = {}) => {
    if (!session) return refused(DiscardRefusal.NO_SESSION);
    const copied = discards.take(token);
    const { businessId } = session;
    const userId = Number(session.userId);
    if (copied?.businessId !== businessId || copied.userId !== userId) return refused(DiscardRefusal.BAD_TOKEN);
    if (!holds(session, DISCARD_CAPABILITY)) return refused(DiscardRefusal.NOT_ALLOWED);
    const now = clock.now();
    const deleted = deleteRows(copied, now);
    if (!deleted) return refused(DiscardRefusal.CHANGED);
    if (deleted.some(({ op, needsId }) => op !== Op.Create || needsId === 1)) quietly(() => requestFullPull?.());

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
