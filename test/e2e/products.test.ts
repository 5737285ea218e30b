// Goods arrive in the morning: the owner finds the product, books what came, and sees it in the product's history, without a mouse.

import { expect, test } from 'vitest';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('a delivery is booked by keys alone, from the list to the product’s history', async () => {
  const till = await openTill();
  const page = till.page();
  const { keyboard } = page;
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const open = async (name: string) => {
    await tabTo(page, name);
    await keyboard.press('Enter');
  };
  await signInAt(page);
  await page.getByRole('button', { name: 'Products' }).first().press('Enter');
  await sees('60 products');
  await tabTo(page, 'Search products');
  await keyboard.type('toned');
  await sees('All 1 products loaded');
  await open('View');

  await sees('Sales & stock');
  const stock = page.getByRole('region', { name: 'Stock' });
  const before = Number.parseFloat((await stock.locator('.fig').textContent()) ?? '');
  await open('Add stock');
  await keyboard.type('24');
  await open('Purchase');
  await tabTo(page, 'Save');
  await keyboard.press('Enter');
  await sees('Stock added successfully');
  await sees('Stock added · Purchase');
  expect(await stock.locator('.fig').textContent()).toBe(`${before + 24} pcs`);
});
