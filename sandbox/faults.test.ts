import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import type { JsonRecord } from '../src/rules/values.ts';
import { recordOf, recordsOf } from '../src/rules/values.ts';
import { type Sandbox, startSandbox } from './startSandbox.ts';
import { createBillMaker, createTestTill, demoUuid, type TestTill } from './testTill.ts';

const BILL = '/v3/Sales/Order/Create';

const FAULTS = [
  { kind: 'offline', ms: 120 },
  { kind: 'reset' },
  { kind: 'hang' },
  { kind: 'slow', ms: 200, when: 'before' },
  { kind: 'slow', ms: 200, when: 'after' },
  { kind: 'lostAnswer', how: 'reset' },
  { kind: 'lostAnswer', how: 'hang' },
  { kind: 'status', http: 503, body: 'html', retryAfter: 1 },
  { kind: 'status', http: 429, body: 'empty' },
  { kind: 'status', http: 500, body: 'envelope' },
  { kind: 'code', code: 1013 },
  { kind: 'code', code: 100, message: 'System exception' },
  { kind: 'cutBody', how: 'length' },
  { kind: 'cutBody', how: 'json' },
];

describe('the sandbox with faults', () => {
  let sandbox: Sandbox;
  let till: TestTill;
  const billOf = createBillMaker();

  beforeAll(async () => {
    sandbox = await startSandbox();
    till = createTestTill(sandbox, 'till-1');
    await till.signIn();
  });
  afterAll(() => sandbox.stop());
  beforeEach(() => sandbox.steer('DELETE', '/faults'));

  const countsOf = async () => recordOf(recordOf(await sandbox.steer('GET', '/state')).counts);
  const stockOf = async (key: string) => {
    const record = recordOf(await sandbox.steer('GET', `/state?kind=product&uuid=${demoUuid('product', key)}`));
    return Number(recordOf(record.fields).stockInHand);
  };

  describe.each(['refuse', 'stored'])('stores a bill once that is sent until it is answered, in repeat mode %s', (repeat) => {
    it.each(FAULTS)('after the fault %j', async (fault) => {
      await sandbox.steer('POST', '/mode', { repeat });
      const [before, sugar] = [await countsOf(), await stockOf('sugar')];
      const bill = billOf([['sugar', 2]], {
        customerUuid: demoUuid('customer', 'priya'),
        paid: [{ paymentTypeId: 1 }],
      });
      const isOffline = fault.kind === 'offline';
      await sandbox.steer('POST', '/faults', { ...(isOffline ? {} : { match: { path: BILL }, times: 2 }), do: fault });

      await till.deliver('POST', BILL, bill);
      // The call that was still on its way when the till gave up arrives now.
      if (fault.kind === 'slow') await new Promise((resolve) => setTimeout(resolve, 220));

      const after = await countsOf();
      expect(Number(after.bill) - Number(before.bill)).toBe(1);
      expect(Number(after.ledger) - Number(before.ledger)).toBe(1);
      expect(await stockOf('sugar')).toBe(sugar - 2);
      const stored = recordOf(await sandbox.steer('GET', `/state?kind=order&uuid=${bill.uuid}`));
      expect(recordOf(stored.fields).body).toEqual(bill);
    });
  });

  it.each(['refuse', 'stored'])('stores every kind of upload once when its answer is lost, in repeat mode %s', async (repeat) => {
    await sandbox.steer('POST', '/mode', { repeat });
    const [shift, customer, entry, refund] = Array.from({ length: 4 }, () => randomUUID());
    const bill = billOf([['lemon', 4]], { shiftUuid: shift });
    const items = [{ orderItemUUID: recordsOf(bill.listOrderItems)[0]?.uuid, refundQuantity: 1 }];
    const uploads: [method: string, path: string, body: JsonRecord][] = [
      ['POST', '/v3/Shift/Create', { uuid: shift, cashOnStart: 100 }],
      ['POST', '/v3/Customer/Create', { uuid: customer, displayName: 'Rekha' }],
      ['POST', BILL, bill],
      ['POST', '/v3/Expense/Create', { uuid: randomUUID(), shiftUUID: shift, type: 1, amount: 10 }],
      ['POST', '/v3/Sales/Order/Refund', { uuid: refund, originalOrderUUID: bill.uuid, reason: 'Dry', items, shiftUUID: shift }],
      ['POST', '/v3/Ledger/Create', { uuid: entry, customerUUId: customer, type: 1, amount: 10, paymentTypeId: 3 }],
      ['PUT', '/v3/Shift/Close', { uuid: shift, cashOnEnd: 0 }],
    ];
    const before = await countsOf();
    for (const [method, path, body] of uploads) {
      await sandbox.steer('POST', '/faults', { match: { path }, do: { kind: 'lostAnswer', how: 'reset' } });
      await till.deliver(method, path, body);
    }
    const after = await countsOf();
    const grown = Object.keys(after).map((kind) => [kind, Number(after[kind]) - Number(before[kind])] as const);
    expect(Object.fromEntries(grown.filter(([, more]) => more !== 0))).toEqual({
      shift: 1,
      customer: 1,
      bill: 2,
      cash: 1,
      ledger: 1,
      audit: 1, // entry for the new customer
    });
    // 100 and 10 put in, four lemons sold, one taken back.
    const shifts = recordsOf((await till.send('GET', '/v3/Shift/list')).body.data);
    expect(shifts.find((row) => row.uuid === shift)).toMatchObject({ totalExpectedCashAmount: 138, difference: -138 });
  });

  it('refuses one record, and no other, until the fault is removed', async () => {
    const [refused, other] = [billOf([['salt', 1]]), billOf([['salt', 1]])];
    await sandbox.steer('POST', '/faults', { match: { uuid: refused.uuid }, do: { kind: 'refuse', message: 'Not this one' } });
    for (let attempt = 0; attempt < 3; attempt += 1) {
      expect((await till.send('POST', BILL, refused)).body).toMatchObject({ code: -1, message: 'Not this one' });
    }
    expect((await till.send('POST', BILL, other)).body.code).toBe('0');
    await sandbox.steer('DELETE', '/faults');
    expect((await till.send('POST', BILL, refused)).body.code).toBe('0');
  });

  it('closes its port to play offline, and refuses web pages at its control address', async () => {
    await sandbox.steer('POST', '/faults', { do: { kind: 'offline' } });
    const refused = await till.send('GET', '/v1/AppUpdate/0').catch((error: Error) => recordOf(error.cause).code);
    expect(refused).toBe('ECONNREFUSED');
    await sandbox.steer('DELETE', '/faults');
    expect((await till.send('GET', '/v1/AppUpdate/0')).body.code).toBe('0');
    const page = await fetch(`${sandbox.control}/state`, {
      headers: { 'Content-Type': 'application/json', Origin: 'http://x.example' },
    });
    expect(page.status).toBe(403);
  });
});
