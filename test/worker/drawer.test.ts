// The cash that the till expects in the drawer when answers about bills and refunds get lost, and when another device closes the register.

import { randomUUID } from 'node:crypto';
import { expect, onTestFinished, test } from 'vitest';
import { createTestTill, demoUuid } from '../../sandbox/testTill.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf, utcStamp } from '../../src/rules/values.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const NONE_OPEN = { message: 'Shift does not exist' };

const [CASH, CARD] = [2, 3];
/** A bill of 270: 67 are paid in points, and 203 by the payment method `rest`. */
const partlyInPoints = ({ bill }: WorkerTill, rest: number) =>
  bill([['milk', 10]], {
    customerUuid: demoUuid('customer', 'manyPoints'),
    paid: [{ paymentTypeId: 100, share: 0.25 }, { paymentTypeId: rest }],
  });

/** A till whose register was opened with 1,000, and is known to the server. */
async function openRegister(email?: string) {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  const ask = async (method: string, url: string, data?: unknown): Promise<JsonRecord> => {
    const reply = await till.ask(method, url, data);
    if (!reply.ok) throw new Error(`${method} ${url}: ${JSON.stringify(reply.error)}`);
    return parseRecord(reply.data);
  };
  const openedNow = (cashOnStart: number) => {
    const now = utcStamp(till.clock.now());
    return { uuid: randomUUID(), cashOnStart, openedDate: now, updatedDate: now };
  };
  const closedNow = (uuid: unknown, cashOnEnd: number) => {
    const now = utcStamp(till.clock.now());
    return { uuid, cashOnEnd, closedDate: now, updatedDate: now };
  };
  const active = () => ask('GET', '/v3/Shift/GetActiveDetail');
  await till.signIn(email);
  await till.until(async () => recordsOf((await ask('GET', '/v3/Product/list')).data).length > 10);
  const register = openedNow(1000);
  await ask('POST', '/v3/Shift/Create', register);
  await till.uploaded();
  expect(await active()).toMatchObject({ shift: { uuid: register.uuid } });
  return {
    till,
    ask,
    active,
    register,
    openedNow,
    closedNow,
    cash: async () => parseRecord((await active()).shift).totalExpectedCashAmount,
    /** The cash by the records on this computer alone, as the shift report prints it. */
    async cashInBooks() {
      const req = { method: 'GET', url: '/v3/Shift/GetActiveDetail', params: { storedOnly: true } };
      const reply = (await till.call(RpcType.Request, { req })) as RouterReply;
      return parseRecord(parseRecord(reply.ok && reply.data).shift).totalExpectedCashAmount;
    },
    async milkOnShelf() {
      const products = recordsOf((await ask('GET', '/v3/Product/list')).data);
      return numberOf(products.find(({ uuid }) => uuid === demoUuid('product', 'milk'))?.stockInHand);
    },
    offline: () => till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } }),
    elsewhere: (method: string, path: string, body: JsonRecord) =>
      till.cloud.steer('POST', '/change', { userId: 1, businessId: 101, method, path, body }),
  };
}

test('a bill that is partly paid in points counts once in the drawer, on the account and in the stock', async () => {
  const { till, ask, cash, offline } = await openRegister();
  const [customerUuid, milk] = [demoUuid('customer', 'manyPoints'), demoUuid('product', 'milk')];
  const find = async (path: string, wanted: string) =>
    recordsOf((await ask('GET', path)).data).find(({ uuid }) => uuid === wanted);
  const look = async () => {
    const [customer, product] = [await find('/v3/Customer/list', customerUuid), await find('/v3/Product/list', milk)];
    return { cash: await cash(), owed: 0 - numberOf(customer?.totalBalance), stock: numberOf(product?.stockInHand) };
  };
  const { stock } = await look();
  const paid = [{ paymentTypeId: 100, share: 0.25 }, { paymentTypeId: 2, share: 0.5 }, { paymentTypeId: 1 }];
  const bill = till.bill([['milk', 10]], { customerUuid, paid });
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
  expect(await till.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ ok: false });
  expect(await ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ code: '0', salesOrder: { loyaltyPointUsed: 67 } });
  const booked = { cash: 1135, owed: 68, stock: stock - 10 };
  expect(await look()).toEqual(booked);
  await offline();
  expect(await look()).toEqual(booked);
  const again = await ask('GET', `/v3/Sales/Order/Get/${bill.uuid}`);
  expect(again).toMatchObject({ salesOrder: { loyaltyPointUsed: 67 } }); // for its receipt
});

