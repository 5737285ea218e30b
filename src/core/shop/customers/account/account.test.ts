import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Counter, counterOf } from '../../../../../test/support/counterOf.ts';
import { openTestShop, type TestShop } from '../../../../../test/support/openTestShop.ts';
import { Entity } from '../../../../contracts/entities.ts';
import { type JsonRecord, recordsOf } from '../../../../rules/values.ts';
import { createResolver } from '../../../sync/uploads/sendTimeResolver.ts';
import { createLedgerCreate, createLedgerDelete, createLedgerUpdate } from '../ledger.ts';
import { createCustomerLedger } from './customerLedger.ts';
import { createPendingBills } from './pendingBills.ts';

const ID = 7;
const BILL = { uuid: randomUUID(), receiptNumber: 'R-1', orderedDate: '2026-03-01 08:00:00', netPrice: 500 };

let shop: TestShop;
let counter: Counter;
let customerUUId: string;
beforeEach(async () => {
  shop = await openTestShop();
  customerUUId = shop.addCustomer();
  shop.repositories.idMap.put(Entity.Customer, customerUUId, ID);
  counter = counterOf(shop, {
    ledgerCreate: createLedgerCreate(shop.deps),
    ledgerUpdate: createLedgerUpdate(shop.deps),
    ledgerDelete: createLedgerDelete(shop.deps),
    customerLedger: createCustomerLedger(shop.deps),
    pendingBills: createPendingBills(shop.deps),
  });
});
afterEach(() => shop.close());

/** The cloud answers with one open bill on which `owed` is due, and with `entries` to any other question. */
const cloudHas = (entries: readonly JsonRecord[], owed: number) => {
  counter.cloud = ({ path }) => ({
    code: '0',
    data: path.endsWith('pending-payments') ? (owed > 0 ? [{ ...BILL, pendingAmount: owed }] : []) : entries,
  });
};
const listed = async (url: string) => recordsOf((await counter.ask('GET', url)).data);
const owed = async () => (await listed(`/v1/Ledger/customer/${ID}/pending-payments`)).map((bill) => bill.pendingAmount);
const comments = async () => (await listed(`/v3/Ledger/customer/${ID}/`)).map((entry) => entry.comment);

async function pay(amount: number): Promise<string> {
  const uuid = randomUUID();
  const settlements = [{ orderUUId: BILL.uuid, amount }];
  await counter.ask('POST', '/v3/Ledger/Create', { uuid, customerUUId, type: 1, amount, comment: 'Paid', settlements });
  return uuid;
}

function loseAnswer(uuid: string): void {
  const { outbox } = shop.repositories;
  const { id } = outbox.rowsOfEntity(uuid)[0]!;
  outbox.markInFlight(id);
  outbox.markRetry(id, { attempts: 1, failures: 1, refusals: 0, nextAttemptAt: 0, lastError: 'no answer' });
}

test('a payment whose answer was lost counts once, whether the cloud has it or not', async () => {
  cloudHas([], 500);
  expect([await owed(), await comments()]).toEqual([[500], []]);
  const uuid = await pay(200);
  expect([await owed(), await comments()]).toEqual([[300], ['Paid']]);
  loseAnswer(uuid);
  expect([await owed(), await comments()]).toEqual([[300], ['Paid']]);
  cloudHas([{ uuid, serverId: 1, type: 1, amount: 200, comment: 'Paid', canDelete: true }], 300);
  expect([await owed(), await comments()]).toEqual([[300], ['Paid']]);
});

test('a ledger entry that the cloud may already have is changed and deleted there too', async () => {
  const [changed, deleted, unsent] = [await pay(10), await pay(20), await pay(30)];
  loseAnswer(changed);
  loseAnswer(deleted);
  await counter.ask('PUT', '/v3/Ledger/Update', { uuid: changed, comment: 'In coins' });
  for (const uuid of [deleted, unsent]) await counter.ask('DELETE', '/v3/Ledger/Delete', { uuid });
  const waiting = (uuid: string) => shop.repositories.outbox.rowsOfEntity(uuid).map(({ op }) => op);
  expect([changed, deleted, unsent].map(waiting)).toEqual([['Create', 'Update'], ['Create', 'Delete'], []]);
  cloudHas(
    [changed, deleted].map((uuid) => ({ uuid, type: 1, amount: 1, comment: 'Paid', canDelete: true })),
    500,
  );
  expect(await comments()).toEqual(['In coins']);
});

