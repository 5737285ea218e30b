// An owner creates a default extra charge, a group of add-ons and favourites in the back office, by keyboard alone; the next bill offers
// them.

import { expect, test } from 'vitest';
import { findingsOn } from '../support/openGallery.ts';
import { rest, signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('charges, add-ons and favourites from the back office are offered on the next bill', async () => {
  const till = await openTill();
  const page = till.page();
  const type = async (text: string) => {
    await page.keyboard.type(text);
    await rest(page);
  };
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const pressOn = async (name: string, key = 'Enter') => {
    await tabTo(page, name);
    await press(key);
  };
  const openBy = async (name: string) => {
    await page.getByRole('button', { name }).press('Enter');
    await page.locator('.dialog input:focus').waitFor(PATIENCE);
  };
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const goTo = async (screen: string, sign: string) => {
    await page.evaluate(`location.hash = '#${screen}'`);
    await page.getByRole('button', { name: sign }).first().waitFor(PATIENCE);
    await rest(page); // a new screen takes the focus a moment after it shows
  };
  await signInAt(page);

  await page.evaluate(`location.hash = '#diningOptionList'`);
  await page.getByRole('heading', { name: 'Dining options' }).waitFor(PATIENCE);
  await page.getByRole('cell', { name: 'Takeaway' }).waitFor(PATIENCE);
  await expect
    .poll(() => page.getByText('#', { exact: true }).evaluate((head) => head.getBoundingClientRect().width))
    .toBeLessThan(80);

  await goTo('otherChargesList', 'Edit Packing');
  expect(await findingsOn(page)).toEqual([]);
  await openBy('Add New');
  await type('Gift wrap');
  await press('Tab', 'ArrowRight', 'Enter', 'Tab');
  await type('15');
  await pressOn('Add to bill by default', 'Space');
  await press('Enter');
  await sees('"Gift wrap" created successfully');

  await goTo('modifierForm', 'Create Modifier');
  await page.locator('.modifierForm input:focus').waitFor(PATIENCE);
  await type('Wrapping');
  await press('Tab');
  await type('Red paper');
  await press('Tab');
  await type('5');
  await pressOn('Add Item');
  await type('Ribbon');
  await press('Tab');
  await type('2.5');
  await page.getByRole('button', { name: 'Create Modifier' }).press('Enter');
  await page.waitForURL(/#modifiers$/, PATIENCE);
  await sees('Ribbon');

  await goTo('salesPages', 'Add to Favourites');
  await openBy('Add to Favourites');
  await type('toned');
  await page
    .getByRole('dialog')
    .getByText(/^Toned milk/)
    .first()
    .waitFor(PATIENCE);
  await press('Enter');
  await sees('₹27.00');
  await pressOn('Done');
  await sees('Favourites page saved');

  await page.evaluate(`location.hash = '#billing'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await press('Enter');
  await sees('★ Favourites (1)');
  await press('F2');
  await type('sugar');
  await page.locator('.product-grid .card', { hasText: 'Sugar 1 kg' }).waitFor(PATIENCE);
  await press('Control+A', 'Delete');
  await expect
    .poll(() => page.locator('.product-grid .card').allInnerTexts(), PATIENCE)
    .toEqual([expect.stringContaining('Toned milk')]);
  await page.locator('.product-grid .card').press('Enter');
  await expect.poll(() => page.locator('main').innerText(), PATIENCE).toMatch(/₹\s*42\s*\.\s*00/);
});
