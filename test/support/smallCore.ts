// The data core of one account as far as signing in and out needs it: real repositories, router, transport and uploads, without the
// pull, the maintenance and the schedules around them.

import { systemClock } from '../../src/contracts/clock.ts';
import type { Profile } from '../../src/contracts/profile.ts';
import type { StorageDriver } from '../../src/contracts/storageDriver.ts';
import { TIME_ZONE_KEY } from '../../src/core/app/businessDate.ts';
import { createResolver } from '../../src/core/app/sendTimeResolver.ts';
import { createSessionHolder } from '../../src/core/app/sessionHolder.ts';
import { createWorkerServices } from '../../src/core/app/workerServices.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { type BasicPair, createTransport } from '../../src/core/net/apiTransport.ts';
import type { HttpClient } from '../../src/core/net/httpClient.ts';
import { createHandlers } from '../../src/core/routes/handlers/handlerMap.ts';
import { createRouter } from '../../src/core/routes/router.ts';
import { ROUTES } from '../../src/core/routes/rules/routeTable.ts';
import type { SessionCore } from '../../src/core/session/sessionCore.ts';
import { createSyncEngine } from '../../src/core/sync/drainEngine.ts';
import { createSender } from '../../src/core/sync/sender.ts';

export interface SmallCoreOptions {
  readonly driver: StorageDriver;
  readonly profile: Profile;
  readonly pair: BasicPair | null;
  readonly httpRequest?: HttpClient;
  readonly log: (event: string, data?: unknown) => void;
}

export function createSmallCore({ driver, profile, pair, httpRequest, log }: SmallCoreOptions): SessionCore {
  const repos = createRepositories(driver);
  const holder = createSessionHolder(repos);
  const transport = createTransport({
    profile,
    credentials: { getToken: holder.token, getBasicAuth: () => pair },
    sleep: async () => {},
    httpRequest,
    log: (entry) => log('http', entry),
  });
  const resolver = createResolver(repos);
  const engine = createSyncEngine({
    store: repos.outbox,
    sender: createSender({ transport, resolver }),
    resolver,
    clock: systemClock,
    getSession: holder.get,
    isPushEnabled: () => profile.pushEnabled,
    onSessionLost: holder.lost,
    log,
  });
  const router = createRouter({
    handlers: createHandlers({
      repo: repos.entities,
      idMap: repos.idMap,
      outbox: repos.outbox,
      kv: repos.kv,
      writeTx: repos.outbox.writeWithOutbox,
    }),
    transport,
    cache: repos.cache,
    session: holder.get,
    clock: systemClock,
    onSessionLost: holder.lost,
  });
  return {
    driver,
    repos,
    transport,
    session: {
      get: holder.get,
      isActive: () => holder.get()?.state === 'active',
      async signIn(session, token, { timeZone } = {}) {
        const result = holder.signIn(session, token);
        if (result.ok && timeZone) repos.kv.set(TIME_ZONE_KEY, timeZone);
        if (result.ok && result.resume) await engine.resume();
        return result;
      },
      signOut: holder.signOut,
      lost: holder.lost,
    },
    services: createWorkerServices({
      router,
      engine,
      kv: repos.kv,
      outbox: repos.outbox,
      getSession: holder.get,
      profile,
      routeTable: ROUTES,
      transaction: (fn) => driver.transaction(fn),
    }),
    pull: { cancelRunning() {}, releaseHold() {} },
    start() {},
    async close() {
      await engine.cancel();
      driver.close();
    },
  };
}
