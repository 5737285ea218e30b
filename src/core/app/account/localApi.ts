// What answers the pages: the local handlers over the account's tables, the router that asks the server for the rest, the reports in
// front of it, and before all of them the watch on the cashier's work.

import type { SessionLostReason } from '../../../contracts/session.ts';
import { ROUTES } from '../../../rules/routes/routeTable.ts';
import { createOpenHeads } from '../../db/outbox/openHeads.ts';
import { createOpenOutboxQuery } from '../../db/outbox/openOutboxQuery.ts';
import { createProductQuery } from '../../db/records/productQuery.ts';
import { createSalesOrderQuery } from '../../db/records/salesOrderQuery.ts';
import { createShiftQuery } from '../../db/records/shiftQuery.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { createRouter } from '../../routes/router.ts';
import { createHandlers } from '../../shop/handlerMap.ts';
import { createReportsRouter } from '../../shop/reports/reportsRouter.ts';
import { holdSyncLock } from '../../sync/syncLock.ts';
import type { AccountBase } from './accountBase.ts';
import type { BillCopies } from './billCopies.ts';
import type { MasterData } from './masterData.ts';
import { createRequestPath, type RequestPath } from './requestPath.ts';
import type { Upkeep } from './upkeep.ts';
import type { Uploads } from './uploads.ts';

export interface LocalApiDeps {
  readonly base: AccountBase;
  readonly uploads: Uploads;
  readonly copies: Pick<BillCopies, 'cache'>;
  readonly masterData: Pick<MasterData, 'ownWrites'>;
  readonly upkeep: Pick<Upkeep, 'checkpointer' | 'backup' | 'backupScheduler'>;
  readonly onSessionLost: (reason: SessionLostReason) => void;
}

/** After a closed shift the day's copy may take the next short pause of the till. */
const SHIFT_CLOSE_BACKUP_LOOK_MS = 25_000;

export function createLocalApi(deps: LocalApiDeps): RequestPath {
  const { base, uploads, copies, masterData, upkeep, onSessionLost } = deps;
  const { driver, repos, clock, timers, holder, trustedView, stockView, moneyDecimals, businessDate } = base;
  const { isOnline, scheduler, syncLock, transport } = uploads;

  const records = {
    repo: repos.entities,
    idMap: repos.idMap,
    outbox: repos.outbox,
    openOutbox: createOpenOutboxQuery(driver),
    openHeads: createOpenHeads(driver),
    moneyDecimals,
  };
  const handlerDeps: HandlerDeps = {
    ...records,
    kv: repos.kv,
    writeTx: repos.outbox.writeWithOutbox,
    stockOf: stockView.stockOf,
    stockDeltasNow: stockView.deltasNow,
    products: createProductQuery(driver),
    salesOrders: createSalesOrderQuery(driver),
    shifts: createShiftQuery(driver),
    lastFullPullStartedAt: base.lastFullPullStartedAt,
    clockLeadMs: () => trustedView.now() - clock.now(),
    // Read at each use: the zone may come with the next sign-in.
    get toBusinessDate() {
      return businessDate();
    },
    get timeZone() {
      return businessDate() ? (base.storedZone() ?? null) : null;
    },
    holdUploads: (limits) => holdSyncLock(syncLock, { ...limits, timers }),
  };
  const router = createRouter({
    routeTable: ROUTES,
    handlers: createHandlers(handlerDeps),
    transport,
    cache: copies.cache,
    session: holder.get,
    clock: trustedView,
    isOnline,
    nudge: scheduler.nudge,
    onSessionLost,
  });
  const reports = createReportsRouter(router, {
    ...records,
    clock: trustedView,
    session: holder.get,
    isOnline,
    toBusinessDate: businessDate,
  });
  return createRequestPath({
    router: reports,
    activity: base.activity,
    echo: masterData.ownWrites.afterWrite,
    onWrite: upkeep.checkpointer.noteWrite,
    onShiftClosed() {
      upkeep.backup?.onShiftClosed();
      upkeep.backupScheduler?.soon(SHIFT_CLOSE_BACKUP_LOOK_MS);
    },
  });
}
