// Creates what all parts of a data core share: the account's database and its repositories, the clocks, the record of the
// cashier's activity, the maintenance thread, and the session.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { businessDateFormatter, TIME_ZONE_KEY } from '../../../rules/session/businessDate.ts';
import { createTrustedClock, type TrustedClock } from '../../clock/trustedClock.ts';
import { createRepositories, type Repositories } from '../../db/repositories.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import {
  createMaintenanceThread,
  type MaintenanceThread,
  type MaintenanceThreadDeps,
} from '../../maintenance/maintenanceThread.ts';
import { createSaleFlag, type SaleFlag } from '../../maintenance/saleFlag.ts';
import { createSessionHolder, type SessionHolder } from '../../session/sessionHolder.ts';
import { createStockView, type StockView } from '../../shop/products/stockView.ts';
import { withDamageWatch } from '../../storage/damage.ts';
import { migrate } from '../../storage/migrations.ts';
import { withSlowSqlLog } from '../../storage/slowSql.ts';
import { createDeferredKv, type DeferredKv } from '../background/deferredKv.ts';
import { createTillActivity, type TillActivity, WRITE_GATE_QUIET_MS } from '../background/tillActivity.ts';
import { createMoneyDecimals } from './moneyDecimals.ts';

export interface AccountBaseDeps {
  readonly driver: StorageDriver;
  /** False when the database was migrated as it was opened. */
  readonly migrate: boolean;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly log: Log;
  /** False = everything runs on the data worker's own connection. */
  readonly maintenanceThread: boolean;
  readonly maintenanceSlowMs?: number;
  readonly startMaintenance?: MaintenanceThreadDeps['startThread'];
  /** Called each time that a statement finds the file damaged. */
  readonly onDamage?: () => void;
}

export interface AccountBase {
  readonly driver: StorageDriver;
  /** True once a statement of this run has found the file damaged. */
  readonly isDamaged: () => boolean;
  readonly repos: Repositories;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly log: Log;
  readonly sleep: (ms: number) => Promise<void>;
  readonly transaction: <T>(fn: () => T) => T;
  readonly saleFlag: SaleFlag;
  readonly maintenance: MaintenanceThread | null;
  readonly activity: TillActivity;
  /** Settles when a background write may start. */
  readonly turn: () => Promise<void>;
  readonly deferredKv: DeferredKv;
  readonly trusted: TrustedClock;
  /** The clock of the handlers and of all that is shown: its wall time is the trusted one. */
  readonly trustedView: Clock;
  readonly holder: SessionHolder;
  readonly moneyDecimals: () => number;
  readonly stockView: StockView;
  /** The time zone as it was stored, not checked. */
  readonly storedZone: () => string | undefined;
  /** The formatter of the shop's days; undefined while its zone is unknown. */
  readonly businessDate: () => ((ms: number) => string) | undefined;
  /** When the last full pull began, epoch ms; null before the first. */
  readonly lastFullPullStartedAt: () => number | null;
}

export function openAccountBase(deps: AccountBaseDeps): AccountBase {
  const { clock, timers, log } = deps;
  let isDamaged = false;
  const watched = withDamageWatch(deps.driver, () => {
    isDamaged = true;
    deps.onDamage?.();
  });
  const driver = withSlowSqlLog(watched, log);
  if (deps.migrate) migrate(driver);
  const repos = createRepositories(driver, { clock });
  const transaction = <T>(fn: () => T) => driver.transaction(fn);

  const saleFlag = createSaleFlag(clock.now());
  const spec = deps.maintenanceThread ? driver.maintenanceSpec() : undefined;
  const maintenance = spec
    ? createMaintenanceThread({
        spec,
        flag: saleFlag,
        log,
        slowMs: deps.maintenanceSlowMs,
        quietMs: WRITE_GATE_QUIET_MS, // a step there disturbs a bill as much as a write here
        startThread: deps.startMaintenance,
      })
    : null;
  const activity = createTillActivity({ clock, timers, flag: saleFlag, maintenance: () => maintenance });
  const turn = () => activity.backgroundGate.turn();

  const deferredKv = createDeferredKv({ store: repos.kv, transaction, turn, timers, log });
  const trusted = createTrustedClock({ clock, store: deferredKv });
  const stockView = createStockView({
    driver,
    repos,
    log,
    defer: (step) => void activity.readLane.turn().then(step),
  });

  const holder = createSessionHolder(repos);
  const storedZone = () => repos.kv.get(TIME_ZONE_KEY);
  return Object.freeze({
    driver,
    isDamaged: () => isDamaged,
    repos,
    clock,
    timers,
    log,
    sleep: (ms: number) => new Promise<void>((resolve) => void timers.setTimeout(resolve, ms)),
    transaction,
    saleFlag,
    maintenance,
    activity,
    turn,
    deferredKv,
    trusted,
    trustedView: Object.freeze({ now: () => trusted.trustedNow(), elapsed: () => clock.elapsed() }),
    holder,
    moneyDecimals: createMoneyDecimals(repos, () => holder.get()?.businessId ?? null),
    stockView,
    storedZone,
    businessDate: businessDateOf(storedZone),
    lastFullPullStartedAt() {
      const startedAt = Number(repos.syncState.get(PULL_STARTED_KEY));
      return Number.isFinite(startedAt) && startedAt > 0 ? startedAt : null;
    },
  });
}

/** A formatter costs far more to make than to use, so it is kept until another zone is stored. */
function businessDateOf(storedZone: () => string | undefined): AccountBase['businessDate'] {
  let zone: string | undefined;
  let format: ((ms: number) => string) | undefined;
  return () => {
    const stored = storedZone();
    if (stored !== zone) {
      zone = stored;
      format = businessDateFormatter(stored);
    }
    return format;
  };
}
