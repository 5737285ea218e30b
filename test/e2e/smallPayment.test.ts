// The payment in a low or narrow window, as on most tills: Full HD at 150 % is 1280 × 640, a taskbar leaves 1366 × 690, and who zooms in on
// that has 1093 × 557 or 911 × 512. Whatever is pressed or read while money is taken has its place there.

import { beforeAll, expect, test } from 'vitest';
import { payOnPage, recordsAt } from '../support/billOnPage.ts';
import { keep, openAnew, signInAt } from '../support/tillPage.ts';
import { hasShop, shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const HAS_POINTS = 'Sunita Rao';
const LOW = [
  { width: 1280, height: 640 },
  { width: 1366, height: 690 },
  { width: 1093, height: 557 },
  { width: 911, height: 512 },
];

const till = shareTill();

beforeAll(async () => {
  const page = till().page();
  await signInAt(page);
  await page.evaluate(`location.hash = '#billing'`); // nobody sells without a register
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('2000');
  await page.keyboard.press('Enter');
  await page.waitForURL(/#billing$/, PATIENCE);
});

async function payAs(totalBalance: number) {
  const page = till().page();
  await hasShop(till());
  const customers = await recordsAt(page, '/v3/Customer/list');
  const customer =
    customers.find(({ displayName }) => displayName === HAS_POINTS) ?? expect.fail(`Nobody is called ${HAS_POINTS}`);
  await payOnPage(page, { prices: [598], customer: { ...customer, totalBalance } });
  return page;
}

/** Of all that is found, what lies under something else at its middle, or outside the window. */
const covered = (selector: string) =>
  till()
    .page()
    .evaluate<string[]>(`[...document.querySelectorAll('${selector}')].filter((part) => {
    const { x, y, width, height } = part.getBoundingClientRect();
    return width > 0 && !part.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  }).map((part) => part.textContent)`);

test('the digits, what was typed, the change and each way to pay are in sight, with the digits open and without them', async () => {
  const page = await payAs(120);
  const ways = page.locator('.ways .raised');
  for (const size of LOW) {
    await page.setViewportSize(size);
    expect([await ways.count(), await covered('.ways .raised')]).toEqual([5, []]);
  }
  await page.getByRole('button', { name: 'Keypad', exact: true }).click();
  for (const digit of '1000') await page.getByRole('button', { name: digit, exact: true }).click();
  await expect.poll(() => page.locator('.reckoning .sum').textContent()).toBe('Change₹402.00');
  for (const size of LOW) {
    await page.setViewportSize(size);
    expect(await covered('.entry .fig, .pad .raised, .reckoning .sum')).toEqual([]);
    const list = (await ways.first().isVisible()) ? '.ways .raised' : '.tenders .flat';
    expect([await page.locator(list).filter({ visible: true }).count(), await covered(list)]).toEqual([5, []]);
  }
});

const OUTSIDE = `[...document.querySelectorAll('.guest > :is(svg, b), .guest .money, .redeem > *')].filter((part) => {
  const [inner, outer] = [part, part.closest('button')].map((each) => each.getBoundingClientRect());
  return inner.left < outer.left || inner.right > outer.right || inner.top < outer.top || inner.bottom > outer.bottom;
}).map((part) => part.outerHTML)`;

test('in a narrow bar stand who pays, what he owes and what he has in points, in long languages too', async () => {
  const page = await payAs(-120);
  await page.setViewportSize({ width: 1024, height: 768 });
  for (const lang of ['en', 'ta', 'ar']) {
    await keep(page, 'posLanguage', lang);
    await openAnew(page, 'payment');
    await page.locator(`html[lang=${lang}] .redeem`).waitFor(PATIENCE);
    expect(await page.locator('.guest .bad .money').textContent()).toContain('120.00'); // red, as in the list of customers
    await expect.poll(() => page.evaluate(OUTSIDE)).toEqual([]);
    expect(await page.locator('.guest > b').evaluate((name: { clientWidth: number }) => name.clientWidth)).toBeGreaterThanOrEqual(
      74,
    );
  }
});
