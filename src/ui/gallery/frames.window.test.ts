import { afterAll, beforeAll, expect, test } from 'vitest';
import { findingsOn, type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';
import { hearsKeys } from '../../../test/support/tillPage.ts';
import { FRAME_NAMES } from './frames/frameNames.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery.close());

test.each(Object.keys(FRAME_NAMES))(
  'the frame %s is accessible, and a small window with long texts pushes nothing out of it',
  async (frame) => {
    for (const view of [{ lang: 'en' }, { lang: 'ar', long: true, width: 1024, height: 700 }] as const) {
      const { page, complaints } = await gallery.show({ section: `frame-${frame}`, ...view });
      expect([...(await findingsOn(page)), ...complaints]).toEqual([]);
      const outside = await page.evaluate(`[...document.querySelectorAll('.leaf :is(button, h1, .fig, .money)')]
      .filter((part) => {
        const { left, right, width } = part.getBoundingClientRect();
        return width > 0 && (left < -1 || right > innerWidth + 1);
      }).map((part) => part.outerHTML.slice(0, 100))`);
      expect([view.lang, outside]).toEqual([view.lang, []]);
      await expect.poll(() => page.evaluate('document.scrollingElement.scrollHeight <= innerHeight')).toBe(true); // only what lies in it scrolls
      await page.close();
    }
  },
);

test('in a narrow window the menu opens over the page, works by keyboard, and moves beside it when there is room', async () => {
  const { page } = await gallery.show({ section: 'frame-list', width: 1024, height: 700 });
  const burger = page.getByRole('button', { name: 'Menu' });
  const focused = () => page.evaluate('document.activeElement.innerText || document.activeElement.ariaLabel');
  const menu = page.locator('.menu');
  await expect.poll(() => menu.isVisible()).toBe(false);
  await burger.press('Enter');
  await expect.poll(focused).toBe('Order History');
  for (let at = 0; at < 30; at++) {
    await page.keyboard.press('Tab');
    await expect.poll(() => page.evaluate(`document.activeElement.closest('.leaf')`)).toBeNull(); // the page below can't be focused
  }
  await menu.getByRole('button', { name: 'Order History' }).focus();
  await page.keyboard.press('Escape');
  await expect.poll(focused).toBe('Menu');
  await expect.poll(() => menu.isVisible()).toBe(false);

  await burger.press('Enter');
  await menu.getByRole('button', { name: 'Dashboard' }).click();
  await page.getByRole('heading', { name: 'Dashboard', level: 1 }).waitFor();
  await expect.poll(() => menu.isVisible()).toBe(false);

  await burger.press('Enter');
  await page.setViewportSize({ width: 1025, height: 700 });
  await page.locator('.menu:not(.panel)').waitFor();
  await page.getByRole('button', { name: 'Lock' }).click({ timeout: 2_000 }); // nothing lies over the page
  await page.setViewportSize({ width: 1024, height: 700 });
  await expect.poll(() => menu.isVisible()).toBe(false);
  await page.close();
});

test('the menu scrolls to its current entry, and keeps its position on the next screen', async () => {
  const { page } = await gallery.show({ section: 'frame-list', height: 400 });
  const offset = () => page.evaluate(`document.querySelector('.menu nav').scrollTop`);
  const inSight = (name: string) =>
    page.evaluate(`(() => {
      const box = document.querySelector('.menu nav').getBoundingClientRect();
      const row = document.querySelector('.menu [aria-current]');
      const { top, bottom } = row.getBoundingClientRect();
      return row.innerText === '${name}' && top >= box.top - 1 && bottom <= box.bottom + 1;
    })()`);
  await expect.poll(() => inSight('Order History')).toBe(true); // it is the twelfth
  await page.evaluate(`document.querySelector('.menu nav').scrollTo(0, 150)`);
  await expect.poll(offset).toBe(150);
  await page.evaluate('new Promise((done) => requestAnimationFrame(() => done()))'); // the scroll event arrives with the next frame
  await page.locator('.menu').getByRole('button', { name: 'Products' }).click();
  await page.getByRole('heading', { name: 'Basmati rice 5 kg' }).waitFor();
  await expect.poll(offset).toBe(150);
  await page.close();
});

test('without room for two panes, the record covers the list, and "Back" returns to its row', async () => {
  const { page } = await gallery.show({ section: 'frame-panes', width: 839 });
  const back = page.getByRole('button', { name: 'Back' });
  const row = page.getByRole('button', { name: '#1041' });
  const focused = () => page.evaluate('document.activeElement.innerText');
  await expect.poll(() => row.isVisible()).toBe(false);
  await back.press('Enter');
  await row.press('Enter');
  await expect.poll(focused).toBe('Back');
  await page.keyboard.press('Enter');
  await expect.poll(focused).toContain('#1041');
  await page.setViewportSize({ width: 840, height: 700 });
  await page.getByText('Pick an order').waitFor();
  await page.close();
});

test('the focus stays in the pager when its "next" button is disabled on the last page', async () => {
  const { page } = await gallery.show({ section: 'frame-list' });
  const next = page.locator('.pager button').last();
  for (let at = 0; at < 10 && (await next.isEnabled()); at++) await next.press('Enter');
  expect(await next.isEnabled()).toBe(false);
  await expect.poll(() => page.evaluate('document.activeElement.ariaCurrent')).toBe('page');
  await page.close();
});

test('a page that is scrolled down offers a button back to its top', async () => {
  const { page } = await gallery.show({ section: 'frame-report' });
  const toTop = page.getByRole('button', { name: 'Scroll to top' });
  const scroll = (top: number) => page.evaluate(`document.querySelector('.page').scrollTo(0, ${top})`);
  await scroll(300);
  await expect.poll(() => toTop.count()).toBe(0);
  await scroll(301);
  await toTop.click();
  await toTop.waitFor({ state: 'detached' });
  await expect.poll(() => page.evaluate(`document.querySelector('.page').scrollTop`)).toBe(0);
  await page.close();
});

test('view-only settings are disabled, but the menu beside them works', async () => {
  const { page } = await gallery.show({ section: 'frame-settings' });
  await page.getByRole('button', { name: 'Billing layout' }).click();
  await page.getByText('View only').waitFor();
  await expect.poll(() => page.getByRole('switch').first().isDisabled()).toBe(true);
  await page.getByRole('button', { name: 'My account' }).click();
  await page.getByRole('tab', { name: 'Personal info' }).press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect.poll(() => page.getByRole('tab', { selected: true }).innerText()).toBe('Change password');
  await expect.poll(() => page.getByRole('switch').first().isDisabled()).toBe(false);
  await page.close();
});

test('a long list of shops can be searched by any part of a name', async () => {
  const { page } = await gallery.show({ section: 'frames' });
  const switchers = page.getByRole('button', { name: 'Switch business: Weekend market stall' });
  await switchers.first().press('Enter');
  await page.getByRole('menuitemradio').first().waitFor();
  await expect.poll(() => page.getByRole('combobox', { name: 'Search business' }).count()).toBe(0); // a list of four has no search field
  await page.keyboard.press('Escape');
  await switchers.nth(1).press('Enter');
  await hearsKeys(page);
  await page.keyboard.type(' MARK');
  await expect.poll(() => page.getByRole('option').allInnerTexts()).toEqual(['Weekend market stall']);
  await page.keyboard.press('Control+a');
  await page.keyboard.type('ill h');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Switch business: Green Mill Hill Road' }).first().waitFor();
  await page.close();
});
