// A till goes on selling while the whole catalog is pulled. The server's snapshot is older than these bills and edits: it must not
// undo any of them, and the stock on the screens must count each bill exactly once at any time.

import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, expect, it } from 'vitest';
import { RpcEvent } from '../../src/core/rpc.ts';
import { isRecord, type JsonRecord, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const PRODUCTS = 300;
const CUSTOMERS = 300;
const BILLS = 40;
const EDIT_EVERY = 4; // bills
const NEXT_CUSTOMER_MS = 40; // on the fast clock a bill every second or so
const ANSWER_AFTER_MS = 1_500;
const PULL_LIMIT_MS = 60_000;

let till: WorkerTill;
afterEach(() => till.close());

const fullPulls = () =>
  till.payloadsOf(RpcEvent.Pull).filter((pull) => isRecord(pull) && pull.kind === 'full' && pull.result === 'done').length;

async function ask(method: string, url: string, data?: JsonRecord): Promise<JsonRecord> {
  const reply = await till.ask(method, url, data);
  if (!reply.ok) throw new Error(`${url}: ${reply.error.message}`);
  const body = parseRecord(reply.data);
  if (String(body.code) !== '0') throw new Error(`${url}: ${JSON.stringify(body)}`);
  return body;
}
const customers = async () => recordsOf((await ask('GET', '/v3/Customer/list')).data);
async function milkShown(): Promise<number> {
  const products = recordsOf((await ask('GET', '/v3/Product/list')).data);
  return Number(products.find(({ title }) => title === 'Toned milk 500 ml')?.stockInHand);
}
const countsOnCloud = async () => parseRecord(parseRecord(await till.cloud.steer('GET', '/state')).counts);

it.each([
  ['made', 'after'],
  ['asked for', 'before'],
])(
  'a full pull that is delayed once it is %s undoes no bill and no edit made meanwhile',
  async (_case, when) => {
    till = await openWorkerTill();
    await till.cloud.steer('POST', '/fill', { products: PRODUCTS, customers: CUSTOMERS });
    await till.signIn();
    await till.until(() => fullPulls() === 1, PULL_LIMIT_MS);
    const known = await customers();
    expect(known.length).toBeGreaterThan(CUSTOMERS);
    const before = await countsOnCloud();

    let stock = await milkShown();
    await ask('POST', '/v3/Sales/Order/Create', till.bill([['milk', 9]]));
    stock -= 9;
    await till.uploaded();

    const bills: JsonRecord[] = [];
    const edits = new Map<unknown, string>();
    // The server makes its snapshot before or after the first bills. It arrives when some are saved; the others follow while it is written.
    const path = '/v3/Synchronization/MasterDataToMobile';
    await till.cloud.steer('POST', '/faults', { match: { path }, do: { kind: 'slow', ms: ANSWER_AFTER_MS, when } });
    await till.cloud.steer('DELETE', '/requests');
    await till.signIn(); // starts a full pull
    await till.until(async () => JSON.stringify(await till.cloud.steer('GET', '/requests')).includes(`"${path}"`), PULL_LIMIT_MS);
    while (bills.length < BILLS) {
      const pieces = 1 + (bills.length % 7);
      const bill = till.bill([['milk', pieces]]);
      await ask('POST', '/v3/Sales/Order/Create', bill);
      stock -= pieces;
      bills.push(bill);
      expect([bills.length, await milkShown()]).toEqual([bills.length, stock]);
      if (bills.length === 1) await till.uploaded(); // while the catalog is on its way
      await sleep(NEXT_CUSTOMER_MS);
      const customer = bills.length % EDIT_EVERY === 0 ? known.at(-bills.length) : undefined;
      if (!customer) continue;
      const displayName = `Edited after bill ${bills.length}`;
      await ask('PUT', '/v3/Customer/Update', { ...customer, displayName });
      edits.set(customer.uuid, displayName);
    }
    await till.until(async () => {
      expect(await milkShown()).toBe(stock);
      return fullPulls() === 2;
    }, PULL_LIMIT_MS);
    expect(await milkShown()).toBe(stock);

    const namesHere = new Map((await customers()).map(({ uuid, displayName }) => [uuid, displayName]));
    expect(namesHere.size).toBe(known.length);
    for (const [uuid, displayName] of edits) expect(namesHere.get(uuid)).toBe(displayName);

    await till.uploaded(PULL_LIMIT_MS);
    expect(await countsOnCloud()).toMatchObject({ bill: Number(before.bill) + 1 + bills.length, customer: before.customer });
    for (const { uuid, netPrice } of bills) {
      expect(await till.onCloud('order', String(uuid))).toMatchObject({ fields: { body: { netPrice } } });
    }
    for (const [uuid, displayName] of edits) {
      expect(await till.onCloud('customer', String(uuid))).toMatchObject({ fields: { displayName } });
    }
  },
  120_000,
);
