// A cashier makes typing errors (a letter before a number, a point after it, Enter or a button twice), and customers change their minds or
// let somebody else go first. The steps are random, and each bill must be booked as it was meant in the end. For a long trial:
// SLIPS_BILLS=60 SLIPS_SEED=1 npx vitest run test/e2e/slips.test.ts

import { randomInt } from 'node:crypto';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { openCounter } from '../support/atCounter.ts';
import { recordsAt } from '../support/billOnPage.ts';
import { lotsOf } from '../support/lots.ts';
import { hearsKeys, isStored, paymentIsOver, pressEnterTwice, rest, scanAt, signInAt } from '../support/tillPage.ts';
import { hasShop, openTill, type Till } from './till.ts';

const BILLS = Number(process.env.SLIPS_BILLS ?? 4); // on each layout
const SEED = Number(process.env.SLIPS_SEED ?? randomInt(1_000_000));
const PATIENCE = { timeout: 30_000 }; // for a busy computer

const WAYS = { Cash: 2, Card: 4, UPI: 5, Credit: 1 } as const;
type Way = keyof typeof WAYS;
const GUESTS = ['Joseph D’Mello', 'Geetha Krishnan', 'Harish Gowda'] as const;

/** Without taxes, so that a bill is the sum of its lines. */
const GOODS = { 'FV-09': ['Tender coconut', 45], 'FV-10': ['Lemon', 6], '2000000000121': ['Toned milk 500 ml', 27] } as const;

interface Line {
  readonly name: string;
  quantity: number;
  price: number;
}

interface Money {
  readonly way: Way;
  /** The method chosen first, before the customer decides on `way`; null when the method was chosen earlier. */
  readonly first: Way | null;
  readonly received: string | null;
}

/** What a cashier can do on each of the two billing screens. `typed` is a number with its typing errors. */
interface Hand {
  readonly customerKey: string;
  count(line: Line, typed: string, enters: number): Promise<void>;
  /** Null where prices can't be changed. */
  readonly reprice: ((line: Line, typed: string, enters: number) => Promise<void>) | null;
  /** Presses a product's tile twice; null where products have no tiles. */
  readonly pair: ((name: string) => Promise<void>) | null;
  /** Gives a discount on the whole bill, in percent. */
  discount(typed: string, enters: number): Promise<void>;
  look(): Promise<void>;
  /** Puts the bill aside, because another customer goes first. */
  wait(): Promise<void>;
  goOn(): Promise<void>;
  /** Null where the payment method is chosen only on the payment screen. */
  readonly payBy: ((way: Way) => Promise<void>) | null;
  pay(money: Money): Promise<void>;
  /** Pays one part by card and the rest in cash. */
  payInParts(byCard: number, inCash: number): Promise<void>;
  finish(how: End): Promise<void>;
  /** Waits until the first item is on the bill. */
  begins(): Promise<void>;
}

/** The last button is pressed once or twice, or the next customer's first item is scanned before his empty bill shows. */
const ENDS = ['once', 'once', 'twice', 'scans on'] as const;
type End = (typeof ENDS)[number];

/** A bill as it must be booked. */
interface Meant {
  readonly lines: readonly (readonly (string | number)[])[];
  readonly guest: string | null;
  readonly paid: readonly (readonly number[])[];
}

type Lot = () => number;
const oneOf = <T>(lot: Lot, all: readonly T[]): T => all[Math.floor(lot() * all.length)]!;

function slipOf(lot: Lot, number: number, isWhole: boolean): { readonly typed: string; readonly enters: number } {
  const letter = lot() < 0.4 ? oneOf(lot, ['r', 'w', 'ü', 'pq']) : '';
  const point = lot() < 0.3 ? (isWhole ? '.7' : '.') : '';
  return { typed: letter + number + point, enters: lot() < 0.4 ? 2 : 1 };
}

