// Opens the counter's billing screen, like the owner of the demo shop on the first morning.

import type { Page } from 'playwright-core';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { signInAt } from './tillPage.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer

/** The barcode that the demo shop prints on its own products. */
export const shelfCode = (number: number): string => withCheckDigit(`2${String(number).padStart(11, '0')}`);

export async function goToCounter(page: Page): Promise<void> {
  await page.evaluate(`location.hash = '#billing'`);
  await page.locator('main.counter').waitFor({ ...PATIENCE, state: 'attached' }); // the PIN lock may cover it
}

/** Changes the sales layout to a list on the settings screen, whose texts must be English. */
export async function sellFromList(page: Page): Promise<void> {
  await page.evaluate(`location.hash = '#settingsPosDisplay'`);
  await page.getByRole('combobox', { name: 'Sales layout' }).click(PATIENCE);
  await page.getByRole('option', { name: 'Show as list' }).click(PATIENCE);
  await page.getByText('Saved').first().waitFor(PATIENCE);
}

/** Signs in, changes the sales layout to a list, and opens the register. */
export async function openCounter(page: Page): Promise<void> {
  await signInAt(page);
  await sellFromList(page);
  await page.evaluate(`location.hash = '#billing'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await page.keyboard.press('Enter');
  await page.locator('main.counter').waitFor(PATIENCE);
}