test.each(['refuse', 'stored'])(
  'a bill with points that is paid in cash once the internet is gone is a cash bill on the cloud, too (%s)',
  async (repeat) => {
    const { till, ask, cash, offline } = await openRegister();
    await till.cloud.steer('POST', '/mode', { repeat });
    const sale = till.bill([['milk', 10]], { customerUuid: demoUuid('customer', 'manyPoints') });
    const withPoints = till.bill([['milk', 10]], { paid: [{ paymentTypeId: 100, share: 0.25 }, { paymentTypeId: 2 }] });
    await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
    await till.ask('POST', '/v3/Sales/Order/Create', { ...sale, listOrderPayments: withPoints.listOrderPayments });
    await offline();
    await ask('POST', '/v3/Sales/Order/Create', sale);
    await till.call(RpcType.SyncNow);
    await till.until(() => till.events.some(({ payload }) => JSON.stringify(payload)?.includes('"outcome":"Offline"')));
    await till.cloud.steer('DELETE', '/faults');
    await till.call(RpcType.SyncNow);
    await till.uploaded();
    expect(await till.onCloud('bill', String(sale.uuid))).toMatchObject({ fields: { pointsUsed: 0 } });
    expect(await cash()).toBe(1000 + numberOf(sale.netPrice));
  },
);

test.each(['refuse', 'stored'])(
  'when the rest of a bill with points is paid another way after a lost answer, that way counts everywhere (%s)',
  async (repeat) => {
    const { till, ask, cash, cashInBooks } = await openRegister();
    await till.cloud.steer('POST', '/mode', { repeat });
    const [inCash, byCard] = [partlyInPoints(till, CASH), partlyInPoints(till, CARD)];
    await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
    expect(await till.ask('POST', '/v3/Sales/Order/Create', inCash)).toMatchObject({ ok: false });
    await till.until(async () => (await ask('GET', `/v3/Sales/Order/Get/${inCash.uuid}`)).salesOrder); // the till knows that it was saved
    await ask('POST', '/v3/Sales/Order/Create', { ...inCash, listOrderPayments: byCard.listOrderPayments });
    await till.uploaded();
    expect([await cash(), await cashInBooks()]).toEqual([1000, 1000]);
  },
);

test.each([
  ['by who sees no bills of others', 'meena@banyan.example', false, 0],
  ['also when the computer went off over it', 'asha@banyan.example', true, 0],
  ['also when its clock is slow', 'asha@banyan.example', false, 60_000],
])(
  'a bill with points whose answer was lost counts in the drawer even when nobody pays it again, %s',
  async (_, email, isKilled, slowMs) => {
    const { till, cash, cashInBooks, offline } = await openRegister(email);
    await till.cloud.steer('POST', '/clock', { offsetMs: slowMs, dateOnly: true });
    expect([await cash(), await cash()]).toEqual([1000, 1000]); // the second read already uses the server's clock
    const opened = till.clock.now();
    await till.until(() => till.clock.now() > opened + 1000); // bills are stamped in whole seconds
    await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
    expect(await till.ask('POST', '/v3/Sales/Order/Create', partlyInPoints(till, CASH))).toMatchObject({ ok: false });
    if (isKilled) await till.kill();
    await till.until(async () => (await cashInBooks()) === 1203);
    expect(await cash()).toBe(1203);
    await offline();
    expect([await cash(), await cashInBooks()]).toEqual([1203, 1203]);
  },
);

