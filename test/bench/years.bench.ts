// Compares a till with years of sales with one on its first day, for everything that a customer or the next bill waits for: a
// refund, a payment, the register after ten debts were paid, an upload, and bills that arrive from another counter. (Sales have
// their own benchmark.) A query that reads every bill of the shop would take a hundred times as long here.

import { randomUUID } from 'node:crypto';
import type { Bench } from '../../scripts/runBenches.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { createServerReceiptStore } from '../../src/core/sync/receipts/receiptStore.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { sampleBill } from '../support/cart.ts';
import { type OfflineTill, openOfflineTill } from '../support/openOfflineTill.ts';
import { BUSINESS } from '../support/openTestShop.ts';
import { fillWithBills } from './sale.bench.ts';

const DEBTS = 10;
const BILLS_OF_A_CHUNK = 25; // as many as the till stores in one step
const ROUNDS = 100;
const MOST_OF_EMPTY = 1.5;

async function timed(work: () => unknown): Promise<{ ms: number }> {
  const began = performance.now();
  await work();
  return { ms: performance.now() - began };
}

async function openRegister(): Promise<OfflineTill & { readonly customer: string }> {
  const till = await openOfflineTill();
  const customer = till.shop.addCustomer({ displayName: 'Ann', serverId: 5 });
  await asked(till, '/v3/Shift/Create', { uuid: randomUUID(), cashOnStart: 50 });
  return { ...till, customer };
}

async function asked(till: OfflineTill, url: string, body: JsonRecord): Promise<void> {
  const reply = await till.ask('POST', url, body);
  if (!reply.ok || (reply.data as JsonRecord).code !== '0') throw new Error(`${url}: ${JSON.stringify(reply)}`);
}

type Till = Awaited<ReturnType<typeof openRegister>>;

const pay = (till: Till, comment: string) =>
  asked(till, '/v3/Ledger/Create', {
    ...{ uuid: randomUUID(), customerUUId: till.customer, amount: 3, type: 1, paymentTypeId: 2 },
    comment,
  });

let numbers = 0;
const newBill = () => {
  numbers += 1;
  return sampleBill(`Y${numbers}`);
};

const ROADS: readonly (readonly [figure: string, road: (till: Till) => () => Promise<unknown>])[] = [
  [
    'A refund',
    (till) => async () => {
      const sale = newBill();
      await asked(till, '/v3/Sales/Order/Create', { ...sale, shiftUUID: null });
      const items = [{ orderItemUUID: sale.listOrderItems[0]?.uuid, refundQuantity: 1 }];
      const refund = { uuid: randomUUID(), originalOrderUUID: sale.uuid, reason: 'broken', items };
      return timed(() => asked(till, '/v3/Sales/Order/Refund', refund));
    },
  ],
  ['A payment of a debt', (till) => () => pay(till, 'for March')],
  ['The register after ten paid debts', (till) => () => till.ask('GET', '/v3/Shift/GetActiveDetail')],
  [
    'A bill that has uploaded',
    (till) => () => {
      const uuid = till.shop.sell(newBill());
      return timed(() => till.shop.deliver(uuid));
    },
  ],
  [
    'Twenty-five bills of another counter',
    ({ shop: { database, repositories } }) => {
      const store = createServerReceiptStore({ driver: database.driver, repos: createRepositories(database.driver) });
      return async () => {
        const bills = Array.from({ length: BILLS_OF_A_CHUNK }, newBill);
        const told = await timed(() => store.save(bills, BUSINESS));
        if (!repositories.entities.getByUuid('sales_order', String(bills[0]?.uuid))) throw new Error('no bill came in');
        return told;
      };
    },
  ],
];

export default async function years(bench: Bench): Promise<void> {
  const [old, young] = [await openRegister(), await openRegister()];
  fillWithBills(old);
  for (const till of [old, young]) {
    for (let debt = 1; debt <= DEBTS; debt += 1) await pay(till, `Paid ${debt}`);
  }
  for (const [figure, road] of ROADS) {
    await bench.compare({
      figure: `${figure} in a shop with 100,000 bills`,
      run: road(old),
      limit: 'in an empty shop',
      runLimit: road(young),
      rounds: ROUNDS,
      most: MOST_OF_EMPTY,
    });
  }
  old.shop.close();
  young.shop.close();
}
