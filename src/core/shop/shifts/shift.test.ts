import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { ConflictKind, EntityType, Op } from '../../../contracts/outbox.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { isRecord, type JsonRecord, parseRecord, utcStamp } from '../../../rules/values.ts';
import { type HandlerDeps, isPassThrough } from '../../routes/handlerTypes.ts';
import { createCashCreate } from './cash.ts';
import { serverShiftFiguresOf } from './serverShift.ts';
import { createShiftClose, createShiftCreate } from './shift.ts';
import { createShiftCurrent, SHIFT_FIGURES_MISSING } from './shiftCurrent.ts';

let shop: TestShop;
let deps: HandlerDeps;
beforeEach(async () => {
  shop = await openTestShop();
  deps = { ...shop.deps, holdUploads: async () => () => {} };
});
afterEach(() => shop.close());

const open = (body: JsonRecord = {}) =>
  createShiftCreate(deps)(shop.ask({ body: { uuid: randomUUID(), cashOnStart: 50, ...body } }));
const close = (uuid: unknown, body: JsonRecord = {}) =>
  createShiftClose(deps)(shop.ask({ body: { uuid, cashOnEnd: 70, ...body } }));
const shiftRow = (uuid: string) => deps.repo.getByUuid(Entity.Shift, uuid);
const shiftJson = (uuid: string) => parseRecord(shiftRow(uuid)?.json);
const rowOf = (uuid: string, op: Op) => deps.outbox.rowsOfEntity(uuid).find((row) => row.op === op);
const now = () => utcStamp(shop.time.clock.now());

function opened(body: JsonRecord = {}): string {
  const uuid = randomUUID();
  expect(open({ uuid, ...body })).toMatchObject({ data: { code: '0' } });
  return uuid;
}

const detailOf = (reply: RouterReply): JsonRecord => {
  if (!reply.ok || !isRecord(reply.data) || !isRecord(reply.data.shift)) throw new Error(JSON.stringify(reply));
  return reply.data.shift;
};

async function readOffline(): Promise<RouterReply> {
  const answer = await createShiftCurrent(deps)(shop.ask({ online: false }));
  if (isPassThrough(answer)) throw new Error('asked the server while offline');
  return answer;
}

const NONE_OPEN = { code: -1, message: 'Shift does not exist' };

/**
 * Plays the router: the server answers with this shift (null: none is open) after `meanwhile`, or not at all when `shift` is left
 * out.
 */
async function readOnline(shift?: JsonRecord | null, meanwhile: () => void = () => {}): Promise<RouterReply> {
  const answer = await createShiftCurrent(deps)(shop.ask());
  if (!isPassThrough(answer) || !answer.merge || typeof answer.fallback !== 'function') throw new Error('did not ask the server');
  await shop.time.advance(100);
  meanwhile();
  if (shift === undefined) return answer.fallback()!;
  const data = shift === null ? NONE_OPEN : { code: '0', message: 'Success', shift };
  return answer.merge({ ok: true, data, meta: { source: 'network' } })!;
}

describe('opening and closing', () => {
  test('a user can have one open shift, and the next opening is uploaded after the last close', async () => {
    const first = opened({ cashOnEnd: 5, isClosed: true }); // a closed shift can't be opened by its own request
    expect(open()).toMatchObject({ data: { code: -1, message: expect.stringContaining('already has a shift open') } });
    const again = open({ uuid: first });
    expect(again).toMatchObject({ data: { code: '0', details: { id: -1 } } });

    expect(close(first)).toMatchObject({ data: { code: '0', details: { id: -1 } } });
    expect(close(first, { cashOnEnd: 1 })).toMatchObject({ data: { code: '0', details: { id: -1 } } });
    expect(shiftJson(first)).toMatchObject({ cashOnStart: 50, cashOnEnd: 70, shiftNumber: 1, reason: null });
    await shop.time.advance(1000);
    const second = opened();
    expect(rowOf(second, Op.Create)?.dependsOnUuids).toBe(`after:${first}`);
    expect(shiftJson(second).shiftNumber).toBe(2);

    close(second);
    shop.deliver(second);
    shop.deliver(second, Op.Close);
    expect(rowOf(opened(), Op.Create)?.dependsOnUuids).toBe('');
  });

  test('the upload of a close waits for all sales, refunds and cash movements of its shift', () => {
    const shiftUUID = opened();
    const uploaded = shop.sell({ shiftUUID });
    shop.deliver(uploaded);
    const bill = shop.sell({ shiftUUID });
    shop.sell({ shiftUUID: randomUUID() });
    const held = shop.sell({ shiftUUID });
    deps.outbox.updatePayloadIfWaiting(rowOf(held, Op.Create)!.id, JSON.stringify({ uuid: held, netPrice: 3 }));
    const refund = randomUUID();
    shop.queue(EntityType.Refund, Op.Create, refund, { request: { shiftUUID } });
    const cash = randomUUID();
    createCashCreate(deps)(shop.ask({ body: { uuid: cash, type: 2, amount: 5 } }));
    close(shiftUUID);
    expect(rowOf(shiftUUID, Op.Close)?.dependsOnUuids.split(',').sort()).toEqual([shiftUUID, bill, held, refund, cash].sort());
  });

  test('only a stored shift of this business can be closed', () => {
    const elsewhere = randomUUID();
    deps.repo.putLocal(Entity.Shift, elsewhere, { uuid: elsewhere }, { businessId: BUSINESS + 1 });
    const discarded = opened();
    deps.repo.markDeleted(Entity.Shift, discarded);
    for (const uuid of [randomUUID(), elsewhere, discarded, null]) {
      expect(close(uuid)).toMatchObject({ data: { code: -1, message: 'Unable to find shift details' } });
    }
  });
});

