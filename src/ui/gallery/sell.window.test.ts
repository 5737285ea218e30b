import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery, type View } from '../../../test/support/openGallery.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery?.close());

/** Every amount that sticks out of its place, lies over a neighbour, or is too small to be read. */
const squeezedOut = (page: Page) =>
  page.evaluate<string[]>(`[...document.querySelectorAll('.fig, .fit, .cart-item .sum')].flatMap((figure) => {
    const place = figure.parentElement;
    const [box, room] = [figure.getBoundingClientRect(), place.getBoundingClientRect()];
    const near = [...place.children].filter((other) => other !== figure).map((other) => other.getBoundingClientRect());
    const key = figure.closest('button');
    const pushes = key?.scrollWidth > key?.clientWidth;
    const covers = near.some((other) => box.left < other.right - 1 && other.left < box.right - 1 && box.top < other.bottom - 4 && other.top < box.bottom - 4);
    const out = box.left < room.left - 0.5 || box.right > room.right + 0.5;
    const small = parseFloat(getComputedStyle(figure).fontSize) < 9;
    return covers || out || small || pushes ? [figure.textContent + (covers ? ' covers' : '') + (out ? ' sticks out' : '') + (small ? ' small' : '') + (pushes ? ' pushes' : '')] : [];
  })`);

test.each<View>([{ lang: 'en', long: true }, { lang: 'ar' }, { lang: 'hi', long: true }])(
  'no amount is cut, wrapped or pushed away: $lang',
  async (view) => {
    for (const section of ['sell', 'data']) {
      const { page } = await gallery.show({ ...view, section });
      expect(await squeezedOut(page)).toEqual([]);
      await page.close();
    }
  },
);

test('a large amount gets a smaller font, and its row keeps its height', async () => {
  const { page } = await gallery.show({ section: 'sell' });
  const sizeOf = async (amount: string) =>
    page.evaluate<[number, number]>(`(() => {
      const figure = [...document.querySelectorAll('.tot .fig')].find(({ textContent }) => textContent === ${JSON.stringify(amount)});
      return [Math.round(parseFloat(getComputedStyle(figure).fontSize)), figure.parentElement.offsetHeight];
    })()`);
  expect(await sizeOf('₹598.00')).toEqual([50, 64]);
  expect(await sizeOf('₹9999.99')).toEqual([50, 64]);
  expect(await sizeOf('KWD 1234567.146')).toEqual([30, 64]);
  expect(await sizeOf('₹999999999.99')).toEqual([28, 64]);
  await page.close();
});

test('a click on a line of the bill selects it, and its × removes it without selecting it', async () => {
  const { page } = await gallery.show({ section: 'sell' });
  const bill = page.locator('.lines').first();
  expect((await bill.getByRole('listitem').nth(2).boundingBox())!.height).toBeLessThan(80); // its long name takes two lines
  await bill.getByRole('button', { name: 'Filter coffee' }).click();
  await expect.poll(() => bill.locator('[aria-current]').innerText()).toContain('Filter coffee');
  await bill.getByRole('button', { name: 'Remove' }).nth(1).click();
  await expect.poll(() => bill.getByRole('listitem').count()).toBe(2);
  await expect.poll(() => bill.locator('[aria-current]').innerText()).toContain('Filter coffee');
  await page.close();
});

test('a long product name takes two lines on its card without making it higher', async () => {
  const { page } = await gallery.show({ section: 'sell' });
  const sizes = (name: string) =>
    page.evaluate<[number, boolean][]>(`[...document.querySelectorAll('.cards .card:has(.img)')].map((card) => {
      const line = card.querySelector('.nm');
      line.textContent = ${JSON.stringify(name)};
      return [card.offsetHeight, line.offsetHeight > 1.5 * parseFloat(getComputedStyle(line).lineHeight)];
    })`);
  const short = await sizes('Tea');
  expect(await sizes('Roasted peanuts, salted, 200 g')).toEqual(short.map(([height]) => [height, true]));
  await page.close();
});

test('a product photo that does not load is replaced by the product’s shape', async () => {
  const { page } = await gallery.show({ section: 'sell' });
  const card = page.getByRole('button', { name: 'KWD' }).first();
  await card.scrollIntoViewIfNeeded();
  await card.locator('.shape').waitFor();
  const alone = page.locator('.shape.sun', { hasText: 'Te' });
  await alone.scrollIntoViewIfNeeded();
  await expect.poll(() => page.locator('img[src="data:image/png,none"]').count()).toBe(0);
  await page.close();
});

test('the mouse wheel scrolls the categories, and a chosen one scrolls into view', async () => {
  const { page } = await gallery.show({ section: 'sell', width: 1024, height: 700 });
  const row = page.getByRole('navigation', { name: 'Categories' });
  await expect.poll(() => page.evaluate('scrollY')).toBe(0); // only the row moves
  const moved = () => row.evaluate((element: { scrollLeft: number }) => element.scrollLeft);
  await row.dispatchEvent('wheel', { deltaY: 400 });
  await expect.poll(moved).toBeGreaterThan(100);
  await row.getByRole('button', { name: 'All' }).press('Enter');
  await expect.poll(moved).toBeLessThan(100);
  await page.close();
});
