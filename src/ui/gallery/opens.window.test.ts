// Opens whatever the gallery has to open, by the keyboard alone, and locks the till over it.

import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findingsOn, type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';

const OPENER = '[aria-haspopup]:not(:disabled, [aria-disabled="true"])';
const EXAMPLES = `figure:has(${OPENER})`; // the first key of each: the others there open the same

const WALK_MS = 5 * 60_000; // some thirty examples, each opened, read and locked over

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery.close());

/** What the person before the page has open and under the fingers; the same again when nothing changed. */
const noteState = (page: Page) =>
  page.evaluate(`before = { focus: document.activeElement, open: [...document.querySelectorAll('.layers > *')] }, undefined`);
const isAsNoted = (page: Page) =>
  page.evaluate(`(() => {
    const open = [...document.querySelectorAll('.layers > *')];
    return before.focus === document.activeElement && open.length === before.open.length && open.every((o, at) => o === before.open[at]);
  })()`);
const openLayers = (page: Page) => page.locator('.layers :is([role], .tip)').filter({ visible: true });
/** A list may stay in the page when it is closed, so that letters choose from it all the same. */
const openBoxes = (page: Page) => page.locator('.layers :is(.dialog, .drawer, .pop)').filter({ visible: true });

async function openByKeyboard(page: Page, at: number): Promise<string> {
  const example = page.locator(EXAMPLES).nth(at);
  const opener = example.locator(OPENER).first();
  await opener.focus();
  await page.keyboard.press('Escape'); // its tooltip
  await page.evaluate(`opener = document.activeElement, undefined`);
  await page.keyboard.press('Enter');
  await openLayers(page).first().waitFor();
  await expect.poll(() => page.evaluate(`document.querySelector('.layers').contains(document.activeElement)`)).toBe(true);
  return example.locator('figcaption').innerText();
}

/** The sections that have something to open. One after the other, since each key on a page with all of them takes many times as long. */
async function sectionsThatOpen(): Promise<readonly string[]> {
  const { page } = await gallery.show();
  const names = await page.evaluate<string[]>(
    `[...document.querySelectorAll('main > section')].filter((section) => section.querySelector('${EXAMPLES}')).map(({ id }) => id)`,
  );
  await page.close();
  return names;
}

test.each(['en', 'ar'] as const)(
  'whatever opens by a key is fit for all, bears a lock over it, and leads back to that key: %s',
  async (lang) => {
    let opened = 0;
    for (const section of await sectionsThatOpen()) {
      const { page, complaints } = await gallery.show({ lang, section });
      const examples = await page.locator(EXAMPLES).count();
      for (let at = 0; at < examples; at++) {
        const name = await openByKeyboard(page, at);
        expect([name, ...(await findingsOn(page, '.layers'))]).toEqual([name]);
        await walkList(page, name);
        if (lang === 'en') await lockAndUnlock(page, name); // the direction makes no difference to it
        await page.keyboard.press('Escape');
        await expect.poll(() => openBoxes(page).count(), { message: name }).toBe(0);
        await expect.poll(() => page.evaluate('document.activeElement === opener'), { message: name }).toBe(true);
        opened += 1;
      }
      expect(complaints).toEqual([]);
      await page.close();
    }
    expect(opened).toBeGreaterThan(5);
  },
  WALK_MS,
);

/** A list obeys the arrows and, unless one types into it, the first letters of its entries. */
async function walkList(page: Page, name: string): Promise<void> {
  const entries = page
    .locator('.layers :is([role^="menuitem"], [role="option"]):not([aria-disabled="true"])')
    .filter({ visible: true });
  if ((await entries.count()) < 2) return;
  const lit = page.locator('.layers [data-highlighted]');
  const litText = async () => ((await lit.count()) === 1 ? lit.innerText() : '');
  const before = await litText();
  await page.keyboard.press('ArrowDown');
  if ((await litText()) === before) await page.keyboard.press('ArrowUp'); // it stood on the last one
  await expect.poll(litText, { message: name }).not.toBe(before);
  const last = (await entries.last().innerText()).trim();
  const hasKeys = /^[a-z]/i.test(last); // the test's keyboard has no other letters
  if (!hasKeys || (await page.evaluate(`document.activeElement.matches('input')`))) return;
  await page.keyboard.type(last.slice(0, 3));
  await expect.poll(litText, { message: name }).toContain(last.slice(0, 3));
}

async function lockAndUnlock(page: Page, name: string): Promise<void> {
  await noteState(page);
  await page.evaluate(`dispatchEvent(new Event('lock')), undefined`);
  const lock = page.getByRole('dialog', { name: 'Locked' }); // by its role: a screen reader finds it too
  await lock.waitFor();
  for (const key of ['1', 'Escape', 'ArrowDown', 'Tab', 'Shift+Tab', 'End', '2']) await page.keyboard.press(key);
  expect(await lock.getByRole('textbox').inputValue(), name).toBe('12');
  await lock.getByRole('button', { name: '0' }).click();
  await lock.getByRole('button', { name: '0' }).click();
  await lock.waitFor({ state: 'detached' });
  await expect.poll(() => isAsNoted(page), { message: name }).toBe(true);
}

test('a tooltip that the focus opened is there again after a lock', async () => {
  const { page } = await gallery.show({ section: 'buttons' });
  await page.keyboard.press('Tab');
  await page.getByRole('button', { name: 'Edit' }).focus();
  const tip = page.locator('.tip', { hasText: 'Edit' });
  await tip.waitFor();
  await lockAndUnlock(page, 'tooltip');
  await tip.waitFor();
  await page.close();
});

test('Escape goes one step back at a time, over tooltip, popover and question to the dialog, and from there to the page', async () => {
  const { page } = await gallery.show({ section: 'over' });
  const focused = () => page.evaluate('document.activeElement.innerText || document.activeElement.value');
  const open = () => page.locator('.layers :is(.dialog, .pop, .tip)').count();
  await page.getByRole('button', { name: 'Order Title' }).press('Enter');
  await expect.poll(focused).toBe('Table 5');
  await page.keyboard.press('Tab');
  await expect.poll(open).toBe(2); // the dialog, and the name of the icon
  await page.keyboard.press('Enter');
  await page.locator('.pop').waitFor();
  await page.keyboard.press('Escape');
  await page.locator('.tip').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(open).toBe(1);

  await page.getByRole('dialog').getByRole('button', { name: 'Discard' }).press('Enter');
  await expect.poll(open).toBe(2);
  await expect.poll(() => page.getByRole('dialog').count()).toBe(1); // the one below is silent
  await page.keyboard.press('Escape');
  await expect.poll(open).toBe(1);
  await expect.poll(focused).toBe('Discard');
  await page.keyboard.press('Escape');
  await expect.poll(focused).toBe('Order Title');
  await page.close();
});
