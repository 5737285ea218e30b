// The way to the counter's billing screen, as the owner of the demo shop goes it on the first morning.

import type { Page } from 'playwright-core';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { signInAt } from './tillPage.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer

/** As the demo shop prints it on its goods. */
export const shelfCode = (number: number): string => withCheckDigit(`2${String(number).padStart(11, '0')}`);

export async function goToCounter(page: Page): Promise<void> {
  await page.evaluate(`location.hash = '#billing'`);
  await page.locator('main.counter').waitFor({ ...PATIENCE, state: 'attached' }); // it may lie under the lock
}

/** As the owner chooses it, in English. */
export async function sellFromList(page: Page): Promise<void> {
  await page.evaluate(`location.hash = '#settingsPosDisplay'`);
  await page.getByRole('combobox', { name: 'Sales layout' }).click(PATIENCE);
  await page.getByRole('option', { name: 'Show as list' }).click(PATIENCE);
  await page.getByText('Saved').first().waitFor(PATIENCE);
}

/** Signs in, has the shop sell from a list, and opens the register. */
export async function openCounter(page: Page): Promise<void> {
  await signInAt(page);
  await sellFromList(page);
  await page.evaluate(`location.hash = '#billing'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await page.keyboard.press('Enter');
  await page.locator('main.counter').waitFor(PATIENCE);
}
