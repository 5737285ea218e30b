// The checks of the random shop day: what a till shows and what the cloud has stored must agree with the books.

import { expect } from 'vitest';
import { SyncProblemsUrl } from '../../../src/contracts/syncProblems.ts';
import { SHIFT_TEXT } from '../../../src/core/shop/shifts/shift.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../../src/rules/values.ts';
import { clean, type Place, type ShopBooks } from './shopBooks.ts';
import type { ShopFloor } from './shopFloor.ts';

export type Look = (at: Place) => Promise<void>;

const ALL = { page: 1, pageSize: 1_000 };

export function createLooks(floor: ShopFloor) {
  const { request, ask, story, pick, elsewhere, onCloud } = floor;

  /** A register that another device has closed may stay open here until the till learns of it. */
  async function seeRegister(at: Place): Promise<void> {
    const reply = await request(at, 'GET', '/v3/Shift/GetActiveDetail');
    const seen = parseRecord(reply.ok ? reply.data : null);
    const closed = at.shift?.closedElsewhere;
    if (closed && seen.message === SHIFT_TEXT.NOT_FOUND) at.shift = null;
    else if (closed?.next && parseRecord(seen.shift).uuid === closed.next.uuid) at.shift = closed.next;
    if (!at.shift) {
      expect(seen.message, story('no register')).toBe(SHIFT_TEXT.NOT_FOUND);
      return;
    }
    expect(seen.shift, story('register')).toMatchObject({ uuid: at.shift.uuid, ...at.shift.figures() });
    at.shift.isKnown ||= reply.ok && reply.meta?.source === 'network';
  }

  /** Each customer once; one who was deleted is gone, or owes nothing. */
  function expectBalances(rows: readonly JsonRecord[], { customers }: ShopBooks, where: string): void {
    const shown = customers.map(({ displayName, isDeleted }) => {
      const balances = rows.filter((row) => row.displayName === displayName).map(({ totalBalance }) => totalBalance);
      return [displayName, ...balances.filter((balance) => balance !== 0 || !isDeleted)];
    });
    const booked = customers.map(({ displayName, balance, isDeleted }) => [displayName, ...(isDeleted ? [] : [balance])]);
    expect(shown, story(`balances ${where}`)).toEqual(booked);
  }

  async function seeCustomers(at: Place): Promise<void> {
    if (at.books.customers.some(({ isDeleted }) => isDeleted)) return; // the till may not know of the deletion yet
    expectBalances(recordsOf((await ask(at, 'GET', '/v3/Customer/list')).data), at.books, 'in the list');
  }
  async function seeCustomer(at: Place): Promise<void> {
    const { displayName, balance, isDeleted } = at.lastCustomer ?? pick(at.books.customers);
    if (isDeleted) return;
    const listed = recordsOf((await ask(at, 'GET', '/v3/Customer/list')).data).find((row) => row.displayName === displayName);
    const { customer } = await ask(at, 'GET', `/v3/Customer/Get/${listed?.serverId}`);
    expect(parseRecord(customer).totalBalance, story(`balance of ${displayName}`)).toBe(balance);
  }
  async function seeShelf(at: Place): Promise<void> {
    const shown = new Map(recordsOf((await ask(at, 'GET', '/v3/Product/list')).data).map((row) => [row.uuid, row]));
    const stock = [...at.books.stock.keys()].map((uuid) => [uuid, shown.get(uuid)?.stockInHand]);
    expect(new Map(stock as [string, number][]), story('stock in the list')).toEqual(at.books.stock);
    const [uuid, lies] = pick([...at.books.stock]);
    const { product } = await ask(at, 'GET', `/v3/Product/Get/${shown.get(uuid)?.serverId}`);
    expect(parseRecord(product).stockInHand, story(`stock of ${shown.get(uuid)?.title}`)).toBe(lies);
  }

  /** Single amounts may be a paisa off: the odd paisa goes to the refund that is uploaded first, not always to the one at the counter. */
  function expectBills(rows: readonly JsonRecord[], { bills }: ShopBooks, where: string): void {
    const seen = rows.map(({ uuid, netPrice }) => [String(uuid), Math.abs(numberOf(netPrice))] as const);
    const nearly = [...bills].map(([uuid, amount]) => [uuid, expect.closeTo(amount, 1)]);
    expect(seen.sort(), story(`bills ${where}`)).toEqual(nearly.sort());
    const totalOf = (all: Iterable<readonly [string, number]>) => clean([...all].reduce((sum, [, amount]) => sum + amount, 0));
    expect(totalOf(seen), story(`all bills ${where}`)).toBe(totalOf(bills));
  }

  /** Each bill once, in the till's history as on the cloud. */
  async function seeBills(at: Place): Promise<void> {
    const { data } = await ask(at, 'POST', '/v3/Sales/Order/listPM', ALL);
    expectBills(recordsOf(data), at.books, 'in the history');
  }
  async function seeProblems(at: Place): Promise<void> {
    expect(await ask(at, 'GET', SyncProblemsUrl.List), story('sync problems')).toMatchObject({ items: [] });
  }

  async function agreeWithCloud(at: Place): Promise<void> {
    const { books, shift, businessId } = at;
    const cloudShift = parseRecord((await elsewhere(at, 'GET', '/v3/Shift/GetActiveDetail')).shift);
    expect(cloudShift, story('register on the cloud')).toMatchObject(shift ? { uuid: shift.uuid, ...shift.figures() } : {});
    for (const row of recordsOf((await elsewhere(at, 'GET', '/v3/Shift/list')).data)) {
      const closed = books.shifts.find(({ uuid }) => uuid === row.uuid && uuid !== shift?.uuid);
      if (closed) expect(row, story('a register that was closed before')).toMatchObject(closed.figures());
    }

    const customers = recordsOf((await elsewhere(at, 'GET', '/v3/Customer/list')).data);
    for (const customer of books.customers) if (customer.isMissed) customer.isDeleted = false;
    expectBalances(customers, books, 'on the cloud');
    for (const customer of books.customers) {
      const { displayName, balance, hasPaidAhead } = customer;
      const row = customers.find((one) => one.displayName === displayName);
      if (!row) continue;
      customer.uuid = String(row.uuid);
      const pending = await elsewhere(at, 'GET', `/v1/Ledger/customer/${row.serverId}/pending-payments`);
      const owed = clean(recordsOf(pending.data).reduce((sum, bill) => sum + numberOf(bill.pendingAmount), 0));
      const what = story(`bills that ${displayName} still owes`);
      if (hasPaidAhead) expect(owed, what).toBeGreaterThanOrEqual(clean(-balance));
      else expect(owed, what).toBe(clean(-balance));
    }
    for (const { uuid, amount, comment, isDeleted } of books.payments) {
      const entry = await onCloud('ledger', uuid);
      expect(entry, story(`payment of ${amount}`)).toEqual(
        isDeleted ? null : expect.objectContaining({ fields: expect.objectContaining({ amount, comment }) }),
      );
    }
    for (const [uuid, stock] of books.stock) {
      expect(await onCloud('product', uuid), story('stock on the cloud')).toMatchObject({ fields: { stockInHand: stock } });
    }
    const stored = recordsOf(await floor.tills[0]!.cloud.steer('GET', `/state?kind=order&businessId=${businessId}`));
    const bills = stored.map(({ uuid, fields }) => ({ ...parseRecord(parseRecord(fields).body), uuid }));
    expectBills(bills, books, 'on the cloud');
  }

  return {
    seeRegister,
    /** Checks that hold at any moment, because no other till changes what they read. */
    own: [seeRegister, seeRegister, seeCustomers, seeCustomer, seeShelf, seeShelf] as readonly Look[],
    quiet: [seeRegister, seeCustomers, seeCustomer, seeShelf, seeBills, seeProblems, agreeWithCloud] as readonly Look[],
  };
}
