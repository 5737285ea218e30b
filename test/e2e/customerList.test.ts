// The owner looks who is late with his money, by keyboard alone: finds him, agrees on another day with him, and goes on where he was.

import { expect, test } from 'vitest';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('a customer is found and opened, gets another collection day, and the list is as it was left', async () => {
  const till = await openTill();
  const page = till.page();
  const { keyboard } = page;
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  await signInAt(page);
  await page.evaluate(`location.hash = '#customerList'`);
  await sees(/^\d+ customers$/);

  await tabTo(page, 'Search by name');
  await keyboard.type('prakash');
  const row = page.locator('.directory tbody tr');
  await expect.poll(() => row.count(), PATIENCE).toBe(1);
  await sees('Overdue 12 days');
  await tabTo(page, 'View');
  await keyboard.press('Enter');

  await page.getByRole('dialog', { name: /^Prakash Iyer/ }).waitFor(PATIENCE);
  await tabTo(page, 'Next collection');
  await keyboard.press('Enter');
  await page.getByRole('grid').waitFor(PATIENCE);
  await keyboard.press('ArrowRight');
  await keyboard.press('Enter');
  await sees('Next collection date saved');
  await keyboard.press('Escape');

  await page.getByRole('dialog').waitFor({ state: 'detached', ...PATIENCE });
  expect(await row.innerText()).not.toContain('Overdue');
  expect(await page.evaluate('document.activeElement.textContent')).toBe('View');
  expect(await page.getByRole('textbox').inputValue()).toBe('prakash');

  await page.getByRole('button', { name: 'Import customers' }).press('Enter');
  const buffer = Buffer.from('Name,Phone (with country code)\r\nLatha Kumar,+91 98400 11111\r\n');
  await page.locator('[type=file]').setInputFiles({ name: 'slate.csv', mimeType: 'text/csv', buffer });
  await sees('Save 1 customers');
  await keyboard.press('Enter');
  await sees('Customers added: 1');
});
