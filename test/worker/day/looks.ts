// What the cashier looks at, and what the owner would find on the cloud: both have to be what the books say.

import { expect } from 'vitest';
import { numberOf, parseRecord, recordsOf } from '../../../src/rules/values.ts';
import { clean, type Place } from './shopBooks.ts';
import type { ShopFloor } from './shopFloor.ts';

export type Look = (at: Place) => Promise<void>;

export function createLooks(floor: ShopFloor) {
  const { ask, story, pick, elsewhere, till } = floor;

  async function seeRegister({ shift }: Place): Promise<void> {
    if (!shift) return;
    const seen = parseRecord((await ask('GET', '/v3/Shift/GetActiveDetail')).shift);
    expect(seen, story('register')).toMatchObject({ uuid: shift.uuid, ...shift.figures() });
  }
  async function seeCustomers({ books }: Place): Promise<void> {
    const listed = new Map(recordsOf((await ask('GET', '/v3/Customer/list')).data).map((row) => [row.uuid, row]));
    for (const { uuid, displayName, balance } of books.customers) {
      expect(listed.get(uuid)?.totalBalance, story(`balance of ${displayName} in the list`)).toBe(balance);
    }
  }
  async function seeCustomer({ books }: Place): Promise<void> {
    const { uuid, displayName, balance } = floor.lastCustomer ?? pick(books.customers);
    const listed = recordsOf((await ask('GET', '/v3/Customer/list')).data).find((row) => row.uuid === uuid);
    const { customer } = await ask('GET', `/v3/Customer/Get/${listed?.serverId}`);
    expect(parseRecord(customer).totalBalance, story(`balance of ${displayName}`)).toBe(balance);
  }
  async function seeShelf({ books }: Place): Promise<void> {
    const shown = new Map(recordsOf((await ask('GET', '/v3/Product/list')).data).map((row) => [row.uuid, row.stockInHand]));
    for (const [uuid, stock] of books.stock) expect(shown.get(uuid), story('stock')).toBe(stock);
  }

  async function agreeWithCloud(at: Place): Promise<void> {
    const { books, shift, businessId } = at;
    const cloudShift = parseRecord((await elsewhere(at, 'GET', '/v3/Shift/GetActiveDetail')).shift);
    if (shift) expect(cloudShift, story('register on the cloud')).toMatchObject({ uuid: shift.uuid, ...shift.figures() });
    const customers = recordsOf((await elsewhere(at, 'GET', '/v3/Customer/list')).data);
    for (const { uuid, displayName, balance } of books.customers) {
      const customer = customers.find((row) => row.uuid === uuid);
      expect(customer?.totalBalance, story(`balance of ${displayName} on the cloud`)).toBe(balance);
      const pending = await elsewhere(at, 'GET', `/v1/Ledger/customer/${customer?.serverId}/pending-payments`);
      const owed = recordsOf(pending.data).reduce((sum, bill) => sum + numberOf(bill.pendingAmount), 0);
      expect(clean(owed), story(`bills that ${displayName} still owes`)).toBe(clean(-balance));
    }
    for (const [uuid, stock] of books.stock) {
      expect(await till.onCloud('product', uuid), story('stock on the cloud')).toMatchObject({ fields: { stockInHand: stock } });
    }
    for (const [uuid, netPrice] of books.bills) {
      const bill = await till.onCloud('order', uuid);
      expect(numberOf(parseRecord(parseRecord(bill?.fields).body).netPrice), story(`bill in ${businessId}`)).toBe(netPrice);
    }
  }

  const all: readonly Look[] = [seeRegister, seeCustomers, seeCustomer, seeShelf];
  return { seeRegister, all, agreeWithCloud };
}
