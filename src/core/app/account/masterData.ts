// Keeps the server's master data on this computer: full pulls, pulls of the changes, echoes of changes made here, and the stored
// replies of the setup screens.

import type { SessionLostReason } from '../../../contracts/session.ts';
import { ROUTES } from '../../../rules/routes/routeTable.ts';
import { createOpenHeads } from '../../db/outbox/openHeads.ts';
import type { Checkpointer } from '../../maintenance/checkpointer.ts';
import { ConnectivityState } from '../../net/reachability.ts';
import { quietly } from '../../quietly.ts';
import { createCacheRefresher } from '../../sync/cacheRefresher.ts';
import { createOwnWrites, type OwnWrites } from '../../sync/echoes/ownWrites.ts';
import type { ChunkWriter } from '../../sync/pull/chunkedApply.ts';
import { createPullApplier, type PullApplier } from '../../sync/pull/pullApplier.ts';
import { hasSuccessfulFull } from '../../sync/pull/pullMarks.ts';
import { createPullSync, type PullSync } from '../../sync/pull/pullSync.ts';
import { holdSyncLock } from '../../sync/syncLock.ts';
import { GATE_STARVE_QUIET_MS } from '../background/tillActivity.ts';
import type { AccountBase } from './accountBase.ts';
import type { BillCopies } from './billCopies.ts';
import { CoreEvent, type EmitCoreEvent } from './coreEvents.ts';
import type { Uploads } from './uploads.ts';

export interface MasterDataDeps {
  readonly base: AccountBase;
  readonly uploads: Uploads;
  readonly copies: BillCopies;
  readonly checkpointer: Pick<Checkpointer, 'requestSoft'>;
  readonly emit: EmitCoreEvent;
  readonly onSessionLost: (reason: SessionLostReason) => void;
}

export interface MasterData {
  readonly pull: PullSync;
  readonly applier: PullApplier;
  readonly ownWrites: OwnWrites;
}

/** The longest that a chunk waits for its gap between two bills. */
const STARVE_THREAD_WAIT_MS = 2_000;

export function createMasterData({ base, uploads, copies, checkpointer, emit, onSessionLost }: MasterDataDeps): MasterData {
  const { driver, repos, clock, timers, log, holder, activity, trusted, transaction, turn, maintenance, stockView } = base;
  const { transport, engine, scheduler, reachability, syncLock } = uploads;
  const { serverBackoff } = engine;

  const refresher = createCacheRefresher({
    driver,
    cache: copies.cache,
    transport,
    routeTable: ROUTES,
    getSession: holder.get,
    clock: base.trustedView,
    backoff: serverBackoff,
    onSessionLost,
    log,
    pause: turn,
  });

  const isFirstCatalog = firstCatalogOf(base);
  const pullPause = () => (isFirstCatalog() ? activity.readLane : activity.backgroundGate).turn();

  /** Writes a chunk on the maintenance thread: the first catalog at once, and after a long hold already in a short pause. */
  const chunkWriter: ChunkWriter | undefined =
    maintenance === null
      ? undefined
      : (job) => {
          if (isFirstCatalog()) return maintenance.pullChunk({ ...job, quietMs: 0 });
          if (!activity.backgroundGate.starving) return maintenance.pullChunk(job);
          return maintenance.pullChunk({ ...job, quietMs: GATE_STARVE_QUIET_MS, waitMs: STARVE_THREAD_WAIT_MS });
        };
  const applier = createPullApplier({
    driver,
    repos,
    log,
    pause: pullPause,
    checkpoint: checkpointer.requestSoft,
    chunkWriter,
    stockBase: stockView.doneDeltasBefore,
    stockInDoubt: stockView.onTheWay,
    sleep: base.sleep,
  });

  const pull = createPullSync({
    transport,
    syncLock,
    clock,
    timers,
    log,
    applier,
    syncState: repos.syncState,
    trusted,
    getSession: holder.get,
    hasToken: () => Boolean(holder.token()),
    push: () => scheduler.runNow(),
    holdsLease: () => scheduler.holdsLease,
    backoff: serverBackoff,
    isNetworkDown: () => reachability.state === ConnectivityState.Offline,
    onSessionLost,
    cacheRefresher: {
      async refresh(options) {
        const result = await refresher.refresh(options);
        copies.recentBills.run({ force: true });
        return result;
      },
    },
    onStatus: (status) => emit(CoreEvent.Pull, status),
    pause: pullPause,
    transaction,
    afterApply(applied) {
      ownWrites.afterPull(applied);
      if (applied.kind !== 'full') copies.recentBills.run(); // after a full pull the refresh of the replies brings them
    },
  });
  const ownWrites: OwnWrites = createOwnWrites({
    transport,
    applier,
    repos,
    uploads: {
      openHeads: createOpenHeads(driver),
      holdUploads: (limits) => holdSyncLock(syncLock, { ...limits, timers }),
    },
    getSession: holder.get,
    clock,
    requestFullPull: pull.requestFull,
    onChanged: () => emit(CoreEvent.CatalogChanged, null),
    timers,
    log,
  });
  reachability.on('serverBack', pull.onReconnect);
  return Object.freeze({ pull, applier, ownWrites });
}

/**
 * Whether this till still waits for the first catalog of its business. Until then nothing can be sold, but the screens keep
 * asking for the items, which counts as activity of the cashier and would hold the pull up; so this one pull only waits for a
 * bill.
 */
function firstCatalogOf({
  driver,
  repos: { syncState },
  holder,
}: Pick<AccountBase, 'driver' | 'repos' | 'holder'>): () => boolean {
  let known: { readonly businessId: number | null; readonly isFirst: boolean } | null = null; // null until the first question

  function holdsNothing(businessId: number | null): boolean {
    const sql = 'SELECT 1 FROM entity_product WHERE businessId IS ? AND deleted = 0 LIMIT 1';
    return driver.get(sql, [businessId]) === undefined;
  }

  return () => {
    const businessId = holder.get()?.businessId ?? null;
    const wasFirst = known?.businessId === businessId ? known.isFirst : null;
    if (wasFirst === false) return false;
    const isFirst = quietly(() => !hasSuccessfulFull(syncState, businessId) && (wasFirst ?? holdsNothing(businessId))) ?? false;
    known = { businessId, isFirst };
    return isFirst;
  };
}
