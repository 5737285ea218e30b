// Builds the transport to the server and the uploads that use it. They run in the background while this core holds the account's
// lease, and after a failure of the server they share one wait with all other jobs.

import type { DbLease } from '../../../contracts/entities.ts';
import type { Profile } from '../../../contracts/profile.ts';
import type { SessionLostReason } from '../../../contracts/session.ts';
import type { SyncStatusEvent } from '../../../contracts/syncStatus.ts';
import { Purpose } from '../../../contracts/transport.ts';
import { makeLeaseOwner } from '../../db/dbLease.ts';
import { createOpenHeads } from '../../db/outbox/openHeads.ts';
import { saleEnd, saleStart } from '../../maintenance/saleFlag.ts';
import { type ApiTransport, type BasicPair, createTransport } from '../../net/apiTransport.ts';
import type { HttpClient } from '../../net/httpClient.ts';
import { ConnectivityState, createReachability, probeOnce, type Reachability } from '../../net/reachability.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { createSyncEngine, type SyncEngine } from '../../sync/drain/syncEngine.ts';
import type { SyncStatus } from '../../sync/drain/syncStatus.ts';
import { createSyncLock, type SyncLock } from '../../sync/syncLock.ts';
import { createSender } from '../../sync/uploads/sender.ts';
import { createResolver } from '../../sync/uploads/sendTimeResolver.ts';
import { createSyncScheduler, type DrainScheduler, type SchedulerDeps } from '../background/syncScheduler.ts';
import type { AccountBase } from './accountBase.ts';
import { CoreEvent, type EmitCoreEvent, sessionEndedOf } from './coreEvents.ts';

export interface UploadsDeps {
  readonly base: AccountBase;
  readonly profile: Profile;
  readonly emit: EmitCoreEvent;
  readonly onSessionLost: (reason: SessionLostReason) => void;
  readonly requestFullPull: () => void;
  readonly getBasicAuth?: () => BasicPair | null;
  readonly httpRequest?: HttpClient;
  readonly random?: () => number;
  readonly leaseOwner?: string;
  readonly schedulerOptions?: Pick<SchedulerDeps, 'idleMs' | 'debounceMs' | 'heartbeatMs' | 'probeMs'>;
}

export interface Uploads {
  readonly reachability: Reachability;
  readonly transport: ApiTransport;
  /** Lets the uploads, the writing of a pull and the online reads of the shift's figures take turns. */
  readonly syncLock: SyncLock;
  readonly engine: SyncEngine;
  readonly scheduler: DrainScheduler;
  /** May a request that the user waits for be sent? */
  readonly isOnline: () => boolean;
  readonly isPushEnabled: () => boolean;
  /** Sends the status to pages that open now: the first upload may be a minute away. */
  tellStatus(): void;
}

export function createUploads(deps: UploadsDeps): Uploads {
  const { base, profile, emit, onSessionLost, getBasicAuth } = deps;
  const { repos, clock, timers, log, trusted, holder, activity, turn } = base;
  const isPushEnabled = () => profile.pushEnabled === true;

  const reachability = createReachability();
  reachability.on('state', (state) => emit(CoreEvent.Connectivity, { state }));
  const transport = createTransport({
    profile,
    credentials: {
      getToken: holder.token,
      businessId: () => holder.get()?.businessId,
      getBasicAuth: () => getBasicAuth?.() ?? null,
    },
    clock,
    sleep: base.sleep,
    pause: () => activity.readLane.turn(),
    httpRequest: deps.httpRequest,
    onAnswer(answer, { purpose }) {
      trusted.onAnswer(answer);
      if (purpose !== Purpose.Probe) reachability.onAnswer(answer); // `probeOnce` reports its own answers
    },
    log: (entry) => log('http', { ...entry }),
  });

  function statusEvent(status: SyncStatus): SyncStatusEvent {
    return {
      ...status,
      pushEnabled: isPushEnabled(),
      apiOrigin: profile.apiOrigin,
      ...(trusted.clockSkewMs() !== null && { clockWrong: trusted.isClockWrong() }),
      connectivity: reachability.state,
      pendingBills: quietly(() => repos.outbox.listUnsentBills()) ?? [],
      sessionEnded: sessionEndedOf(holder.get()),
    };
  }

  const resolver = createResolver(repos, deps.requestFullPull);
  const syncLock = createSyncLock();
  const engine = createSyncEngine({
    store: repos.outbox,
    openHeads: createOpenHeads(base.driver),
    sender: createSender({ transport, resolver, moneyDecimals: base.moneyDecimals }),
    resolver,
    syncLock,
    clock,
    random: deps.random,
    getSession: holder.get,
    isPushEnabled,
    log,
    onSessionLost,
    pause: turn,
    onNotice: (notice) => emit(CoreEvent.Notice, notice),
    onStatus: (status) => emit(CoreEvent.Sync, statusEvent(status)),
  });

  const probe = () => probeOnce(transport, reachability);
  reachability.on('serverDoubted', () => void probe().catch(noteLoss));
  const isReachable = () => reachability.state === ConnectivityState.Online;
  const scheduler = createSyncScheduler({
    engine,
    clock,
    log,
    timers,
    lease: leaseBehindCopy(base),
    leaseOwner: deps.leaseOwner ?? makeLeaseOwner(),
    isServerReachable: isReachable,
    probe,
    waitTurn: turn,
    leaseWriteOk: activity.leaseWriteOk,
    ...deps.schedulerOptions,
  });
  reachability.on('serverBack', () => {
    engine.onServerBack();
    scheduler.nudge();
  });

  return Object.freeze({
    reachability,
    transport,
    syncLock,
    engine,
    scheduler,
    isOnline: () => isReachable() || reachability.canTry,
    isPushEnabled,
    tellStatus: () => void quietly(() => emit(CoreEvent.Sync, statusEvent(engine.status()))),
  });
}

/** Writes the lease even while a backup is copied. It counts as a bill, so that the copy stops before its next chunk. */
function leaseBehindCopy({ repos: { lease }, maintenance, saleFlag, clock }: AccountBase): DbLease {
  return Object.freeze<DbLease>({
    acquire: lease.acquire,
    release: lease.release,
    heartbeat(owner, now) {
      if (!maintenance?.copyInFlight) return lease.heartbeat(owner, now);
      saleStart(saleFlag, clock.now());
      try {
        return lease.heartbeat(owner, now);
      } finally {
        saleEnd(saleFlag, clock.now());
      }
    },
  });
}
