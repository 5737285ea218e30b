// A random day of a shop: two users, two businesses, two tills with one line that comes and goes, and other devices. After each step the
// register, a customer or the stock must agree with the books, even while uploads wait. From time to time everything is uploaded, and
// then both tills and the cloud must agree.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from 'vitest';
import { GROCERY_ID, KIOSK_ID } from '../../../sandbox/demo/people.ts';
import { demoUuid } from '../../../sandbox/testTill.ts';
import { numberOf, parseRecord } from '../../../src/rules/values.ts';
import { createDeeds } from './deeds.ts';
import { createLooks } from './looks.ts';
import { enterBill, openShiftBook, openShopBooks, PaidBy, type Place } from './shopBooks.ts';
import { openShopFloor, PRODUCTS } from './shopFloor.ts';

const UPLOAD_UNDER_WAY_MS = 200;
const LOOKS = 5;
const OLD_MS = 40 * 86_400_000; // a till can't refund such old bills without the server
const OLD_BILLS = 2;
const OWNER_EMAIL = 'asha@banyan.example';

export interface DayPlan {
  readonly seed: number;
  readonly turns: number;
  /** The number of deeds in each turn. */
  readonly deeds: number;
  /** Steps to leave out. The beginning of a turn is a step, and so is each deed. */
  readonly without?: ReadonlySet<number>;
}

/** The number of a step: of a turn's beginning, or of one of its deeds. */
export const stepOf = ({ deeds }: Pick<DayPlan, 'deeds'>, turn: number, deed = -1) => turn * (deeds + 1) + deed + 1;

/** Throws, with all steps so far, when a till or the cloud disagrees with the books. */
export async function liveShopDay(plan: DayPlan): Promise<void> {
  const floor = await openShopFloor(plan.seed);
  try {
    await liveOn(plan, floor);
  } finally {
    await floor.close();
  }
}

async function liveOn(plan: DayPlan, floor: Awaited<ReturnType<typeof openShopFloor>>): Promise<void> {
  const { lot, pick, tell, story, now, elsewhere, onCloud, billOf, becomeQuiet, tills } = floor;
  const deeds = createDeeds(floor);
  const looks = createLooks(floor);
  const [grocery, kiosk] = [openShopBooks(), openShopBooks()];
  const till = tills[0]!;
  const fresh = { shift: null, lastCustomer: null };
  const places: readonly Place[] = [
    { email: OWNER_EMAIL, userId: 1, businessId: GROCERY_ID, books: grocery, till, ...fresh },
    { email: 'ravi@banyan.example', userId: 2, businessId: GROCERY_ID, books: grocery, till, ...fresh },
    { email: OWNER_EMAIL, userId: 1, businessId: KIOSK_ID, books: kiosk, till, ...fresh },
  ];

  async function openBooks(): Promise<void> {
    for (const { businessId, books } of places) {
      for (const key of PRODUCTS[businessId]!) {
        const uuid = demoUuid('product', key, businessId);
        books.stock.set(uuid, numberOf(parseRecord((await onCloud('product', uuid))?.fields).stockInHand));
      }
    }
    const uuid = demoUuid('customer', 'manyPoints');
    const sunita = { uuid, displayName: 'Sunita Rao', limit: 2_000, balance: 0, hasPoints: true };
    grocery.customers.push({ ...sunita, hasPaidAhead: false, isDeleted: false, isMissed: false });
    for (let bill = 0; bill < OLD_BILLS; bill += 1) {
      const at = { ...places[0]!, shift: null };
      const old = billOf(at, { at: till.clock.now() - OLD_MS, paid: [{ paymentTypeId: PaidBy.Cash }] });
      expect(await elsewhere(at, 'POST', '/v3/Sales/Order/Create', old)).toMatchObject({ code: '0' });
      enterBill(at, old);
    }
  }

  /** Sells a bill on another device, in the user's open shift; without one, it is opened there first. */
  async function sellElsewhere(at: Place): Promise<void> {
    if (!at.shift) {
      const uuid = randomUUID();
      tell('shift opened on another device');
      await elsewhere(at, 'POST', '/v3/Shift/Create', { uuid, cashOnStart: 200, openedDate: now() });
      at.shift = openShiftBook(at.books, uuid, 200);
    }
    const bill = billOf(at, { paid: [{ paymentTypeId: PaidBy.Cash }] });
    tell(`bill ${bill.netPrice} on another device`);
    const reply = await elsewhere(at, 'POST', '/v3/Sales/Order/Create', bill);
    expect(reply, story('another device')).toMatchObject({ code: '0' });
    enterBill(at, bill);
  }

  /** Signs in and waits for the catalog, which brings the changes of others. */
  async function arrive(at: Place): Promise<void> {
    await floor.pulledSince(at, await floor.signIn(at));
    await looks.seeRegister(at);
    await deeds.openRegister(at);
  }

  /** Starts a turn with one user or both, each at a random till. */
  async function begin(turn: number): Promise<void> {
    const first = places[(plan.seed + turn) % places.length]!;
    const others = places.filter(({ userId }) => userId !== first.userId);
    floor.atWork = lot() < 0.5 ? [first, pick(others)] : [first];
    const free = lot() < 0.5 ? tills : tills.toReversed();
    for (const [index, at] of floor.atWork.entries()) {
      at.till = free[index]!;
      at.lastCustomer = null;
      tell(`${at.email} at ${at.businessId}, till ${tills.indexOf(at.till) + 1}`);
      if (lot() < 0.5) await sellElsewhere(at);
    }
    await Promise.all(floor.atWork.map(arrive));
    for (const at of floor.atWork) if (at.books.customers.length === 0) await deeds.addCustomer(at);
  }

  async function agree(): Promise<void> {
    await becomeQuiet();
    const isShared = (at: Place) => !floor.isAlone(at);
    // A new sign-in brings the changes of the other user.
    await Promise.all(floor.atWork.filter(isShared).map(async (at) => floor.pulledSince(at, await floor.signIn(at))));
    for (const at of floor.atWork) {
      for (let look = 0; look < LOOKS; look += 1) {
        await looks.seeRegister(at);
        if (!at.shift?.closedElsewhere) break;
        await sleep(UPLOAD_UNDER_WAY_MS); // the server's answer may still lack what was just uploaded
      }
    }
    for (const at of floor.atWork) for (const look of looks.quiet) await look(at);
    for (const { books } of places) for (const sale of books.sold) sale.returnedAt = null;
  }

  await openBooks();
  floor.beginStep(0);
  await begin(0);
  for (let turn = 0; turn < plan.turns; turn += 1) {
    const step = stepOf(plan, turn);
    if (!plan.without?.has(step) && turn > 0) {
      floor.beginStep(step);
      await agree();
      for (const at of floor.atWork) if (lot() < 0.4) await deeds.closeRegister(at);
      await becomeQuiet();
      await begin(turn);
    }
    for (let deed = 0; deed < plan.deeds; deed += 1) {
      if (plan.without?.has(stepOf(plan, turn, deed))) continue;
      floor.beginStep(stepOf(plan, turn, deed));
      const at = pick(floor.atWork);
      await deeds.openRegister(at);
      await pick(deeds.all)(at);
      if (lot() < 0.3) await sleep(lot() * UPLOAD_UNDER_WAY_MS);
      await (floor.isAlone(at) ? pick(looks.own) : looks.seeRegister)(at);
    }
  }
  await agree();
}
