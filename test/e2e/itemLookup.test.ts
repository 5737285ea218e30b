// The price check with a scanner in the hand: it types wherever the focus is, and faster than anybody answers.

import { expect, test } from 'vitest';
import { signInAt } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const [MILK, BUTTERMILK] = ['2000000000121', '2000000000183'];

test('each scan shows its item, also one that comes while the last is looked up', async () => {
  const till = await openTill();
  const page = till.page();
  const scan = async (code: string) => {
    await page.keyboard.type(code);
    await page.keyboard.press('Enter');
  };
  const shows = (name: string) => page.getByRole('heading', { name }).waitFor(PATIENCE);
  await signInAt(page);
  await page.getByRole('button', { name: 'Item lookup' }).press('Enter');
  await page.getByRole('heading', { name: 'Item lookup' }).waitFor(PATIENCE);

  await page.getByRole('button', { name: 'Look up' }).waitFor(PATIENCE);
  await page.getByRole('button', { name: /Switch business/ }).focus();
  await scan(MILK);
  await shows('Toned milk 500 ml');
  await scan(BUTTERMILK);
  await scan(MILK);
  await scan(BUTTERMILK);
  await shows('Spiced buttermilk 200 ml');
  expect(await page.getByRole('textbox', { name: 'Scan or type barcode' }).inputValue()).toBe(BUTTERMILK);
});
