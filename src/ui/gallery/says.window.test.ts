import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery?.close());

const runningIn = (page: Page, place: string) =>
  page.evaluate<number>(
    `document.querySelector('${place}').getAnimations({ subtree: true }).filter(({ playState }) => playState === 'running').length`,
  );

test('the picture of an empty list moves, except while the system asks for less motion', async () => {
  const { page } = await gallery.show({ section: 'says' });
  const picture = '.empty > i';
  await page.locator(`${picture} .animation`).first().waitFor();
  await expect.poll(() => runningIn(page, picture)).toBe(4); // the glass moves and turns, the bill moves, the shadow shrinks
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await expect.poll(() => runningIn(page, picture)).toBe(0);
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await expect.poll(() => runningIn(page, picture)).toBe(4);
  await page.close();
});

test('the badge of a button jumps each time its count grows, also when it first appears', async () => {
  const { page } = await gallery.show({ section: 'says' });
  const key = page.getByRole('button', { name: 'Add one' });
  await expect.poll(() => key.locator('.count').count()).toBe(0);
  await page.evaluate(
    `jumps = 0, addEventListener('animationstart', ({ animationName }) => { jumps += animationName.startsWith('bump') })`,
  );
  for (const times of [1, 2, 3]) {
    await key.click();
    await expect.poll(() => page.evaluate('jumps')).toBe(times);
  }
  await page.close();
});

const LOOKS_LATE = `IntersectionObserver = class {
  constructor(tell) {
    this.observe = () => setTimeout(tell, 0, [{ isIntersecting: false }, { isIntersecting: true }]);
  }
  disconnect() {}
}`;

test('a table of a thousand rows draws the next ones only when somebody scrolls to them, however fast', async () => {
  const { page } = await gallery.show({ section: 'data' });
  const rows = page.locator('.low-room tbody tr');
  const toEnd = () => page.evaluate(`document.querySelector('.low-room .body').scrollTo(0, 1e6)`);
  await expect.poll(() => rows.count()).toBe(50);
  await toEnd();
  await expect.poll(() => rows.count()).toBe(100);
  await page.evaluate(LOOKS_LATE); // reports that the end has left and come back in one call
  await toEnd();
  await expect.poll(() => rows.count()).toBe(1000);
  await page.close();
});

test('a table has no pager while its first rows load', async () => {
  const { page } = await gallery.show({ section: 'data' });
  const counts = (table: string) => page.locator(`.sheet-table:has(${table})`).getByRole('navigation').count();
  expect([await counts('[aria-busy="true"]'), await counts('[aria-busy="false"] .sel')]).toEqual([0, 1]);
  await page.close();
});

test('a click anywhere or Enter on its button selects a row, and the table keeps its height while it loads again', async () => {
  const { page } = await gallery.show({ section: 'data', ownClock: true });
  const table = page.locator('.data-table').first();
  const chosen = table.locator('.sel');
  await table.getByText('Meera Nair').click();
  await expect.poll(() => chosen.innerText()).toContain('10494');
  await table.getByRole('row', { name: '10491' }).getByRole('button').press('Enter');
  await expect.poll(() => chosen.innerText()).toContain('10491');

  const height = () => table.evaluate((element: { offsetHeight: number }) => element.offsetHeight);
  const before = await height();
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1_000); // otherwise the time that a slow computer needs would count too
  await page.getByRole('button', { name: 'Load again' }).click();
  await page.clock.runFor(150);
  expect(await table.getByText('Meera Nair').count()).toBe(1); // quick answers don't flicker
  await page.clock.runFor(100);
  await table.locator('.skeleton').first().waitFor();
  expect(await height()).toBe(before);
  await page.clock.runFor(2_000);
  await table.getByText('Meera Nair').waitFor();
  await page.close();
});