describe('the register', () => {
  const shiftUUID = randomUUID();
  const includesUnsent = { stripChecked: true, notUploaded: null, unsentIncluded: true };
  const serverShift = (uuid: string, shift: JsonRecord = {}): JsonRecord => ({
    uuid,
    serverId: 9,
    shiftNumber: 17,
    shiftOpenedUser: 'Asha',
    shiftOpenedAtUtc: '2026-01-05T08:00:00Z',
    cashOnStart: 50,
    totalNetSale: 200,
    item: [],
    ...shift,
  });

  test('answers from this computer without the internet', async () => {
    expect(await readOffline()).toEqual({
      ok: true,
      data: { code: -1, message: 'Shift does not exist', shift: {} },
      meta: { source: 'local' },
    });
    deps = { ...deps, toBusinessDate: () => '2026-01-06', timeZone: 'Asia/Kolkata', moneyDecimals: () => 3 };
    const uuid = opened({ openedDate: '2026-01-05 20:00:00' });
    shop.sell({ shiftUUID: uuid, netPrice: 12.125 });
    const reply = await readOffline();
    expect(reply).toMatchObject({ meta: includesUnsent });
    expect(detailOf(reply)).toMatchObject({
      serverId: 0,
      shiftExist: true,
      shiftOpenedDate: '2026-01-06',
      shiftOpenedAtUtc: '2026-01-05T20:00:00.000Z',
      totalNetSale: 12.125,
      totalExpectedCashAmount: 62.125,
      desktopMoneyDecimals: 3,
      desktopTimeZone: 'Asia/Kolkata',
    });
  });

  test("shows the server's figures, and adds only what the server didn't have", async () => {
    const uuid = opened({ openedDate: '2026-01-05 08:00:00' });
    shop.deliver(uuid);
    const counted = shop.sell({ shiftUUID: uuid, netPrice: 200 });
    shop.deliver(counted);
    await shop.time.advance(1000);
    const settled = await readOnline(serverShift(uuid));
    expect(detailOf(settled)).toMatchObject({ totalNetSale: 200 });
    expect(detailOf(settled)).not.toHaveProperty('desktopFigures');

    shop.sell({ shiftUUID: uuid, netPrice: 30 });
    const withUnsent = await readOnline(serverShift(uuid), () => void shop.sell({ shiftUUID: uuid, netPrice: 5 }));
    expect(withUnsent).toMatchObject({ meta: { source: 'network', ...includesUnsent } });
    expect(detailOf(withUnsent)).toMatchObject({ totalNetSale: 235, desktopFigures: 'server+local', shiftNumber: 17 });

    // The server is gone: its last figures, our bills since, and the number and name that it gave.
    expect(detailOf(await readOnline())).toMatchObject({ totalNetSale: 235, shiftNumber: 17, shiftOpenedUser: 'Asha' });
    expect(detailOf(await readOffline())).toMatchObject({ totalNetSale: 235 });
    close(uuid);
    expect(serverShiftFiguresOf(deps, BUSINESS, uuid)).toBeNull();
  });

  test('counts a payment once when its comment is edited, and not at all after it is deleted here', async () => {
    const uuid = opened({ openedDate: '2026-01-05 08:00:00' });
    shop.deliver(uuid);
    const payment = randomUUID();
    const entry = { uuid: payment, userId: 5, type: 1, amount: 40, paymentTypeId: 2, createdDate: now() };
    deps.repo.putLocal(Entity.LedgerEntry, payment, entry, { businessId: BUSINESS });
    shop.queue(EntityType.Ledger, Op.Create, payment, entry);
    shop.deliver(payment);
    await shop.time.advance(1000);
    const told = serverShift(uuid, { totalCashIn: 40, totalExpectedCashAmount: 90 });
    const readBoth = async () =>
      [await readOnline(told), await readOffline()].map((reply) => detailOf(reply).totalExpectedCashAmount);
    expect(await readBoth()).toEqual([90, 90]);
    shop.queue(EntityType.Ledger, Op.Update, payment, { comment: 'By hand' });
    expect(await readBoth()).toEqual([90, 90]);
    shop.deliver(payment, Op.Update);
    expect(detailOf(await readOffline())).toMatchObject({ totalExpectedCashAmount: 90 });
    deps.repo.markDeleted(Entity.LedgerEntry, payment);
    shop.queue(EntityType.Ledger, Op.Delete, payment, {});
    expect(await readBoth()).toEqual([50, 50]);
  });

  test('takes over a shift that is open on the server; one closed here comes back only after its close was discarded', async () => {
    const uuid = randomUUID();
    expect(detailOf(await readOnline(serverShift(uuid)))).toMatchObject({ uuid, shiftOpenedUser: 'Asha' });
    expect(shiftRow(uuid)).toMatchObject({ serverId: 9, localOnly: 0 });
    expect(deps.outbox.rowsOfEntity(uuid)).toEqual([]);
    expect(open()).toMatchObject({ data: { code: -1 } });

    close(uuid);
    expect(await readOnline(serverShift(uuid))).toMatchObject({ data: { message: 'Shift does not exist' } });
    const here = opened();
    expect(detailOf(await readOnline(serverShift(uuid)))).toMatchObject({
      uuid: here,
      desktopServerOpenShift: { uuid, shiftNumber: 17 },
    });
    expect(detailOf(await readOnline({ uuid: "' OR 1=1" }))).toMatchObject({ uuid: here });

    deps.outbox.deleteUnsentRows([rowOf(uuid, Op.Close)!.id]);
    close(here);
    expect(detailOf(await readOnline(serverShift(uuid)))).toMatchObject({ uuid });
    close(uuid);
    expect(rowOf(uuid, Op.Close)).toBeDefined();
  });

  test('is closed when the server still has no open shift after a minute, even with a refused bill in it', async () => {
    const uuid = opened();
    shop.deliver(uuid);
    const refused = rowOf(shop.sell({ shiftUUID: uuid }), Op.Create)!;
    deps.outbox.markConflict(refused.id, { kind: ConflictKind.Validation, message: 'The tax is wrong.' }); // may wait for ever
    expect(detailOf(await readOnline(null))).toMatchObject({ uuid }); // the server may be late
    await shop.time.advance(60_000);
    expect(await readOnline(null)).toMatchObject({ data: NONE_OPEN });
    expect(close(uuid)).toMatchObject({ data: NONE_OPEN });
  });

  test('stays open when a slow answer from before its opening says that no shift is open', async () => {
    const slow = await createShiftCurrent(deps)(shop.ask());
    await shop.time.advance(1000);
    const uuid = opened();
    shop.deliver(uuid);
    await readOnline(serverShift(uuid));
    if (!isPassThrough(slow)) throw new Error('did not ask the server');
    slow.merge?.({ ok: true, data: { code: -1, message: 'Shift does not exist' }, meta: { source: 'network' } });
    expect(detailOf(await readOffline())).toMatchObject({ uuid });
  });

  test('pauses the uploads while the server adds up the shift, and resumes them whatever it answers', async () => {
    let held = 0;
    deps = {
      ...deps,
      holdUploads: async ({ waitMs, maxHoldMs }) => {
        expect([waitMs, maxHoldMs]).toEqual([3000, 6000]);
        held += 1;
        return () => {
          held -= 1;
        };
      },
    };
    const uuid = opened();
    const whileHeld = () => expect(held).toBe(1);
    expect(detailOf(await readOnline(serverShift(uuid), whileHeld))).not.toHaveProperty('desktopUploadsNotHeld');
    expect(held).toBe(0);
    await readOnline(undefined, whileHeld);
    expect(held).toBe(0);
    deps = { ...deps, holdUploads: () => Promise.reject(new Error('no lock')) };
    shop.deliver(uuid);
    await shop.time.advance(1);
    expect(detailOf(await readOnline(serverShift(uuid)))).toMatchObject({ desktopUploadsNotHeld: true });
  });

  test.each([
    ['a few bills', 20, 3000],
    ['uploads that take longer than a cashier waits', 21, 0],
  ])('decides how long to wait for %s', async (_, bills, waitMs) => {
    const waits: number[] = [];
    deps = {
      ...deps,
      async holdUploads(limits) {
        waits.push(limits.waitMs);
        return null;
      },
    };
    for (let bill = 0; bill < bills; bill += 1) shop.sell();
    await createShiftCurrent(deps)(shop.ask());
    expect(waits).toEqual([waitMs]);
  });

  describe('while the uploads catch up', () => {
    const refuseHold = () => {
      deps = { ...deps, holdUploads: async () => null };
    };
    const loseAnswer = (uuid: string) => {
      const { id } = rowOf(uuid, Op.Create)!;
      deps.outbox.markInFlight(id);
      const counters = { attempts: 1, failures: 0, refusals: 0, nextAttemptAt: 0 };
      deps.outbox.markRetry(id, { ...counters, lastError: 'Offline' });
    };

    test.each<[string, (bill: string) => Promise<RouterReply>]>([
      [
        'a bill that waits behind others',
        async () => {
          refuseHold();
          return (await createShiftCurrent(deps)(shop.ask())) as RouterReply;
        },
      ],
      [
        'a bill that is uploaded while the server sums',
        (bill) => readOnline(serverShift(shiftUUID, { totalNetSale: 230 }), () => void shop.deliver(bill)),
      ],
      [
        'a bill whose upload was never answered',
        (bill) => {
          loseAnswer(bill);
          return readOnline(serverShift(shiftUUID, { totalNetSale: 230 }));
        },
      ],
    ])('counts %s once, at first and after its upload', async (_, read) => {
      opened({ uuid: shiftUUID, openedDate: '2026-01-05 08:00:00' });
      shop.deliver(shiftUUID);
      await shop.time.advance(1000);
      await readOnline(serverShift(shiftUUID, { totalNetSale: 200 }));
      await shop.time.advance(1000);
      const bill = shop.sell({ shiftUUID, netPrice: 30 });
      expect(detailOf(await read(bill))).toMatchObject({ totalNetSale: 230 });
      if (rowOf(bill, Op.Create)?.status !== 'Done') shop.deliver(bill);
      expect(detailOf(await readOffline())).toMatchObject({ totalNetSale: 230 });
    });

    test('shows the figures of a shift from another device only after the server has summed them with no upload on its way', async () => {
      const payment = randomUUID();
      deps.repo.putLocal(Entity.LedgerEntry, payment, { uuid: payment, userId: 5 }, { businessId: BUSINESS });
      shop.queue(EntityType.Ledger, Op.Create, payment, {});
      loseAnswer(payment);
      refuseHold();
      const shift = serverShift(shiftUUID, { totalNetSale: 200, totalExpectedCashAmount: 250 });
      for (const read of [() => readOnline(shift), readOffline]) {
        const missing = { uuid: shiftUUID, shiftExist: true, desktopFiguresMissing: SHIFT_FIGURES_MISSING };
        expect(detailOf(await read())).toMatchObject({
          ...missing,
          totalNetSale: null,
          totalExpectedCashAmount: null,
          item: null,
        });
      }
      shop.deliver(payment);
      await shop.time.advance(1);
      expect(detailOf(await readOnline(shift))).toMatchObject({ totalNetSale: 200, totalExpectedCashAmount: 250 });
      expect(detailOf(await readOffline())).toMatchObject({ totalNetSale: 200 });
    });
  });

  test('lists a cash movement once, with the time at which it was made', async () => {
    const uuid = opened();
    const cash = randomUUID();
    createCashCreate(deps)(shop.ask({ body: { uuid: cash, type: 1, amount: 5, paymentDate: now() } }));
    const item = [{ uuid: cash, paymentDate: '05-Jan-2026', createdDate: '2026-01-05 09:00:00' }];
    const shown = detailOf(await readOnline(serverShift(uuid, { item })));
    expect(shown.item).toEqual([{ ...item[0], paymentDate: '2026-01-05 09:00:00' }]);
  });
});
