// Opens whatever the gallery has to open, by the keyboard alone, and locks the till over it.

import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findingsOn, type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';

const OPENER = '[aria-haspopup]:not(:disabled, [aria-disabled="true"])';
const EXAMPLES = `figure:has(${OPENER})`; // only the first button of each example, since its others open the same thing

const WALK_MS = 5 * 60_000; // enough for about thirty examples, each opened, tested and locked

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery.close());

/** Stores what is open and focused, to compare it after the lock. */
const noteState = (page: Page) =>
  page.evaluate(`before = { focus: document.activeElement, open: [...document.querySelectorAll('.layers > *')] }, undefined`);
const isAsNoted = (page: Page) =>
  page.evaluate(`(() => {
    const open = [...document.querySelectorAll('.layers > *')];
    return before.focus === document.activeElement && open.length === before.open.length && open.every((o, at) => o === before.open[at]);
  })()`);
const openLayers = (page: Page) => page.locator('.layers :is([role], .tip)').filter({ visible: true });
/** Only visible ones: a closed list may stay in the document, so that typed letters can still choose from it. */
const openBoxes = (page: Page) => page.locator('.layers :is(.dialog, .drawer, .pop)').filter({ visible: true });

async function openByKeyboard(page: Page, at: number): Promise<string> {
  const example = page.locator(EXAMPLES).nth(at);
  const opener = example.locator(OPENER).first();
  await opener.focus();
  await page.keyboard.press('Escape'); // closes the tooltip
  await page.evaluate(`opener = document.activeElement, undefined`);
  await page.keyboard.press('Enter');
  await openLayers(page).first().waitFor();
  await expect.poll(() => page.evaluate(`document.querySelector('.layers').contains(document.activeElement)`)).toBe(true);
  return example.locator('figcaption').innerText();
}

/**
 * The sections that contain something to open. They are tested one by one, because key presses on a page with all sections take many times
 * as long.
 */
async function sectionsThatOpen(): Promise<readonly string[]> {
  const { page } = await gallery.show();
  const names = await page.evaluate<string[]>(
    `[...document.querySelectorAll('main > section')].filter((section) => section.querySelector('${EXAMPLES}')).map(({ id }) => id)`,
  );
  await page.close();
  return names;
}

test.each(['en', 'ar'] as const)(
  'everything that a button opens is accessible, survives a lock, and gives the focus back to its button: %s',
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

/** A list follows the arrow keys and, unless it has a text field, the first letters of its entries. */
async function walkList(page: Page, name: string): Promise<void> {
  const entries = page
    .locator('.layers :is([role^="menuitem"], [role="option"]):not([aria-disabled="true"])')
    .filter({ visible: true });
  if ((await entries.count()) < 2) return;
  const lit = page.locator('.layers [data-highlighted]');
  const litText = async () => ((await lit.count()) === 1 ? lit.innerText() : '');
  const before = await litText();
  await page.keyboard.press('ArrowDown');
  if ((await litText()) === before) await page.keyboard.press('ArrowUp'); // the last entry was highlighted
  await expect.poll(litText, { message: name }).not.toBe(before);
  const last = (await entries.last().innerText()).trim();
  const hasKeys = /^[a-z]/i.test(last); // the test can only type Latin letters
  if (!hasKeys || (await page.evaluate(`document.activeElement.matches('input')`))) return;
  await page.keyboard.type(last.slice(0, 3));
  await expect.poll(litText, { message: name }).toContain(last.slice(0, 3));
}

async function lockAndUnlock(page: Page, name: string): Promise<void> {
  await noteState(page);
  await page.evaluate(`dispatchEvent(new Event('lock')), undefined`);
  const lock = page.getByRole('dialog', { name: 'Locked' }); // found by its role, as a screen reader does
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

test('Escape closes one layer at a time: popover, tooltip, question, and then the dialog', async () => {
  const { page } = await gallery.show({ section: 'over' });
  const focused = () => page.evaluate('document.activeElement.innerText || document.activeElement.value');
  const open = () => page.locator('.layers :is(.dialog, .pop, .tip)').count();
  await page.getByRole('button', { name: 'Order Title' }).press('Enter');
  await expect.poll(focused).toBe('Table 5');
  await page.keyboard.press('Tab');
  await expect.poll(open).toBe(2); // the dialog and the icon's tooltip
  await page.keyboard.press('Enter');
  await page.locator('.pop').waitFor();
  await page.keyboard.press('Escape');
  await page.locator('.tip').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(open).toBe(1);

  await page.getByRole('dialog').getByRole('button', { name: 'Discard' }).press('Enter');
  await expect.poll(open).toBe(2);
  await expect.poll(() => page.getByRole('dialog').count()).toBe(1); // the dialog below is hidden from screen readers
  await page.keyboard.press('Escape');
  await expect.poll(open).toBe(1);
  await expect.poll(focused).toBe('Discard');
  await page.keyboard.press('Escape');
  await expect.poll(focused).toBe('Order Title');
  await page.close();
});