function keysAt(page: Page) {
  const press = async (...keys: readonly string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const button = (name: string | RegExp) => page.getByRole('button', { name }).first();
  return {
    press,
    button,
    asks: () => hearsKeys(page),
    noQuestion: () => page.getByRole('dialog').waitFor({ ...PATIENCE, state: 'detached' }),
    /** Types at a person's speed, then presses Enter. */
    async answer(typed: string, enters: number) {
      await page.keyboard.type(typed, { delay: 60 });
      await rest(page);
      if (enters > 1) await pressEnterTwice(page);
      else await press('Enter');
    },
  };
}

function atCounter(page: Page): Hand {
  const { press, button, asks, noQuestion, answer } = keysAt(page);
  let waits = false;
  const wayField = page.getByRole('combobox', { name: 'Payment Method' });
  const payBy = async (way: Way) => {
    await wayField.click(PATIENCE);
    await page.getByRole('option', { name: way }).click(PATIENCE);
    await expect.poll(() => wayField.innerText()).toContain(way);
  };
  /** Changes the number in the line itself, or in a dialog. */
  const change = (part: 'quantity' | 'price') => async (line: Line, typed: string, enters: number) => {
    const row = page.locator('tr[data-line]', { hasText: line.name });
    await row.locator('.item').click(PATIENCE); // the first press chooses the line
    if (enters === 2) {
      await row.locator(`[data-part="${part}"]`).click(PATIENCE);
      await page.locator(`td[data-part="${part}"] input:focus`).waitFor(PATIENCE);
      await answer(typed, enters);
    } else {
      await press(part === 'price' ? 'p' : 'q');
      await asks();
      await answer(typed, enters);
      await noQuestion();
    }
  };
  return {
    customerKey: 'F5',
    count: change('quantity'),
    reprice: change('price'),
    pair: null,
    async discount(typed, enters) {
      await press('F2');
      await asks();
      await answer(typed, enters);
      await noQuestion();
    },
    async look() {
      await press('Control+s');
      await page.locator('main.counter').waitFor({ ...PATIENCE, state: 'detached' });
      await page.evaluate(`location.hash = '#billing'`);
      await page.locator('main.counter tr[data-line]').first().waitFor(PATIENCE);
    },
    async wait() {
      await press('F11');
      await page.getByText('Total Items: 0').waitFor(PATIENCE);
      waits = true;
    },
    async goOn() {
      waits = false;
      await page.evaluate('new Promise((done) => setTimeout(done, 650))'); // an earlier F7 would count as a repeat of the last one
    },
    payBy,
    async pay({ way, first, received }) {
      if (first) await payBy(first);
      if (first) await payBy(way);
      if (!received) return;
      await button(/^More/).click(PATIENCE);
      await asks();
      await answer(received, 1);
      await noQuestion();
    },
    async payInParts(byCard, inCash) {
      await button(/^More/).click(PATIENCE);
      await asks();
      await button('Split Payment').click(PATIENCE);
      await page.getByRole('dialog').getByRole('button', { name: 'Card' }).first().click(PATIENCE);
      await press('Delete');
      await answer(String(byCard), 1);
      await page.getByText(/^Remaining/).waitFor(PATIENCE);
      await answer(String(inCash), 1);
      await page.getByText('Fully Paid').waitFor(PATIENCE);
      await answer('', 1);
      await noQuestion();
    },
    async finish(how) {
      if (how === 'twice') await button(/^Save Bill/).dblclick(PATIENCE);
      else await press('F7');
      if (waits) await expect.poll(() => page.locator('nav.bills .bill').count(), PATIENCE).toBe(1);
      else if (how !== 'scans on') await page.getByText('Total Items: 0').waitFor(PATIENCE);
    },
    async begins() {
      await page
        .locator('main.counter .still[inert]')
        .first()
        .waitFor({ ...PATIENCE, state: 'detached' });
      await page.getByText('Total Items: 1').waitFor(PATIENCE);
    },
  };
}

function onTiles(page: Page): Hand {
  const { press, button, asks, noQuestion, answer } = keysAt(page);
  const openPayment = async () => {
    await press('F7');
    await button(/^Cash(?! Register)/).waitFor(PATIENCE);
  };
  return {
    customerKey: 'F4',
    async count(line, typed, enters) {
      await page.locator('.cart-item', { hasText: line.name }).locator('.line').click(PATIENCE);
      await asks();
      await press('Enter');
      await page.getByText('Change Quantity').waitFor(PATIENCE);
      await asks();
      await answer(typed, enters);
      await page.getByText('Change Quantity').waitFor({ ...PATIENCE, state: 'detached' });
      await button(/^Add to Cart/).click(PATIENCE);
      await noQuestion();
    },
    reprice: null,
    async pair(name) {
      await press('F2');
      await page.keyboard.type(name, { delay: 60 });
      await page.locator('.product-grid .card', { hasText: name }).first().dblclick(PATIENCE);
    },
    async discount(typed, enters) {
      await button(/^(\+ Discount|Discount: )/).click(PATIENCE);
      await asks();
      await answer(typed, enters);
      await noQuestion();
    },
    async look() {
      await page.evaluate(`location.hash = '#settingsPosDisplay'`);
      await page.locator('main.till').waitFor({ ...PATIENCE, state: 'detached' });
      await page.evaluate(`location.hash = '#billing'`);
      await page.locator('main.till .cart-item').first().waitFor(PATIENCE);
    },
    async wait() {
      await press('F8');
      await asks();
      await answer('Table 4', 1);
      await page.getByText('Cart is empty').first().waitFor(PATIENCE);
    },
    async goOn() {
      await press('F9');
      await button('Resume Order').click(PATIENCE);
      await page.locator('main.till .cart-item').first().waitFor(PATIENCE);
    },
    payBy: null,
    async pay({ way, first, received }) {
      await openPayment();
      if (first && first !== way) {
        await button(new RegExp(`^${first}`)).click(PATIENCE);
        await button('Back').click(PATIENCE); // the customer changes his mind
        await openPayment();
      }
      await button(new RegExp(`^${way}(?! Register)`)).click(PATIENCE);
      if (received) await page.keyboard.type(received, { delay: 60 });
    },
    async payInParts(byCard) {
      await openPayment();
      await button(/^Card/).click(PATIENCE);
      await page.keyboard.type(String(byCard), { delay: 60 });
      await button(/^Cash(?! Register)/).click(PATIENCE);
    },
    async finish(how) {
      await rest(page);
      await press('Enter');
      await paymentIsOver(page);
      if (how === 'scans on') return;
      if (how === 'twice') await button(/^New Order/).dblclick(PATIENCE);
      else await press('Enter');
      await page.getByText('Cart is empty').first().waitFor(PATIENCE);
    },
    begins: () => page.locator('main.till .cart-item').first().waitFor(PATIENCE),
  };
}

function cashierAt(page: Page, lot: Lot) {
  const { press, asks, noQuestion } = keysAt(page);
  const told: string[] = [];
  const meant: Meant[] = [];
  const drawGoods = () => oneOf(lot, Object.entries(GOODS));
  const note = (lines: Line[], name: string, price: number, quantity: number) => {
    const same = lines.find((line) => line.name === name);
    if (same) same.quantity += quantity;
    else lines.push({ name, quantity, price });
  };
  const add = async (lines: Line[]) => {
    const [code, [name, price]] = drawGoods();
    told.push(name);
    await scanAt(page, code);
    note(lines, name, price, 1);
  };
  const choose = async (name: string, key: string) => {
    await press(key);
    await asks();
    await page.keyboard.type(name.slice(0, 6), { delay: 60 });
    await page.getByText('1 customer').waitFor(PATIENCE);
    await press('Enter');
    await noQuestion();
  };

  async function serve(hand: Hand, isBetween = false): Promise<void> {
    const lines: Line[] = [];
    let guest: string | null = null;
    let chosen: Way | null = null;
    let percent = 0;
    let hasWaited = isBetween;
    const drawWay = () =>
      oneOf(
        lot,
        (Object.keys(WAYS) as Way[]).filter((way) => guest || way !== 'Credit'),
      );
    await add(lines);
    await hand.begins();
    const deeds = {
      add: () => add(lines),
      async count() {
        const line = oneOf(lot, lines);
        line.quantity = 2 + Math.floor(lot() * 18);
        const { typed, enters } = slipOf(lot, line.quantity, true);
        told.push(`${line.name}: "${typed}"${enters > 1 ? ' twice' : ''}`);
        await hand.count(line, typed, enters);
      },
      async reprice() {
        if (!hand.reprice) return;
        const line = oneOf(lot, lines);
        line.price = 5 + Math.floor(lot() * 60);
        const { typed, enters } = slipOf(lot, line.price, false);
        told.push(`${line.name} for "${typed}"${enters > 1 ? ' twice' : ''}`);
        await hand.reprice(line, typed, enters);
      },
      async pair() {
        if (!hand.pair) return;
        const [, [name, price]] = drawGoods();
        told.push(`${name} pressed twice`);
        await hand.pair(name);
        note(lines, name, price, 2);
      },
      async discount() {
        percent = oneOf(lot, [5, 10, 20]);
        const { typed, enters } = slipOf(lot, percent, false);
        told.push(`"${typed}" % off${enters > 1 ? ' twice' : ''}`);
        await hand.discount(typed, enters);
      },
      async wait() {
        if (hasWaited) return;
        hasWaited = true;
        told.push('waits [');
        await hand.wait();
        await serve(hand, true);
        told.push(']');
        await hand.goOn();
      },
      async guest() {
        guest = oneOf(lot, GUESTS);
        told.push(`for ${guest}`);
        await choose(guest, hand.customerKey);
      },
      async look() {
        told.push('looks at the settings');
        await hand.look();
      },
      async reload() {
        told.push('loads the page anew');
        const loaded = page.waitForEvent('load', PATIENCE);
        await page.evaluate('location.reload()');
        await loaded;
        await page.locator('main.till .cart-item, main.counter tr[data-line]').first().waitFor(PATIENCE);
        // By then the shop's lists are loaded. An item scanned earlier waits for them, and is lost when the screen is left.
        await isStored(page);
      },
      async payBy() {
        if (!hand.payBy) return;
        chosen = drawWay();
        told.push(`by ${chosen}`);
        await hand.payBy(chosen);
      },
    };
    for (let deed = 1 + Math.floor(lot() * 5); deed > 0; deed--) await oneOf(lot, Object.values(deeds))();

    const first = chosen ? null : drawWay();
    const way = chosen ?? drawWay();
    const sum = lines.reduce((all, { quantity, price }) => all + quantity * price, 0);
    const total = Math.round(sum * (1 - percent / 100)); // as the shop rounds it
    const byCard = lot() < 0.25 ? Math.ceil(lot() * (total - 1)) : 0;
    const inCash = total - byCard;
    const received = way === 'Cash' && lot() < 0.7 ? slipOf(lot, total + Math.floor(lot() * 100), false).typed : null;
    const end = isBetween ? 'once' : oneOf(lot, ENDS);
    if (byCard > 0) {
      told.push(`${total}, ${byCard} of it by card`);
      await hand.payInParts(byCard, inCash);
    } else {
      told.push(`${total} by ${!first || first === way ? '' : `${first}, no, `}${way}${received ? `, gives "${received}"` : ''}`);
      await hand.pay({ way, first, received });
    }
    told.push(`${end} |`);
    await hand.finish(end);
    const inParts = [
      [WAYS.Card, byCard],
      [WAYS.Cash, inCash],
    ];
    meant.push({
      lines: lines.map(({ name, quantity, price }) => [name, quantity, price]).toSorted(),
      guest,
      paid: byCard > 0 ? inParts : [[WAYS[way], total]],
    });
  }
  return { story: () => told.join(' · '), meant, serve };
}

async function booked(till: Till) {
  const customers = await recordsAt(till.page(), '/v3/Customer/list');
  const bills = recordsOf(await till.cloud.steer('GET', '/state?kind=bill&businessId=101'));
  return bills.map((bill) => {
    const body = parseRecord(parseRecord(bill.fields).body);
    const number = (record: JsonRecord, ...fields: readonly string[]) => fields.map((field) => numberOf(record[field]));
    return {
      lines: recordsOf(body.listOrderItems)
        .map((line) => [String(line.itemName), ...number(line, 'quantity', 'price')])
        .toSorted(),
      guest: customers.find(({ uuid }) => uuid === body.customerUUID)?.displayName ?? null,
      paid: recordsOf(body.listOrderPayments).map((part) => number(part, 'paymentTypeId', 'paymentTotal')),
    };
  });
}

test.each([
  ['at the counter', atCounter],
  ['on tiles', onTiles],
] as const)(
  '%s, each bill is booked as the cashier meant it, despite his typing errors',
  { timeout: 60_000 + BILLS * 60_000 },
  async (_where, handAt) => {
    const till = await openTill({ seed: 0 });
    const page = till.page();
    await page.setViewportSize({ width: 1366, height: 768 });
    if (handAt === atCounter) await openCounter(page);
    else {
      await signInAt(page);
      await page.evaluate(`location.hash = '#billing'`);
      await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
      await page.keyboard.press('Enter');
      await page.locator('.product-grid .card').first().waitFor(PATIENCE);
    }
    await hasShop(till);
    const { serve, meant, story } = cashierAt(page, lotsOf(SEED));
    const told = () => `seed ${SEED}: ${story()}`;
    while (meant.length < BILLS) {
      await serve(handAt(page)).catch((cause: unknown) => {
        throw new Error(told(), { cause });
      });
    }
    await page.evaluate('zelmarDesktop.syncNow()');
    await expect.poll(async () => (await booked(till)).length, { ...PATIENCE, message: told() }).toBe(meant.length);
    const inOrder = (bills: readonly unknown[]) => bills.map((bill) => JSON.stringify(bill)).toSorted(); // bills of one second come in any order
    expect(inOrder(await booked(till)), told()).toEqual(inOrder(meant));
    if (process.env.SLIPS_BILLS) console.log(told());
  },
);
