import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import { createOpenHeads } from '../../db/outbox/openHeads.ts';
import { createStatusReader } from './syncStatus.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

let shop: TestShop;
let session: Session | null;
let serverWait: number;
beforeEach(async () => {
  shop = await openTestShop();
  session = shop.ask().session;
  serverWait = 0;
});
afterEach(() => shop.close());

function reader() {
  const read = createStatusReader({
    store: shop.repositories.outbox,
    openHeads: createOpenHeads(shop.database.driver),
    clock: shop.time.clock,
    getSession: () => session,
    serverBackoff: { remainingMs: () => serverWait },
  });
  return () => read('Idle', false);
}

const now = () => shop.time.clock.now();
const row = { entityType: EntityType.Order, op: Op.Create, payloadJson: '{}', userId: 5, businessId: BUSINESS };

function waitUntil(uuid: string, nextAttemptAt: number): void {
  const { outbox } = shop.repositories;
  const id = outbox.rowsOfEntity(uuid)[0]!.id;
  outbox.markRetry(id, { attempts: 1, failures: 1, refusals: 0, nextAttemptAt, lastError: 'Server unavailable' });
}

test('with everything uploaded, the status shows only the wait for the server', () => {
  const empty = { unsent: 0, conflicts: 0, oldestUnsentAt: null, notUploadedAlarm: false, nextRetryAt: null };
  const status = reader();
  expect(status()).toEqual({ state: 'Idle', running: false, ...empty, unsentKinds: { bills: 0, refunds: 0, cash: 0, other: 0 } });
  serverWait = 45 * SECOND;
  expect(status().nextRetryAt).toBe(now() + 45 * SECOND);
});

test('the status counts unsent records by kind, a bill and its waiting change as one', () => {
  const bill = shop.sell();
  shop.queue(EntityType.Order, Op.Update, bill, {});
  shop.queue(EntityType.Refund, Op.Create, randomUUID(), {});
  shop.queue(EntityType.Cash, Op.Create, randomUUID(), {});
  const status = reader();
  expect(status()).toMatchObject({ unsent: 4, unsentKinds: { bills: 1, refunds: 1, cash: 1, other: 0 } });
  shop.queue(EntityType.Shift, Op.Close, randomUUID(), {});
  const entry = shop.queue(EntityType.Ledger, Op.Create, randomUUID(), {});
  shop.repositories.outbox.markConflict(entry, { kind: 'Unknown', message: 'No' });
  expect(status()).toMatchObject({ unsent: 6, conflicts: 1, unsentKinds: { bills: 1, refunds: 1, cash: 1, other: 2 } });
});

test('the next try is due when the wait of the row and the wait for the server are both over', () => {
  const [bill, later] = [shop.sell(), shop.sell()];
  const status = reader();
  expect(status().nextRetryAt).toBeNull();
  waitUntil(bill, now() + 20 * SECOND);
  waitUntil(later, now() + 10 * MINUTE);
  serverWait = 45 * SECOND;
  expect(status().nextRetryAt).toBe(now() + 45 * SECOND);
  waitUntil(bill, now() + 90 * SECOND);
  expect(status().nextRetryAt).toBe(now() + 90 * SECOND);
  serverWait = 0;
  waitUntil(bill, now() + 16 * MINUTE); // set before the clock went back: due at once
  expect(status().nextRetryAt).toBe(now() + 10 * MINUTE);
});

test('a colleague’s bill counts as unsent but sets no next try; without a session every shop counts', () => {
  const { outbox } = shop.repositories;
  outbox.insertIgnore({ ...row, entityUuid: 'colleague', userId: 6, createdAt: now() });
  outbox.insertIgnore({ ...row, entityUuid: 'elsewhere', businessId: 2, createdAt: now() });
  waitUntil('colleague', now() + MINUTE);
  const status = reader();
  expect(status()).toMatchObject({ unsent: 1, nextRetryAt: null });
  session = null;
  expect(status()).toMatchObject({ unsent: 2, nextRetryAt: now() + MINUTE });
});

test('the alarm for unsent bills starts after half an hour, also when the clock is set back meanwhile', async () => {
  shop.sell();
  const status = reader();
  await shop.time.advance(30 * MINUTE - 1);
  expect(status().notUploadedAlarm).toBe(false);
  await shop.time.advance(1);
  expect(status().notUploadedAlarm).toBe(true);

  shop.time.setWall(now() - 5 * 60 * MINUTE);
  expect(status().notUploadedAlarm).toBe(false); // the engine first looked a moment ago
  await shop.time.advance(30 * MINUTE);
  expect(status().notUploadedAlarm).toBe(true);
});