test('a payment for no bill in particular leaves room for a later payment that names its bill', async () => {
  const older = { ...BILL, uuid: randomUUID(), receiptNumber: 'R-0', orderedDate: '2026-02-01 08:00:00' };
  const answer = (pendingAmount: number) => {
    counter.cloud = () => ({
      code: '0',
      data: [
        { ...older, pendingAmount },
        { ...BILL, pendingAmount: 100 },
      ],
    });
  };
  answer(500);
  const [uuid, bill] = [randomUUID(), { orderUUId: older.uuid, amount: 50 }];
  await counter.ask('POST', '/v3/Ledger/Create', { uuid, customerUUId, type: 1, amount: 450, comment: 'Paid' });
  await counter.ask('POST', '/v3/Ledger/Create', { uuid: randomUUID(), customerUUId, type: 1, amount: 50, settlements: [bill] });
  expect(await owed()).toEqual([100]);
  answer(400); // after a return of goods: if the 450 paid all that is left, the cloud would refuse the 50
  expect(await owed()).toEqual([]);
  expect(createResolver(shop.repositories).settlementsToCome(customerUUId)).toEqual([bill]);
});

test('while an upload is in doubt, bills and payments of other tills still show', async () => {
  const [old, later] = [randomUUID(), randomUUID()].map((uuid) => ({ ...BILL, uuid, pendingAmount: 70 }));
  const answer = (...bills: readonly unknown[]) => {
    counter.cloud = () => ({ code: '0', data: bills });
  };
  answer({ ...BILL, pendingAmount: 500 }, old);
  await owed();
  loseAnswer(await pay(200));
  answer({ ...BILL, pendingAmount: 300 }, { ...later, pendingAmount: 80 }); // the old one was paid at another till
  expect(await owed()).toEqual([300, 80]);
});

test('a bill is owed again when its payment is deleted here, also when the cloud already has that payment', async () => {
  cloudHas([], 500);
  await owed();
  const uuid = await pay(200);
  loseAnswer(uuid);
  await counter.ask('DELETE', '/v3/Ledger/Delete', { uuid });
  cloudHas([{ uuid, type: 1, amount: 200, comment: 'Paid', canDelete: true }], 300);
  expect([await owed(), await comments()]).toEqual([[500], []]);
});

test('a payment whose comment is a bill’s number doesn’t hide that bill', async () => {
  shop.sell({ customerUUID: customerUUId, receiptNumber: 'R-9', listOrderPayments: [{ paymentTypeId: 1, paymentTotal: 10 }] });
  cloudHas([{ uuid: randomUUID(), type: 1, amount: 10, comment: 'R-9', canDelete: true }], 0);
  expect(await comments()).toEqual(['R-9', 'R-9']);
  expect(await owed()).toEqual([10]);
});

test('a bill made here and another till’s bill with the same number are both listed', async () => {
  shop.sell({ customerUUID: customerUUId, receiptNumber: 'R-9', listOrderPayments: [{ paymentTypeId: 1, paymentTotal: 10 }] });
  cloudHas([{ uuid: randomUUID(), type: 2, amount: 10, dueReceiptNumber: 'R-9', comment: 'R-9', canDelete: false }], 0);
  expect(await comments()).toEqual(['R-9', 'R-9']);
});

test('without the internet, the account of a customer who was never looked up is an error, not empty', async () => {
  expect(await counter.ask('GET', `/v3/Ledger/customer/${ID}/`)).toHaveProperty('error');
  expect(await counter.ask('GET', `/v1/Ledger/customer/${ID}/pending-payments`)).toHaveProperty('error');
});
