// How fast waiting bills are uploaded over an ordinary connection: compares the drain, which marks each row before sending,
// records it afterwards and lets the cashier's work go first, with a loop that only sends the same requests. The cloud answers
// after 60 ms and runs in its own process.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import type { Bench } from '../../scripts/runBenches.ts';
import { systemClock } from '../../src/contracts/clock.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { EntityType, Op } from '../../src/contracts/outbox.ts';
import { createTillActivity } from '../../src/core/app/background/tillActivity.ts';
import { backgroundTimers } from '../../src/core/clock/backgroundTimers.ts';
import { createOpenHeads } from '../../src/core/db/outbox/openHeads.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { createSaleFlag } from '../../src/core/maintenance/saleFlag.ts';
import { createTransport } from '../../src/core/net/apiTransport.ts';
import { createSyncEngine } from '../../src/core/sync/drain/syncEngine.ts';
import { createSyncLock } from '../../src/core/sync/syncLock.ts';
import { createSender } from '../../src/core/sync/uploads/sender.ts';
import { createResolver } from '../../src/core/sync/uploads/sendTimeResolver.ts';
import { type CartBody, sampleBill } from '../support/cart.ts';
import { openTestDatabase } from '../support/openTestDatabase.ts';
import { signInTo } from '../support/signInTo.ts';

const ANSWER_MS = 60;
const BILLS = 25; // of one round
const ROUNDS = 10;
const MOST = 1 / 0.6; // at least 0.6 times as fast as the loop that only sends
const SANDBOX = fileURLToPath(new URL('../../sandbox/main.ts', import.meta.url));

async function startCloud() {
  const cloud = spawn(process.execPath, [SANDBOX, '--port', '0', '--seed', '0'], { stdio: ['ignore', 'pipe', 'inherit'] });
  const [told] = await once(cloud.stdout, 'data');
  const [, origin = '', control = ''] = /cloud: (\S+)\s+\(control: ([^)]+)\)/.exec(String(told)) ?? [];
  await fetch(`${control}/faults`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ match: { entity: 'order' }, times: 0, do: { kind: 'slow', ms: ANSWER_MS, when: 'before' } }),
  });
  return { origin, stop: () => cloud.kill() };
}

export default async function uploads(bench: Bench): Promise<void> {
  const cloud = await startCloud();
  await measure(bench, cloud.origin).finally(cloud.stop);
}

async function measure(bench: Bench, apiOrigin: string): Promise<void> {
  const database = await openTestDatabase();
  const repositories = createRepositories(database.driver);
  const { outbox, entities } = repositories;
  let token = '';
  const transport = createTransport({
    profile: { apiOrigin, apiBasePath: '', pushEnabled: true, allowedOrigins: [apiOrigin] },
    credentials: { getToken: () => token, getBasicAuth: () => ({ username: 'any', password: 'any' }) },
  });
  const session = await signInTo(transport, (granted) => {
    token = granted;
  });
  const { businessId, userId } = session;
  const activity = createTillActivity({
    clock: systemClock,
    timers: backgroundTimers,
    flag: createSaleFlag(0),
    maintenance: () => null,
  });
  const resolver = createResolver(repositories);
  const engine = createSyncEngine({
    store: outbox,
    openHeads: createOpenHeads(database.driver),
    sender: createSender({ transport, resolver, moneyDecimals: () => 2 }),
    resolver,
    syncLock: createSyncLock(),
    clock: systemClock,
    getSession: () => session,
    isPushEnabled: () => true,
    pause: activity.backgroundGate.turn,
  });

  let made = 0;
  const newBills = (): CartBody[] =>
    Array.from({ length: BILLS }, () => {
      made += 1;
      return sampleBill(String(made));
    });

  function sell(bill: CartBody): void {
    outbox.writeWithOutbox(() => {
      entities.putLocal(Entity.SalesOrder, bill.uuid, bill, { businessId });
      const row = { entityType: EntityType.Order, entityUuid: bill.uuid, op: Op.Create, userId, businessId };
      return { value: null, outbox: { ...row, payloadJson: JSON.stringify(bill), createdAt: Date.now() } };
    });
  }

  async function timed(work: () => Promise<void>) {
    const began = performance.now();
    await work();
    return { ms: performance.now() - began };
  }

  await bench.compare({
    figure: `The drain of ${BILLS} bills, answered after ${ANSWER_MS} ms`,
    run() {
      for (const bill of newBills()) sell(bill);
      return timed(async () => {
        const { delivered } = await engine.drain();
        if (delivered !== BILLS) throw new Error(`${delivered} of ${BILLS} bills went up`);
      });
    },
    limit: 'a bare loop of the same requests',
    runLimit() {
      const bodies = newBills();
      return timed(async () => {
        for (const body of bodies) {
          const { ok } = await transport.send({ method: 'POST', path: '/v3/Sales/Order/Create', body, purpose: 'push' });
          if (!ok) throw new Error('a bill was refused');
        }
      });
    },
    rounds: ROUNDS,
    most: MOST,
  });
  database.close();
}
