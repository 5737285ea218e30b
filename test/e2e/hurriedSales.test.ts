// A cashier in a hurry on a slow line sells, leaves the screen, comes back and sells whatever bill still shows; now and then the page or
// the browser crashes in between. His steps are random. For a long trial:
// HURRY_WALKS=20 HURRY_SEED=1 npx vitest run test/e2e/hurriedSales.test.ts

import { randomInt } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../src/rules/values.ts';
import { openWithBill, recordsAt } from '../support/billOnPage.ts';
import { lotsOf } from '../support/lots.ts';
import { askTill, signInAt } from '../support/tillPage.ts';
import { crashPage, killBrowser } from './deaths.ts';
import { openTill, type Till } from './till.ts';

const WALKS = Number(process.env.HURRY_WALKS ?? 1);
const FIRST_SEED = Number(process.env.HURRY_SEED ?? randomInt(1_000_000));
const CUSTOMERS = 3; // on tiles, and as many at the counter
const MOST_DEATHS = 2; // after the fourth within a minute the program gives up

const PATIENCE = { timeout: 30_000 }; // for a busy computer
const LINE_MS = 500;
const ANSWER_MS = 2_400; // a sale on credit may wait this long for the customer's balance
const STORED_MS = 200; // by then the page has stored its last change
const LOOKS_EVERY_MS = 100;

const LINES = `['main.till .cart-item', 'main.counter tr[data-line]'].flatMap((line) => [...document.querySelectorAll(line)]).length`;
const WHERE = `document.querySelector('main.till, main.counter') ? (${LINES} > 0 ? 'bill' : 'noBill') : location.hash`;

/** Presses the keys that each screen needs, until no bill is left. */
async function sellWhatIsThere(till: Till): Promise<void> {
  const keys: Readonly<Record<string, readonly string[]>> = {
    bill: ['F7'],
    '#payment': ['F1', 'Enter'],
    '#paymentSuccess': ['Enter'],
    '#billing': [], // the bill shows in a moment
    '#counterBilling': [],
  };
  const look = () => till.page().evaluate<string>(WHERE);
  for (let where = await look(); where !== 'noBill'; where = await look()) {
    const asked = keys[where];
    if (!asked) await till.page().evaluate(`location.hash = '#billing'`);
    for (const key of asked ?? []) await till.page().keyboard.press(key);
    await sleep(LOOKS_EVERY_MS);
  }
}

async function soldOnCloud(till: Till): Promise<number[]> {
  const bills = recordsOf(await till.cloud.steer('GET', '/state?kind=bill&businessId=101'));
  const prices = bills.map(({ fields }) => numberOf(isRecord(fields) && isRecord(fields.body) && fields.body.netPrice));
  return prices.toSorted((a, b) => a - b);
}

type Pay = (onCredit: boolean) => Promise<void>;

const onTiles =
  (page: () => Page): Pay =>
  async (onCredit) => {
    await page().keyboard.press('F7');
    const way = page().getByRole('button', { name: onCredit ? /^Credit/ : /^Cash/ });
    await way.first().click(PATIENCE);
    await page().keyboard.press('Enter');
  };

const atCounter =
  (page: () => Page): Pay =>
  async (onCredit) => {
    if (onCredit) {
      await page().getByRole('combobox', { name: 'Payment Method' }).click(PATIENCE);
      await page().getByRole('option', { name: 'Credit' }).click(PATIENCE);
    }
    await page().keyboard.press('F7');
  };

/** Opens the register, and returns a customer without a credit limit. */
async function openShop(till: Till): Promise<JsonRecord> {
  await signInAt(till.page());
  await till.page().evaluate(`location.hash = '#billing'`);
  await till.page().getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await till.page().keyboard.press('Enter');
  await till.page().waitForURL(/#billing$/, PATIENCE);
  let customers: readonly JsonRecord[] = [];
  await expect.poll(async () => (customers = await recordsAt(till.page(), '/v3/Customer/list')), PATIENCE).not.toEqual([]);
  return customers.find(({ enableCreditLimit }) => !enableCreditLimit) ?? {};
}

function hurryAt(till: Till, seed: number, customer: JsonRecord) {
  const lot = lotsOf(seed);
  const told: string[] = [];
  const prices: number[] = [];
  let deaths = 0;
  const slowDown = (ms: number, path: string) =>
    till.cloud.steer('POST', '/faults', { match: { path }, times: 0, do: { kind: 'slow', ms, when: 'before' } });

  return {
    story: () => `seed ${seed}: ${told.join(' · ')}`,
    prices,
    async serve(pay: Pay): Promise<void> {
      const price = 11 + prices.length;
      prices.push(price);
      await openWithBill(till.page(), 'billing', { prices: [price], customer });
      await expect.poll(() => till.page().evaluate(WHERE), PATIENCE).toBe('bill');
      await slowDown(ANSWER_MS, '/v3/Customer/Get/*');
      await slowDown(LINE_MS, '*');

      const onCredit = lot() < 0.6; // then the till asks the server first
      const deeds = ['waits', 'leaves', ...(deaths < MOST_DEATHS ? ['page dies', 'browser dies'] : [])];
      const deed = deeds[Math.floor(lot() * deeds.length)] ?? '';
      if (deed.endsWith('dies')) deaths += 1;
      const after = Math.round(lot() ** 2 * (onCredit ? ANSWER_MS : STORED_MS));
      told.push(`${price} ${onCredit ? 'on credit' : 'in cash'}, ${deed} after ${after} ms`);
      const sell = async () => {
        await pay(onCredit);
        await sleep(after);
      };
      if (deed === 'page dies') await crashPage(till, sell);
      else if (deed === 'browser dies') await killBrowser(till, sell);
      else await sell();
      if (deed === 'leaves') await till.page().evaluate(`location.hash = '#dashboard'`);
      await sellWhatIsThere(till);
      await till.cloud.steer('DELETE', '/faults');
    },
  };
}

test.each(Array.from({ length: WALKS }, (_, walk) => FIRST_SEED + walk))(
  'each customer pays once, however hurried the cashier is: seed %d',
  async (seed) => {
    const till = await openTill({ seed: 0 });
    const { serve, prices, story } = hurryAt(till, seed, await openShop(till));
    for (let at = 0; at < CUSTOMERS; at++) await serve(onTiles(till.page));
    const layout = { homeScreenLayoutType: 2, showPaymentSuccess: true };
    expect(await askTill(till.page(), 'PUT', '/v3/Manage/EditBillingLayoutSetting', layout)).toMatchObject({ ok: true });
    for (let at = 0; at < CUSTOMERS; at++) await serve(atCounter(till.page));

    const isAllThere = async () => (await soldOnCloud(till)).length >= prices.length;
    await expect.poll(isAllThere, { ...PATIENCE, message: story() }).toBe(true);
    await till.page().evaluate('zelmarDesktop.syncNow()');
    await expect.poll(() => till.page().evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
    expect(await soldOnCloud(till), story()).toEqual(prices);
    if (WALKS > 1) console.log(story());
  },
);
