// Connects all that answers the pages: the local handlers over the account's tables, the router that asks the server for the
// rest, the reports in front of it, and before all of them the record of the cashier's activity.

import type { SessionLostReason } from '../../../contracts/session.ts';
import { ROUTES } from '../../../rules/routes/routeTable.ts';
import { createRouter } from '../../routes/router.ts';
import { createHandlers } from '../../shop/handlerMap.ts';
import { createReportsRouter } from '../../shop/reports/reportsRouter.ts';
import { createStraightBills } from '../../sync/echoes/straightBills.ts';
import { holdSyncLock } from '../../sync/syncLock.ts';
import type { AccountBase } from './accountBase.ts';
import type { BillCopies } from './billCopies.ts';
import { handlerDepsOf } from './handlerDeps.ts';
import type { MasterData } from './masterData.ts';
import { createRequestPath, type RequestPath } from './requestPath.ts';
import type { Upkeep } from './upkeep.ts';
import type { Uploads } from './uploads.ts';

export interface LocalApiDeps {
  readonly base: AccountBase;
  readonly uploads: Uploads;
  readonly copies: Pick<BillCopies, 'cache' | 'serverReceipts'>;
  readonly masterData: Pick<MasterData, 'ownWrites' | 'pull'>;
  readonly upkeep: Pick<Upkeep, 'checkpointer' | 'backup' | 'backupScheduler'>;
  readonly onSessionLost: (reason: SessionLostReason) => void;
}

/** Time from the close of a shift to the check for a pause at the till in which the day's backup can be made. */
const SHIFT_CLOSE_BACKUP_LOOK_MS = 25_000;

export function createLocalApi(deps: LocalApiDeps): RequestPath {
  const { base, uploads, copies, masterData, upkeep, onSessionLost } = deps;
  const { timers, holder, trustedView, businessDate } = base;
  const { isOnline, reachability, scheduler, syncLock, transport } = uploads;

  const handlerDeps = handlerDepsOf(base, (limits) => holdSyncLock(syncLock, { ...limits, timers }));
  const router = createRouter({
    routeTable: ROUTES,
    handlers: createHandlers(handlerDeps),
    transport,
    cache: copies.cache,
    session: holder.get,
    clock: trustedView,
    timers,
    isOnline,
    mistrust: () => reachability.mistrust,
    nudge: scheduler.nudge,
    onSessionLost,
    straightBills: createStraightBills(handlerDeps, {
      transport,
      clock: trustedView,
      nudge: scheduler.nudge,
      requestFullPull: masterData.pull.requestFull,
      keepCopies: copies.serverReceipts.save,
      sleep: base.sleep,
    }),
  });
  const reports = createReportsRouter(router, {
    ...handlerDeps,
    clock: trustedView,
    session: holder.get,
    isOnline,
    toBusinessDate: businessDate,
  });
  return createRequestPath({
    router: reports,
    activity: base.activity,
    clock: base.clock,
    echo: masterData.ownWrites.afterWrite,
    onWrite: upkeep.checkpointer.noteWrite,
    onShiftClosed() {
      upkeep.backup?.onShiftClosed();
      upkeep.backupScheduler?.soon(SHIFT_CLOSE_BACKUP_LOOK_MS);
    },
  });
}
