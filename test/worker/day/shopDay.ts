// A day drawn by lot: two cashiers and two businesses at one till, another device beside it, and a line that comes and goes. After
// every deed the cashier looks at the register, a customer or the shelf, and what he sees has to be what the books say, whatever is
// on its way. In between come quiet moments, when the cloud has to say the same.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from 'vitest';
import { GROCERY_ID, KIOSK_ID } from '../../../sandbox/demo/people.ts';
import { demoUuid } from '../../../sandbox/testTill.ts';
import { numberOf, parseRecord } from '../../../src/rules/values.ts';
import type { WorkerTill } from '../workerTill.ts';
import { createDeeds } from './deeds.ts';
import { createLooks } from './looks.ts';
import { openShiftBook, PaidBy, type Place, type ShopBooks } from './shopBooks.ts';
import { createShopFloor, PRODUCTS } from './shopFloor.ts';

export interface ShopDay {
  /** Somebody works for a while; then everything goes quiet and has to agree. */
  work(deeds: number): Promise<void>;
}

const UPLOAD_UNDER_WAY_MS = 200;

function placesOf(): readonly Place[] {
  const booksOf = (): ShopBooks => ({ customers: [], stock: new Map(), bills: new Map() });
  const [grocery, kiosk] = [booksOf(), booksOf()];
  return [
    { email: 'asha@banyan.example', userId: 1, businessId: GROCERY_ID, books: grocery, shift: null, sold: [] },
    { email: 'ravi@banyan.example', userId: 2, businessId: GROCERY_ID, books: grocery, shift: null, sold: [] },
    { email: 'asha@banyan.example', userId: 1, businessId: KIOSK_ID, books: kiosk, shift: null, sold: [] },
  ];
}

export async function openShopDay(till: WorkerTill, seed: number): Promise<ShopDay> {
  const floor = createShopFloor(till, seed);
  const { lot, pick, tell, story, now, save, elsewhere, billOf, enterBill, becomeQuiet } = floor;
  const deeds = createDeeds(floor);
  const looks = createLooks(floor);
  const places = placesOf();
  const unseen = places.toSorted(() => lot() - 0.5); // each at least once

  async function openRegister(at: Place): Promise<void> {
    if (at.shift) return;
    const uuid = randomUUID();
    tell('shift opened');
    await save('POST', '/v3/Shift/Create', { uuid, cashOnStart: 100, openedDate: now() });
    at.shift = openShiftBook(uuid, 100);
  }
  /** In the shift that he has open, here or there. */
  async function sellElsewhere(at: Place): Promise<void> {
    if (!at.shift) {
      const uuid = randomUUID();
      tell('shift opened on another device');
      await elsewhere(at, 'POST', '/v3/Shift/Create', { uuid, cashOnStart: 200, openedDate: now() });
      at.shift = openShiftBook(uuid, 200);
    }
    const bill = billOf(at, { paid: [{ paymentTypeId: PaidBy.Cash }] });
    tell(`bill ${bill.netPrice} on another device`);
    const reply = await elsewhere(at, 'POST', '/v3/Sales/Order/Create', bill);
    expect(reply, story('another device')).toMatchObject({ code: '0' });
    enterBill(at, bill);
  }
  async function closeRegister(at: Place): Promise<void> {
    if (!at.shift) return;
    tell('shift closed');
    await save('PUT', '/v3/Shift/Close', { uuid: at.shift.uuid, cashOnEnd: 100, closedDate: now(), updatedDate: now() });
    at.shift = null;
    at.sold = [];
  }

  /** Signs in and waits for the catalog: what others did meanwhile comes with it. */
  async function begin(at: Place): Promise<void> {
    tell(`${at.email} at ${at.businessId}`);
    floor.lastCustomer = null;
    if (lot() < 0.5) await sellElsewhere(at);
    const startedAt = await floor.signIn(at);
    await floor.pulledSince(startedAt);
    await openRegister(at);
    await looks.seeRegister(at);
    if (at.books.customers.length === 0) await deeds.addCustomer(at);
  }

  for (const { businessId, books } of places) {
    for (const key of PRODUCTS[businessId]!) {
      const uuid = demoUuid('product', key, businessId);
      const { fields } = parseRecord(await till.onCloud('product', uuid));
      books.stock.set(uuid, numberOf(parseRecord(fields).stockInHand));
    }
  }

  return {
    async work(count) {
      const at = unseen.shift() ?? pick(places);
      await begin(at);
      for (let deed = 0; deed < count; deed += 1) {
        await pick(deeds.all)(at);
        if (lot() < 0.3) await sleep(lot() * UPLOAD_UNDER_WAY_MS);
        await pick(looks.all)(at);
      }
      await becomeQuiet();
      for (const look of looks.all) await look(at);
      await looks.agreeWithCloud(at);
      if (lot() < 0.4) await closeRegister(at);
      await becomeQuiet();
    },
  };
}
