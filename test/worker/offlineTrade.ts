// Makes the records of a shop's trade as its pages would. Returns them with their amounts, for a test to look for each in the cloud.

import { randomUUID } from 'node:crypto';
import { expect } from 'vitest';
import { isRecord, type JsonRecord, recordsOf, utcStamp } from '../../src/rules/values.ts';
import type { WorkerTill } from './workerTill.ts';

export interface Made {
  /** The kind by which the sandbox finds the record. */
  readonly kind: 'order' | 'refund' | 'customer' | 'ledger' | 'shift';
  readonly uuid: string;
  /** What the record in the cloud must contain. */
  readonly fields: JsonRecord;
}

/** How many records the cloud has of each kind; a bill on credit writes an entry into its customer's account. */
export interface CloudCounts {
  readonly bill: number;
  readonly customer: number;
  readonly ledger: number;
  readonly shift: number;
}

const [CREDIT, UPI] = [1, 11];
const BILLS_OF_A_ROUND = 7;
const CASH_ON_END = 650.5;

async function save(till: WorkerTill, method: string, url: string, data: JsonRecord): Promise<JsonRecord> {
  const reply = await till.ask(method, url, data);
  if (!reply.ok || !isRecord(reply.data) || reply.data.code !== '0') throw new Error(`${url}: ${JSON.stringify(reply)}`);
  return reply.data;
}

/** A new customer, seven bills with one on his credit, a refund and his payment. */
async function tradeRound(till: WorkerTill): Promise<Made[]> {
  const customer = { uuid: randomUUID(), displayName: `Nila ${randomUUID()}` };
  await save(till, 'POST', '/v3/Customer/Create', customer);
  const made: Made[] = [{ kind: 'customer', uuid: customer.uuid, fields: { displayName: customer.displayName } }];

  let refunded: JsonRecord = {};
  for (let n = 0; n < BILLS_OF_A_ROUND; n += 1) {
    const onCredit = { paid: [{ paymentTypeId: CREDIT }], customerUuid: customer.uuid };
    const bill = till.bill([['milk', 1 + n]], n === 0 ? onCredit : { paid: [{ paymentTypeId: UPI }] });
    await save(till, 'POST', '/v3/Sales/Order/Create', bill);
    const { netPrice, receiptNumber } = bill;
    made.push({ kind: 'order', uuid: String(bill.uuid), fields: { body: { netPrice, receiptNumber } } });
    refunded = bill;
  }

  const items = [{ orderItemUUID: recordsOf(refunded.listOrderItems)[0]?.uuid, refundQuantity: 2 }];
  const wish = { uuid: randomUUID(), originalOrderUUID: refunded.uuid, reason: 'Broken', items };
  const { salesOrder } = await save(till, 'POST', '/v3/Sales/Order/Refund', wish);
  const { uuid, netPrice } = isRecord(salesOrder) ? salesOrder : {};
  made.push({ kind: 'refund', uuid: String(uuid), fields: { body: { netPrice } } });

  const payment = { uuid: randomUUID(), customerUUId: customer.uuid, type: 1, amount: 20.5 };
  await save(till, 'POST', '/v3/Ledger/Create', { ...payment, updatedDate: utcStamp(till.clock.now()) });
  made.push({ kind: 'ledger', uuid: payment.uuid, fields: { amount: payment.amount } });
  return made;
}

/** A shift from its opening to its close, with ten records a round in between. */
export async function tradeShift(till: WorkerTill, rounds: number): Promise<Made[]> {
  const shift = { uuid: randomUUID(), cashOnStart: 500 };
  await save(till, 'POST', '/v3/Shift/Create', { ...shift, openedDate: utcStamp(till.clock.now()) });
  const made: Made[] = [{ kind: 'shift', uuid: shift.uuid, fields: { cashOnStart: 500, cashOnEnd: CASH_ON_END } }];
  for (let round = 0; round < rounds; round += 1) made.push(...(await tradeRound(till)));
  const end = { uuid: shift.uuid, cashOnEnd: CASH_ON_END, closedDate: utcStamp(till.clock.now()) };
  await save(till, 'PUT', '/v3/Shift/Close', end);
  return made;
}

export async function cloudCounts({ cloud }: Pick<WorkerTill, 'cloud'>): Promise<CloudCounts> {
  const state = (await cloud.steer('GET', '/state')) as { readonly counts: CloudCounts };
  const { bill, customer, ledger, shift } = state.counts;
  return { bill, customer, ledger, shift };
}

/** Expects each record in the cloud with its amounts, and none of them twice. */
export async function expectOnceOnCloud(till: WorkerTill, made: readonly Made[], before: CloudCounts): Promise<void> {
  for (const { kind, uuid, fields } of made) expect(await till.onCloud(kind, uuid), kind).toMatchObject({ fields });
  const count = (...kinds: Made['kind'][]) => made.filter(({ kind }) => kinds.includes(kind)).length;
  const customers = count('customer'); // each has one bill on credit
  expect(await cloudCounts(till)).toEqual({
    bill: before.bill + count('order', 'refund'),
    customer: before.customer + customers,
    ledger: before.ledger + count('ledger') + customers,
    shift: before.shift + count('shift'),
  });
}
