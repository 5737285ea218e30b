// A till that sells through its own handlers and uploads to the sandbox over real HTTP. Time stands still until a test moves it,
// for the till and the cloud.
//
//   const till = await openUploadingTill();
//   await till.counter.ask('POST', '/v3/Sales/Order/Create', cartBody(...));
//   await till.uploadAll();                                     // lets time pass until nothing is uploaded any more
//   await till.onCloud('order', uuid);
//   await till.close();

import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { Entity } from '../../src/contracts/entities.ts';
import type { OutboxRow } from '../../src/contracts/outbox.ts';
import type { Session } from '../../src/contracts/session.ts';
import { createMoneyDecimals } from '../../src/core/app/account/moneyDecimals.ts';
import { createOpenHeads } from '../../src/core/db/outbox/openHeads.ts';
import { settingKeyOf } from '../../src/core/db/records/settings.ts';
import { type ApiTransport, createTransport } from '../../src/core/net/apiTransport.ts';
import { createHandlers } from '../../src/core/shop/handlerMap.ts';
import { createSyncEngine, type SyncEngine, type SyncEngineOptions } from '../../src/core/sync/drain/syncEngine.ts';
import { createSyncLock } from '../../src/core/sync/syncLock.ts';
import { createSender, type UploadSender } from '../../src/core/sync/uploads/sender.ts';
import { createResolver } from '../../src/core/sync/uploads/sendTimeResolver.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { type Counter, counterOf } from './counterOf.ts';
import { openTestShop, type TestShop } from './openTestShop.ts';
import { signInTo } from './signInTo.ts';

export interface UploadingTill {
  readonly shop: TestShop;
  readonly cloud: Sandbox;
  readonly transport: ApiTransport;
  readonly sender: UploadSender;
  readonly engine: SyncEngine;
  readonly counter: Counter;
  /** Read at each use; a test may end the session or replace it. */
  session: Session | null;
  readonly logged: [event: string, data: unknown][];
  /** Another engine over the same database, as after a restart. */
  engineWith(options?: Partial<SyncEngineOptions>): SyncEngine;
  signIn(email?: string): Promise<void>;
  fault(match: JsonRecord, deed: JsonRecord, more?: JsonRecord): Promise<void>;
  uploadAll(engine?: SyncEngine): Promise<void>;
  open(): OutboxRow[];
  /** The record as the cloud has stored it, or null. */
  onCloud(kind: string, uuid: string): Promise<(JsonRecord & { readonly fields: JsonRecord }) | null>;
  close(): Promise<void>;
}

const LONGEST_WAIT_MS = 15 * 60_000;
const MOST_DRAINS = 60;

export async function openUploadingTill(options: Partial<SyncEngineOptions> = {}): Promise<UploadingTill> {
  const shop = await openTestShop();
  const { time, repositories, database } = shop;
  const cloud = await startSandbox({ seed: 0, now: () => time.clock.now() });
  let token: string | null = null;
  const transport = createTransport({
    profile: { apiOrigin: cloud.origin, apiBasePath: '', pushEnabled: true, allowedOrigins: [cloud.origin] },
    credentials: { getToken: () => token, getBasicAuth: () => cloud.pair },
    clock: time.clock,
    sleep: async () => {},
  });
  const resolver = createResolver(repositories);
  const moneyDecimals = createMoneyDecimals(repositories, () => till.session?.businessId ?? null);
  const sender = createSender({ transport, resolver, moneyDecimals });
  const logged: UploadingTill['logged'] = [];
  const engineWith: UploadingTill['engineWith'] = (more) =>
    createSyncEngine({
      store: repositories.outbox,
      openHeads: createOpenHeads(database.driver),
      sender,
      resolver,
      syncLock: createSyncLock(),
      clock: time.clock,
      getSession: () => till.session,
      isPushEnabled: () => true,
      random: () => 0,
      log: (event, data) => logged.push([event, data]),
      ...options,
      ...more,
    });

  async function signIn(email?: string): Promise<void> {
    till.session = await signInTo(
      transport,
      (granted) => {
        token = granted;
      },
      email,
    );
  }

  const till: Omit<UploadingTill, 'engine' | 'counter'> & { engine?: SyncEngine; counter?: Counter } = {
    shop,
    cloud,
    transport,
    sender,
    session: null,
    logged,
    engineWith,
    signIn,
    open: () => repositories.outbox.listOpen(),
    async fault(match, deed, more) {
      await cloud.steer('POST', '/faults', { match, do: deed, ...more });
    },
    async uploadAll(engine = till.engine) {
      for (let drains = 0; drains < MOST_DRAINS; drains += 1) {
        const report = await engine?.drain();
        if (report?.result !== 'Retry') return;
        const { nextRetryAt } = engine!.status();
        const now = time.clock.now();
        await time.advance(Math.min(LONGEST_WAIT_MS, Math.max(1000, (nextRetryAt ?? now) - now)));
      }
      throw new Error(`still not uploaded: ${till.open().map(({ entityType, lastError }) => `${entityType} ${lastError}`)}`);
    },
    async onCloud(kind, uuid) {
      const record = await cloud.steer('GET', `/state?kind=${kind}&uuid=${uuid}`).catch(() => null);
      return isRecord(record) && isRecord(record.fields) ? { ...record, fields: record.fields } : null;
    },
    async close() {
      await till.engine?.whenIdle();
      await cloud.stop();
      database.close();
    },
  };

  await signIn();
  const { details: settings } = await transport.send({ method: 'GET', path: '/v1/Business/Setting', purpose: 'online' });
  const businessId = till.session?.businessId ?? null;
  for (const setting of recordsOf(settings)) {
    repositories.entities.upsertFromServer(Entity.Setting, {
      uuid: settingKeyOf(businessId, String(setting.name)),
      serverId: null,
      businessId,
      json: setting,
    });
  }
  const engine = engineWith();
  const counter = counterOf(shop, createHandlers({ ...shop.deps, moneyDecimals }), till.session ?? {});
  return Object.assign(till, { engine, counter });
}