test.each<[string, boolean, number, number]>([
  ['and is paid by card without the internet', true, CARD, 1000],
  ['and is sent once more', false, CASH, 1203],
])('a bill with points counts once when it gets no answer, shows in the register %s', async (_, isOffline, rest, inDrawer) => {
  const { till, ask, cash, cashInBooks, offline } = await openRegister();
  const bill = partlyInPoints(till, CASH);
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
  expect(await till.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ ok: false });
  expect(await cash()).toBe(1203); // the screen reads it like this when the cashier goes back to the products
  if (isOffline) await offline();
  const paid = isOffline ? till.bill([['milk', 10]], { paid: [{ paymentTypeId: rest }] }) : bill;
  await ask('POST', '/v3/Sales/Order/Create', { ...bill, listOrderPayments: paid.listOrderPayments });
  expect([await cashInBooks(), await cash()]).toEqual([inDrawer, inDrawer]);
});

test('a bill with points counts in the drawer even when the server takes it after the register was read', async () => {
  const { till, cash, cashInBooks, elsewhere, register } = await openRegister();
  const bill = partlyInPoints(till, CASH);
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'reset' } });
  expect(await till.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ ok: false });
  expect(await cash()).toBe(1000);
  await elsewhere('POST', '/v3/Sales/Order/Create', { ...bill, shiftUUID: register.uuid });
  await till.until(async () => (await cashInBooks()) === 1203, 10_000);
});

test.each<[string, 'lostAnswer' | 'cutBody' | null, boolean, boolean?]>([
  ['', null, true],
  [', with an answer that was lost', 'lostAnswer', true],
  [', also when nobody asks again', 'lostAnswer', false],
  [', also when the line is gone for longer', 'lostAnswer', false, true],
  [', also when the register is read before somebody asks again', 'lostAnswer', true, true],
  [', with half an answer', 'cutBody', false],
])(
  'a cash refund for a bill of another till is taken from the drawer that is open here%s',
  async (_, kind, isAsked, isLineGone) => {
    const { till, ask, active, cash, cashInBooks, register } = await openRegister();
    const shiftID = parseRecord((await active()).shift).serverId;
    const other = createTestTill(till.cloud, 'other');
    await other.signIn('ravi@banyan.example');
    const bill = till.bill([['milk', 2]]);
    await other.deliver('POST', '/v3/Sales/Order/Create', bill);
    const items = recordsOf(bill.listOrderItems).map(({ uuid, quantity }) => ({ orderItemUUID: uuid, refundQuantity: quantity }));
    const refund = { uuid: randomUUID(), shiftUUID: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Sour', items };
    if (isLineGone)
      await till.cloud.steer('POST', '/faults', { match: { path: '/v3/Sales/Order/listPL' }, do: { kind: 'reset' } });
    if (kind) {
      await till.cloud.steer('POST', '/faults', { match: { entity: 'refund' }, times: 1, do: { kind, how: 'json' } });
      const reply = await till.ask('POST', '/v3/Sales/Order/Refund', refund);
      expect(reply).toMatchObject({ ok: false, error: { code: 'RESULT_UNKNOWN' } });
    }
    if (isAsked && isLineGone) await active();
    if (isAsked) expect(await ask('POST', '/v3/Sales/Order/Refund', refund)).toMatchObject({ code: '0' });
    const sent = recordsOf(await till.cloud.steer('GET', '/requests')).find(({ path }) => path === '/v3/Sales/Order/Refund');
    expect(sent?.body).toMatchObject({ shiftUUID: register.uuid, shiftID });
    const left = 1000 - numberOf(bill.netPrice);
    await till.until(async () => (await ask('GET', `/v3/Sales/Order/Get/${refund.uuid}`)).salesOrder); // the refund comes with a later pull
    await expect.poll(cashInBooks).toBe(left);
    expect(await cash()).toBe(left);
  },
);

test.each([
  ['the answer to a bill with points is lost after that', true],
  ['a bill with points never leaves, and is paid by card', false],
])('the expected cash still includes the sales of another device when %s', async (_, isTaken) => {
  const { till, ask, cash, cashInBooks, offline, elsewhere, register } = await openRegister();
  await elsewhere('POST', '/v3/Sales/Order/Create', { ...till.bill([['milk', 2]]), shiftUUID: register.uuid });
  expect(await cash()).toBe(1054);
  const summed = till.clock.now();
  await till.until(() => till.clock.now() > summed + 1000); // bills are stamped in whole seconds
  const bill = partlyInPoints(till, CASH);
  if (isTaken) await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
  else await offline();
  expect(await till.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ ok: false });
  if (isTaken) {
    await till.until(async () => (await cashInBooks()) === 1257, 5_000);
    await offline();
  }
  const { listOrderPayments } = till.bill([['milk', 10]], { paid: [{ paymentTypeId: CARD }] });
  await ask('POST', '/v3/Sales/Order/Create', { ...bill, listOrderPayments });
  expect(await cashInBooks()).toBe(1054);
});

