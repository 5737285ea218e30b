// Everything that is pressed or read during a payment is in sight in a low or narrow window, as on most tills: Full HD at 150 % is
// 1280 × 640, a taskbar leaves 1366 × 690, and zooming in on that leaves 1093 × 557 or 911 × 512.

import { beforeAll, expect, test } from 'vitest';
import { payOnPage, recordsAt } from '../support/billOnPage.ts';
import { askTill, keep, openAnew, signInAt } from '../support/tillPage.ts';
import { hasShop, shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const HAS_POINTS = 'Sunita Rao';
const ZOOMED = [
  { width: 1093, height: 557 },
  { width: 911, height: 512 },
];
const LOW = [{ width: 1280, height: 640 }, { width: 1366, height: 690 }, ...ZOOMED];

const till = shareTill();

beforeAll(async () => {
  const page = till().page();
  await signInAt(page);
  await page.evaluate(`location.hash = '#billing'`); // leads to the form that opens the register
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

/** The texts of the elements whose middle is covered by something else or lies outside the window. */
const covered = (selector: string) =>
  till()
    .page()
    .evaluate<string[]>(`[...document.querySelectorAll('${selector}')].filter((part) => {
    const { x, y, width, height } = part.getBoundingClientRect();
    return width > 0 && !part.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  }).map((part) => part.textContent)`);

test('in a low window the payment methods and the change are visible, with the keypad open and closed', async () => {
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

test('a narrow payment bar shows the customer’s name, debt and points, also in languages with long words', async () => {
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

/** The texts of the elements that are covered once the window is zoomed in. */
async function coveredZoomed(selector: string): Promise<string[]> {
  const found: string[] = [];
  for (const size of ZOOMED) {
    await till().page().setViewportSize(size);
    found.push(...(await covered(selector)).map((text) => `${text} at ${size.width}`));
  }
  return found;
}

const ON_EACH_OTHER = `(() => {
  const parts = [...document.querySelectorAll('.locked :is(h1, p, button)')].filter((part) => part.checkVisibility());
  const boxes = parts.map((part) => part.getBoundingClientRect());
  const meets = (one, other) => one.left < other.right && other.left < one.right && one.top + 2 < other.bottom && other.top + 2 < one.bottom;
  return parts.filter((_, at) => boxes.some((box, other) => other < at && meets(box, boxes[at]))).map((part) => part.textContent);
})()`;

test('the keypads for a weight and for the PIN are fully visible in a zoomed-in window', async () => {
  const page = till().page();
  await keep(page, 'posLanguage', 'en');
  await openAnew(page, 'billing');
  await page.locator('.card', { hasText: 'Tomatoes' }).click(PATIENCE);
  const digits = page.locator('.keypad .raised');
  await digits.first().waitFor(PATIENCE);
  expect([await digits.count(), await coveredZoomed('.bill-pad .raised')]).toEqual([12, []]);

  await keep(page, 'pos_pin_lock_v1', '{"pins":{"1":"of somebody"}}');
  await page.evaluate('location.reload()');
  await page.locator('.locked .raised').first().waitFor(PATIENCE);
  const seen = [await digits.count(), await coveredZoomed('.locked button'), await page.evaluate(ON_EACH_OTHER)];
  await keep(page, 'pos_pin_lock_v1', '{}');
  expect(seen).toEqual([11, [], []]);
});

test.each([1, 2, 3, 4, 5])('after a sale, the receipt buttons are visible in a zoomed-in window: design %i', async (design) => {
  const page = till().page();
  const look = { paymentSuccessDesign: design, autoRedirectSeconds: 0, showPaymentSuccess: true };
  expect(await askTill(page, 'PUT', '/v3/Manage/EditBillingLayoutSetting', look)).toMatchObject({ ok: true });
  await payAs(-120);
  await page.keyboard.press('F1');
  await page.getByRole('button', { name: '₹1,000.00' }).click(PATIENCE);
  await page.locator('.go .pay').click(PATIENCE);
  await page.locator('.receiptButtons button').first().waitFor(PATIENCE);
  await page.locator('.wayOn button').click({ ...PATIENCE, trial: true }); // the cards appear one after the other
  expect(await coveredZoomed('.receiptButtons button, .wayOn button')).toEqual([]);
});

test('the header of the customer list stays in one row while the list is scrolled', async () => {
  const page = await payAs(-120);
  await page.locator('.flat.guest').click(PATIENCE);
  await page.getByRole('dialog').locator('tbody tr').last().scrollIntoViewIfNeeded(PATIENCE);
  const tops = `[...document.querySelectorAll('[role=dialog] thead tr > *')].map((cell) => cell.getBoundingClientRect().top)`;
  expect(new Set(await page.evaluate<number[]>(tops)).size).toBe(1);
});

test('ten payment methods push nothing out of the window, and the last one can be scrolled to', async () => {
  for (const name of ['Voucher', 'Gift card', 'Transfer', 'Wallet', 'Points card']) {
    expect(await askTill(till().page(), 'POST', '/v3/PaymentType/Create', { name, isActive: true })).toMatchObject({ ok: true });
  }
  const page = await payAs(-120);
  const ways = page.locator('.ways .raised');
  await expect.poll(() => ways.count()).toBe(10);
  for (const size of LOW) {
    await page.setViewportSize(size);
    await ways.last().scrollIntoViewIfNeeded();
    expect(await covered('.ways .raised:last-child, .notes button, .noteline > *, .go button')).toEqual([]);
  }
});
