import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import {
  billPassesCreditLimit,
  CREDIT_NEEDS_CUSTOMER_TEXT,
  type CreditDeps,
  creditCustomerProblem,
  deliveredIndexOf,
  deliveredSincePullDelta,
  noteServerBalance,
} from './creditLimit.ts';

let shop: TestShop;
let deps: CreditDeps;
beforeEach(async () => {
  shop = await openTestShop();
  deps = shop.deps;
});
afterEach(() => shop.close());

const onCredit = (amount: number) => ({ listOrderPayments: [{ paymentTypeId: 1, paymentTotal: amount }] });
const limited = (totalBalance: number, creditLimit = 300) => ({ totalBalance, enableCreditLimit: true, creditLimit });
const isRefused = (customerUUID: string, amount: number, bill: JsonRecord = {}) =>
  billPassesCreditLimit(deps, BUSINESS, { uuid: randomUUID(), customerUUID, ...onCredit(amount), ...bill });

/** The largest credit that the customer still gets, to the cent. */
function creditLeft(customerUuid: string): number {
  const cents = (low: number, high: number): number => {
    if (high - low <= 1) return low;
    const middle = Math.floor((low + high) / 2);
    return isRefused(customerUuid, middle / 100) ? cents(low, middle) : cents(middle, high);
  };
  return cents(0, 1_000_000) / 100;
}

function refund(customerUUID: string, amount: number): string {
  const uuid = randomUUID();
  const bill = { uuid, status: 2, customerUUID, ...onCredit(-amount) };
  shop.repositories.entities.putLocal(Entity.SalesOrder, uuid, bill, { businessId: BUSINESS });
  shop.queue(EntityType.Refund, Op.Create, uuid, { request: { originalOrderUUID: randomUUID() }, localNetPrice: -amount });
  return uuid;
}

function noteEntry(customerUUId: string, type: 1 | 2, amount: number): string {
  const uuid = randomUUID();
  const entry = { uuid, customerUUId, type, amount };
  shop.repositories.entities.putLocal(Entity.LedgerEntry, uuid, entry, { businessId: BUSINESS });
  shop.queue(EntityType.Ledger, Op.Create, uuid, entry);
  return uuid;
}

function deleteEntry(uuid: string): void {
  shop.repositories.entities.markDeleted(Entity.LedgerEntry, uuid);
  shop.queue(EntityType.Ledger, Op.Delete, uuid, { serverId: 1 });
}

describe('the customer of a credit bill', () => {
  it('must be known on this computer, not deleted, and of this business', () => {
    const known = shop.addCustomer();
    const gone = shop.addCustomer();
    shop.repositories.entities.markDeleted(Entity.Customer, gone);
    const problemOf = (customerUUID: unknown, business = BUSINESS) =>
      creditCustomerProblem(deps, { customerUUID, ...onCredit(5) }, business);
    expect(problemOf(known)).toBeNull();
    for (const nobody of [undefined, '  ', randomUUID(), gone]) expect(problemOf(nobody)).toBe(CREDIT_NEEDS_CUSTOMER_TEXT);
    expect(problemOf(known, 2)).toBe(CREDIT_NEEDS_CUSTOMER_TEXT);
    expect(creditCustomerProblem(deps, onCredit(0))).toBeNull();
  });
});