test('the items of a bill with points that is paid by card after a lost answer leave the stock once', async () => {
  const { till, ask, milkOnShelf } = await openRegister();
  const left = (await milkOnShelf()) - 10;
  const bill = partlyInPoints(till, CASH);
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'lostAnswer' } });
  expect(await till.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ ok: false });
  await till.until(async () => (await milkOnShelf()) === left); // the stock that the server has by now
  const { listOrderPayments } = till.bill([['milk', 10]], { paid: [{ paymentTypeId: CARD }] });
  await ask('POST', '/v3/Sales/Order/Create', { ...bill, listOrderPayments });
  await till.uploaded();
  await till.until(async () => (await milkOnShelf()) === left, 5_000);
});

test('a refund for a bill of another till returns the items to the stock at once', async () => {
  const { till, ask, milkOnShelf } = await openRegister();
  const other = createTestTill(till.cloud, 'other');
  await other.signIn('ravi@banyan.example');
  const bill = till.bill([['milk', 2]]);
  await other.deliver('POST', '/v3/Sales/Order/Create', bill);
  const [line] = recordsOf(bill.listOrderItems);
  const before = await milkOnShelf();
  const items = [{ orderItemUUID: line?.uuid, refundQuantity: 2 }];
  await ask('POST', '/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Sour', items });
  await till.until(async () => (await milkOnShelf()) === before + 2, 5_000);
});

test('a register that another device has closed is closed here too, and can’t be closed again', async () => {
  const { ask, active, register, closedNow, elsewhere } = await openRegister();
  await elsewhere('PUT', '/v3/Shift/Close', closedNow(register.uuid, 1000));
  expect(await active()).toMatchObject(NONE_OPEN);
  expect(await ask('PUT', '/v3/Shift/Close', closedNow(register.uuid, 999))).toMatchObject(NONE_OPEN);
});

test('a register that the server once fails to find is open again with the next answer', async () => {
  const { till, active, register } = await openRegister();
  const refusal = { match: { path: '/v3/Shift/GetActiveDetail' }, do: { kind: 'code', ...NONE_OPEN } };
  await till.cloud.steer('POST', '/faults', refusal);
  expect(await active()).toMatchObject(NONE_OPEN);
  expect(await active()).toMatchObject({ shift: { uuid: register.uuid, totalExpectedCashAmount: 1000 } });
});

test('after a register was closed elsewhere, the next one that was opened there is used here, too', async () => {
  const { active, register, openedNow, closedNow, elsewhere } = await openRegister();
  const next = openedNow(500);
  await elsewhere('PUT', '/v3/Shift/Close', closedNow(register.uuid, 1000));
  await elsewhere('POST', '/v3/Shift/Create', next);
  expect(await active()).toMatchObject({ shift: { uuid: next.uuid, totalExpectedCashAmount: 500 } });
});
