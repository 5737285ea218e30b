// Lists what did not upload for one open account, and runs the actions on it. Everything is synchronous, so each answer shows the
// outbox as it is at one moment.

import { randomBytes } from 'node:crypto';
import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { OutboxStore } from '../../contracts/outbox.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import type { ProblemsList } from '../../contracts/syncProblems.ts';
import type { AuditStore } from '../db/auditStore.ts';
import { type ActionDeps, createProblemActions, type ProblemActions } from './problemActions.ts';
import { createProblemRows, type ProblemsSession } from './problemRows.ts';
import { DiscardRefusal } from './requestedRows.ts';
import { createUseExisting, type UseExisting } from './useExisting.ts';

export interface SyncProblemsDeps extends Pick<ActionDeps, 'requestFullPull'> {
  readonly outbox: OutboxStore;
  readonly audit?: Pick<AuditStore, 'append'>;
  readonly clock?: Clock;
  readonly random?: (bytes: number) => Uint8Array;
  readonly moneyDecimals: () => number;
}

export interface SyncProblemsService extends ProblemActions {
  /** Throws without a session, as `exportDoc` does; the others return a refusal. */
  list(session: ProblemsSession | null): ProblemsList;
  readonly useExisting: UseExisting;
}

export function createSyncProblemsService(driver: StorageDriver, deps: SyncProblemsDeps): SyncProblemsService {
  if (!driver || !deps?.outbox) throw new TypeError('createSyncProblemsService needs a driver and an outbox');
  const { outbox, audit, clock = systemClock, random = randomBytes, moneyDecimals, requestFullPull } = deps;
  const rows = createProblemRows({ driver, outbox, clock, moneyDecimals });
  const actions = createProblemActions({ driver, outbox, audit, clock, random, rows, requestFullPull });

  function needSession(session: ProblemsSession | null): ProblemsSession {
    if (!session) throw Object.assign(new Error('Please sign in first.'), { code: DiscardRefusal.NO_SESSION });
    return session;
  }

  return Object.freeze({
    ...actions,
    list: (session) => rows.list(needSession(session)),
    exportDoc: (session, ids, options) => actions.exportDoc(needSession(session), ids, options),
    useExisting: createUseExisting({ driver, outbox, audit, clock }),
  } satisfies SyncProblemsService);
}
