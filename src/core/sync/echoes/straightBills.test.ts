import { randomUUID } from 'node:crypto';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createBillMaker } from '../../../../sandbox/testTill.ts';
import { openUploadingTill } from '../../../../test/support/uploadingTill.ts';
import type { ApiAnswer } from '../../../contracts/transport.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { utcStamp } from '../../../rules/values.ts';
import { failedAnswer } from '../../net/apiAnswer.ts';
import { sentStraightKey } from '../../shop/billing/storedSale.ts';
import { createStraightBills } from './straightBills.ts';

test('a register opened a moment ago is uploaded before a bill that goes straight to the server', async () => {
  const till = await openUploadingTill();
  onTestFinished(till.close);
  const { counter, shop, transport, session, engine } = till;
  const { clock } = shop.time;
  const shiftUUID = randomUUID();
  await counter.ask('POST', '/v3/Shift/Create', { uuid: shiftUUID, cashOnStart: 500, openedDate: utcStamp(clock.now()) });

  const post = vi.fn(async () => failedAnswer('offline'));
  const uuid = randomUUID();
  await createStraightBills(shop.deps, { transport, clock }).send({ uuid }, session!, post);
  const onCloud = await till.onCloud('shift', shiftUUID);
  expect(post).toHaveBeenCalledExactlyOnceWith({ uuid, shiftUUID, shiftID: onCloud?.id ?? 'none' });
  expect(await engine.drain()).toMatchObject({ conflicts: 0 });
  expect(till.open()).toEqual([]);
});

test('a bill does not go straight to a server that lacks its register, and the cashier is told why', async () => {
  const till = await openUploadingTill();
  onTestFinished(till.close);
  const { counter, shop, transport, session } = till;
  const { clock, advance } = shop.time;
  const open = async (uuid: string) => {
    await advance(1000); // each begins after the one before
    await counter.ask('POST', '/v3/Shift/Create', { uuid, cashOnStart: 0, openedDate: utcStamp(clock.now()) });
  };
  const close = (uuid: string) =>
    counter.ask('PUT', '/v3/Shift/Close', { uuid, cashOnEnd: 0, closedDate: utcStamp(clock.now()) });
  const post = vi.fn(async () => failedAnswer('offline'));
  const send = () => createStraightBills(shop.deps, { transport, clock }).send({ uuid: randomUUID() }, session!, post);
  const [first, second, third, fourth] = [randomUUID(), randomUUID(), randomUUID(), randomUUID()];
  await open(first);
  await till.fault({ entity: 'shift' }, { kind: 'refuse', message: 'Please close that shift first.' }, { times: 1 });
  expect(await send()).toMatchObject({ code: -1, message: 'Please close that shift first.' });
  await till.fault({ entity: 'shift' }, { kind: 'status', http: 502, body: 'html' });
  expect(await send()).toMatchObject({ httpStatus: 503 });

  await till.uploadAll();
  await close(first);
  await open(second);
  expect(await send()).toMatchObject({ httpStatus: 503, raw: null }); // the first shift is still open on the server
  expect(post).not.toHaveBeenCalled();
  await till.uploadAll();
  await send();
  expect(post).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ shiftUUID: second, shiftID: expect.any(Number) }));

  await till.fault({ path: '/v3/Shift/Close' }, { kind: 'refuse', message: 'The count is missing.' });
  await close(second);
  await open(third);
  await till.uploadAll();
  await close(third);
  await open(fourth);
  expect(await send()).toMatchObject({ httpStatus: 503, raw: { message: RouterText.REGISTER_REFUSED } }); // trying again won't help
});

test('a lost answer to a bill sent straight to the server is followed by a full pull, which brings the right stock', async () => {
  const till = await openUploadingTill();
  onTestFinished(till.close);
  const { shop, transport, session } = till;
  const requestFullPull = vi.fn();
  const { send } = createStraightBills(shop.deps, { transport, clock: shop.time.clock, requestFullPull });
  const answer = (code: number, message: string): ApiAnswer => ({
    ...failedAnswer('reset'),
    ...{ networkError: null, ok: code === 0, code, httpStatus: 200, message, raw: { code, message }, details: {} },
  });
  const sale = () => ({
    uuid: randomUUID(),
    status: 1,
    netPrice: 10,
    listOrderPayments: [{ paymentTypeId: 100, paymentTotal: 10 }],
  });
  await send(sale(), session!, async () => answer(0, ''));
  expect(requestFullPull).not.toHaveBeenCalled();
  const bill = sale();
  await send(bill, session!, async () => failedAnswer('reset'));
  await expect.poll(() => requestFullPull.mock.calls.length).toBe(1);
  expect(await send(bill, session!, async () => answer(-1, 'uuid already exist'))).toMatchObject({ ok: true });
  await expect.poll(() => requestFullPull.mock.calls.length).toBe(2); // the first pull may have been read before the bill came in
});

test('a bill sent straight without an answer is no longer marked as such once it is uploaded as finally paid', async () => {
  const till = await openUploadingTill();
  onTestFinished(till.close);
  const { counter, shop, transport, session } = till;
  const bill = createBillMaker(shop.time.clock.now())([['milk', 1]]);
  const uuid = String(bill.uuid);
  await till.fault({ entity: 'order' }, { kind: 'lostAnswer' }, { times: 1 });
  const post = (body: unknown) => transport.send({ method: 'POST', path: '/v3/Sales/Order/Create', body, purpose: 'online' });
  const withPoints = { ...bill, listOrderPayments: [{ paymentTypeId: 100, paymentTotal: bill.netPrice }] };
  await createStraightBills(shop.deps, { transport, clock: shop.time.clock }).send(withPoints, session!, post);
  const isMarked = () => shop.deps.kv.get(sentStraightKey(uuid)) !== undefined;
  await counter.ask('POST', '/v3/Sales/Order/Create', bill);
  expect(isMarked()).toBe(true);
  await till.uploadAll();
  expect(await till.onCloud('bill', uuid)).toMatchObject({ fields: { pointsUsed: 0 } });
  expect(isMarked()).toBe(false);
});