describe('the customer’s current debt', () => {
  it('counts unsent bills, refunds and ledger changes', () => {
    const customer = shop.addCustomer(limited(-100));
    expect(creditLeft(customer)).toBe(200);
    const waiting = shop.sell({ customerUUID: customer, ...onCredit(50) });
    expect(creditLeft(customer)).toBe(150);
    expect(isRefused(customer, 200, { uuid: waiting })).toBe(false); // an edit doesn't count the bill's old credit
    refund(customer, 20);
    expect(creditLeft(customer)).toBe(170);
    noteEntry(customer, 1, 30);
    const given = noteEntry(customer, 2, 5);
    expect(creditLeft(customer)).toBe(195);
    deleteEntry(given);
    expect(creditLeft(customer)).toBe(200);
  });

  it('stays the same when the changes are uploaded, until a pull updates the customer', () => {
    const customer = shop.addCustomer(limited(-100));
    const entry = noteEntry(customer, 2, 40);
    shop.deliver(entry);
    const uploads = [shop.sell({ customerUUID: customer, ...onCredit(50) }), refund(customer, 20), noteEntry(customer, 1, 10)];
    deleteEntry(entry);
    const before = creditLeft(customer);
    expect(before).toBe(180);
    for (const uuid of uploads) shop.deliver(uuid);
    shop.deliver(entry, Op.Delete);
    expect(creditLeft(customer)).toBe(before);
    expect(deliveredSincePullDelta(deps, BUSINESS, customer, deliveredIndexOf(deps, BUSINESS))).toBe(-20);

    const json = { ...limited(-101), uuid: customer };
    shop.repositories.entities.upsertFromServer(Entity.Customer, { uuid: customer, serverId: null, businessId: BUSINESS, json });
    expect(creditLeft(customer)).toBe(199);
  });

  it('counts an upload by its time when the balance at its delivery was not noted', () => {
    const customer = shop.addCustomer({ ...limited(0), modifiedDate: '2026-01-05 09:00:00' });
    const bill = shop.sell({ customerUUID: customer, ...onCredit(50) });
    shop.deliver(bill);
    shop.database.driver.run(
      "UPDATE outbox SET payloadJson = json_remove(payloadJson, '$.desktopCustomerBalanceAtDelivery') WHERE entityUuid = ?",
      [bill],
    );
    expect(creditLeft(customer)).toBe(250); // uploaded in the same second as the customer's last change
    const pulledLater = { ...deps, lastFullPullStartedAt: () => shop.time.clock.now() + 1 };
    expect(deliveredSincePullDelta(pulledLater, BUSINESS, customer)).toBe(0);
  });

  it('is the larger one of the local figure and the server’s answer', async () => {
    const customer = shop.addCustomer(limited(-100));
    noteServerBalance(deps, customer, -50, shop.time.clock.now());
    expect(creditLeft(customer)).toBe(200);
    noteServerBalance(deps, customer, -250, shop.time.clock.now());
    expect(creditLeft(customer)).toBe(50);
    noteServerBalance(deps, customer, undefined, shop.time.clock.now());
    expect(creditLeft(customer)).toBe(50);
  });

  it('is lowered by a payment that was uploaded after the server answered', async () => {
    const customer = shop.addCustomer(limited(-300));
    noteServerBalance(deps, customer, -300, shop.time.clock.now());
    expect(creditLeft(customer)).toBe(0);
    await shop.time.advance(1000);
    shop.deliver(noteEntry(customer, 1, 300));
    expect(creditLeft(customer)).toBe(300);
  });
});

it('when a limited customer’s balance cannot be read, the credit check fails with that error instead of deciding', () => {
  const customer = shop.addCustomer(limited(0));
  const free = shop.addCustomer();
  const fail = () => {
    throw new Error('disk');
  };
  for (const broken of [
    { lastFullPullStartedAt: fail },
    { outbox: { ...shop.repositories.outbox, listBalanceMovesSince: fail } },
    { openOutbox: { listOpen: fail } },
  ]) {
    deps = { ...shop.deps, ...broken };
    expect(() => isRefused(customer, 1)).toThrow('disk');
    expect([isRefused(customer, 0), isRefused(free, 1)]).toEqual([false, false]);
  }
});

it('an uploaded credit bill still counts after 500 further uploads', () => {
  const customer = shop.addCustomer(limited(0));
  shop.deliver(shop.sell({ customerUUID: customer, ...onCredit(300) }));
  shop.database.driver.transaction(() => {
    for (let bill = 0; bill < 501; bill += 1) shop.deliver(shop.sell({ customerUUID: bill % 2 ? customer : null }));
  });
  expect(creditLeft(customer)).toBe(0);
  expect(deliveredSincePullDelta(deps, BUSINESS, customer, deliveredIndexOf(deps, BUSINESS))).toBe(-300);
});
