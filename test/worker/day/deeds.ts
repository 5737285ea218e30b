// What happens at the counter: the cashier's deeds, each entered into the books once it is saved, and the troubles of the line.

import { randomUUID } from 'node:crypto';
import { expect } from 'vitest';
import { CREDIT_LIMIT_TEXT } from '../../../src/core/shop/customers/creditLimit.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../../src/rules/values.ts';
import { type CustomerBook, clean, moveStock, PaidBy, type Place, paidWith } from './shopBooks.ts';
import type { ShopFloor } from './shopFloor.ts';

const LEDGER_CASH = 3;
const RUSH = 12;

export type Deed = (at: Place) => Promise<void>;

export function createDeeds(floor: ShopFloor) {
  const { till, lot, below, pick, tell, story, now, ask, save, billOf, enterBill } = floor;

  async function sell(at: Place): Promise<void> {
    const paid = pick([
      [{ paymentTypeId: PaidBy.Cash }],
      [{ paymentTypeId: PaidBy.Upi }],
      [{ paymentTypeId: PaidBy.Cash, share: 0.4 }, { paymentTypeId: PaidBy.Upi }],
    ]);
    const bill = billOf(at, { paid });
    tell(`bill ${bill.netPrice}`);
    await save('POST', '/v3/Sales/Order/Create', bill);
    enterBill(at, bill);
    at.sold.push(bill);
  }

  async function sellOnCredit(at: Place): Promise<void> {
    const customer = pick(at.books.customers);
    const paid = pick([
      [{ paymentTypeId: PaidBy.Credit }],
      [{ paymentTypeId: PaidBy.Cash, share: 0.5 }, { paymentTypeId: PaidBy.Credit }],
    ]);
    const bill = billOf(at, { paid, customerUuid: customer.uuid });
    const credit = paidWith(bill, PaidBy.Credit);
    const owes = customer.limit !== null && -customer.balance + credit > customer.limit + 1e-9;
    tell(`${customer.displayName} owes ${credit}${owes ? ' too much' : ''}`);
    const reply = await ask('POST', '/v3/Sales/Order/Create', bill);
    const answer = { code: String(reply.code), message: owes ? reply.message : CREDIT_LIMIT_TEXT };
    expect(answer, story(`credit of ${credit} at ${customer.balance}`)).toEqual({
      code: owes ? '-1' : '0',
      message: CREDIT_LIMIT_TEXT,
    });
    if (owes) return;
    floor.lastCustomer = customer;
    enterBill(at, bill);
    customer.balance = clean(customer.balance - credit);
  }

  async function takePayment(at: Place): Promise<void> {
    const customer = lot() < 0.5 && floor.lastCustomer ? floor.lastCustomer : pick(at.books.customers);
    if (customer.balance >= 0) return;
    const amount = lot() < 0.3 ? -customer.balance : Math.max(1, Math.floor(-customer.balance * lot()));
    if (amount > -customer.balance) return;
    tell(`${customer.displayName} pays ${amount}`);
    const entry = { uuid: randomUUID(), customerUUId: customer.uuid, type: 1, amount, paymentTypeId: LEDGER_CASH };
    await save('POST', '/v3/Ledger/Create', { ...entry, createdDate: now(), updatedDate: now() });
    customer.balance = clean(customer.balance + amount);
    at.shift?.movedCash(1, amount);
  }

  async function refund(at: Place): Promise<void> {
    const bill = at.sold.splice(below(at.sold.length), 1)[0];
    const line = recordsOf(bill?.listOrderItems)[0];
    if (!bill || !line) return;
    tell(`refund of ${bill.netPrice}`);
    const items = [{ orderItemUUID: line.uuid, refundQuantity: 1 }];
    const wish = { uuid: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Broken', items };
    const { salesOrder } = await save('POST', '/v3/Sales/Order/Refund', wish);
    const made = parseRecord(salesOrder);
    at.books.bills.set(String(made.uuid), numberOf(made.netPrice));
    at.shift?.refunded(made);
    moveStock(at.books, { listOrderItems: [{ ...line, quantity: 1 }] }, 1);
  }

  /** A held bill that waits here is completed otherwise than it was saved. */
  async function changeBill(at: Place): Promise<void> {
    const index = below(at.sold.length);
    const old = at.sold[index];
    if (!old || floor.isOnline) return;
    const paid = [{ paymentTypeId: pick([PaidBy.Cash, PaidBy.Upi]) }];
    const bill: JsonRecord = { ...billOf(at, { paid }), uuid: old.uuid, receiptNumber: old.receiptNumber };
    const reply = await till.ask('PUT', '/v3/Sales/Order/Update', bill);
    const isSaved = reply.ok && String(parseRecord(reply.data).code) === '0';
    tell(`bill ${old.netPrice} becomes ${bill.netPrice}${isSaved ? '' : ', not now'}`);
    if (!isSaved) return;
    at.shift?.sold(old, -1);
    moveStock(at.books, old, 1);
    enterBill(at, bill);
    at.sold[index] = bill;
  }

  /** More bills at once than a line brings up in a moment. */
  async function rush(at: Place): Promise<void> {
    tell('rush');
    for (let bill = 0; bill < RUSH; bill += 1) await sell(at);
  }

  async function moveCash(at: Place): Promise<void> {
    const [type, amount] = [1 + below(2), 1 + below(50)];
    tell(`cash ${type === 1 ? 'in' : 'out'} ${amount}`);
    const move = { uuid: randomUUID(), type, amount, comment: 'Change', categoryId: null, paymentTypeId: null };
    await save('POST', '/v3/Expense/Create', { ...move, paymentDate: now(), updatedDate: now() });
    at.shift?.movedCash(type, amount);
  }

  async function addCustomer(at: Place): Promise<void> {
    const limit = pick([null, 300]);
    const displayName = `Customer ${at.books.customers.length + 1}`;
    tell(`new ${displayName}`);
    const customer: CustomerBook = { uuid: randomUUID(), displayName, limit, balance: 0 };
    const settings = { enableCreditLimit: limit !== null, creditLimit: limit ?? 0 };
    await save('POST', '/v3/Customer/Create', { uuid: customer.uuid, displayName, ...settings });
    at.books.customers.push(customer);
  }

  async function changeLine(): Promise<void> {
    floor.isOnline = !floor.isOnline;
    tell(floor.isOnline ? 'line back' : 'line gone');
    await (floor.isOnline
      ? till.cloud.steer('DELETE', '/faults')
      : till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } }));
  }
  async function spoilLine(): Promise<void> {
    if (!floor.isOnline) return;
    const deed = pick([
      { kind: 'lostAnswer', how: 'reset' },
      { kind: 'reset' },
      { kind: 'slow', ms: 150, when: 'before' },
      { kind: 'slow', ms: 150, when: 'after' },
      { kind: 'cutBody', how: 'json' },
      { kind: 'status', http: 404, body: 'html' },
    ]);
    const entity = pick(['order', 'order', 'order', 'refund', 'ledger', 'cash', 'customer']);
    tell(`${deed.kind} ${entity}`);
    await till.cloud.steer('POST', '/faults', { match: { entity }, times: 1 + below(3), do: deed });
  }
  /** Brings the whole catalog anew, while the cashier goes on. */
  async function pullAnew(at: Place): Promise<void> {
    if (!floor.isOnline) return;
    tell('pull');
    await floor.signIn(at);
  }

  /** As often as each stands here. */
  const all: readonly Deed[] = [
    sell,
    sell,
    sell,
    sellOnCredit,
    sellOnCredit,
    takePayment,
    refund,
    changeBill,
    rush,
    moveCash,
    addCustomer,
    changeLine,
    spoilLine,
    pullAnew,
  ];
  return { addCustomer, all };
}
