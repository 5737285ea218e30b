// Malformed request bodies, which no page sends: each is refused in the form of a server's answer, and no row of the database changes.

import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { type JsonRecord, parseRecord } from '../../src/rules/values.ts';
import { cartBody } from '../support/cart.ts';
import { type OfflineTill, openOfflineTill } from '../support/openOfflineTill.ts';

let till: OfflineTill;
const sale = cartBody({ lines: [{ sellingPrice: 10, quantity: 3 }] });
const customer = { uuid: randomUUID(), displayName: "Robert'); DROP TABLE outbox; --" };
beforeAll(async () => {
  till = await openOfflineTill();
  await till.ask('POST', '/v3/Sales/Order/Create', sale);
  await till.ask('POST', '/v3/Customer/Create', customer);
});
afterAll(() => till.shop.close());

const HUGE = 'x'.repeat(1_000_000);
const noUuids = [undefined, null, 7, [randomUUID()], {}, HUGE, "' OR '1'='1", `${randomUUID()}%`, `${randomUUID()}\u0000`];
const noNumbers = [Number.NaN, Infinity, '1e999', 'NaN', '0x', {}, [1, 2]];
const noAmounts = [undefined, null, '', 0, -1, ...noNumbers];
const noLists = [undefined, null, 7, HUGE, {}, [], [null], [[]]];
const line = { orderItemUUID: sale.listOrderItems[0]?.uuid, refundQuantity: 1 };

interface Write {
  readonly method: string;
  readonly url: string;
  readonly body: JsonRecord;
  /** Invalid values of each field. */
  readonly bad: Readonly<Record<string, readonly unknown[]>>;
}

const WRITES: readonly Write[] = [
  {
    method: 'POST',
    url: '/v3/Sales/Order/Create',
    body: { ...sale, uuid: randomUUID() },
    bad: {
      uuid: noUuids,
      status: [undefined, null, 0, 2, ...noNumbers],
      netPrice: [-0.01, ...noNumbers],
      listOrderItems: noLists,
      listOrderPayments: [undefined, null, HUGE, {}, []],
    },
  },
  {
    method: 'POST',
    url: '/v3/Sales/Order/Refund',
    body: { uuid: randomUUID(), originalOrderUUID: sale.uuid, reason: 'Broken', items: [line] },
    bad: {
      uuid: noUuids,
      reason: [undefined, null, ' ', 7, {}],
      items: [
        ...noLists,
        ...noUuids.map((uuid) => [{ ...line, orderItemUUID: uuid }]),
        ...[...noAmounts, 4, 0.5, 1e300].map((refundQuantity) => [{ ...line, refundQuantity }]),
      ],
    },
  },
  { method: 'POST', url: '/v3/Shift/Create', body: { uuid: randomUUID(), cashOnStart: 5 }, bad: { uuid: noUuids } },
  { method: 'PUT', url: '/v3/Shift/Close', body: { cashOnEnd: 5 }, bad: { uuid: [randomUUID(), ...noUuids] } },
  {
    method: 'POST',
    url: '/v3/Expense/Create',
    body: { uuid: randomUUID(), type: 1, amount: 5 },
    bad: { uuid: noUuids, type: [undefined, null, 0, 3, ...noNumbers], amount: noAmounts },
  },
  {
    method: 'POST',
    url: '/v3/Ledger/Create',
    body: { uuid: randomUUID(), customerUUId: customer.uuid, type: 1, amount: 5 },
    bad: { uuid: noUuids, customerUUId: noUuids, amount: noAmounts },
  },
  {
    method: 'POST',
    url: '/v3/Customer/Create',
    body: { uuid: randomUUID(), displayName: 'Asha' },
    bad: { uuid: noUuids, displayName: [undefined, null, ' ', 7, {}] },
  },
  { method: 'POST', url: "/v1/OnlineOrder/Code/ab'%25/used", body: {}, bad: { orderUuid: noUuids } },
];

describe.each(WRITES)('$method $url', ({ method, url, body, bad }) => {
  const refused = async (data: unknown) => {
    const before = till.everything();
    const reply = await till.ask(method, url, data);
    expect(reply).toMatchObject({ ok: true, data: { code: expect.any(Number), message: expect.stringMatching(/\w+ \w+/) } });
    expect(till.everything()).toEqual(before);
  };

  test.each(Object.entries(bad))('refuses a wrong %s', async (field, values) => {
    for (const value of values) await refused({ ...body, [field]: value });
  });

  test('refuses a request without a valid body', async () => {
    if (url.endsWith('Refund')) return; // a refund of an unknown bill goes to the server
    for (const data of [undefined, null, 7, HUGE, [body]]) await refused(data);
  });
});

test('a name that contains SQL is stored as text', async () => {
  const stored = till.shop.repositories.entities.getByUuid('customer', customer.uuid);
  expect(parseRecord(stored?.json).displayName).toBe(customer.displayName);
});
