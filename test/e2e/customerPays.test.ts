// A customer with three credit bills pays on his account: by keys alone, and he takes home on paper what he paid for.

import { expect, test } from 'vitest';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const NEAR = 30; // keys, backwards: forwards there are a few hundred
/** The program removes the window once it is printed; what was in it stays with whoever holds it. */
const KEEP_PAPER = `{ const open = window.open; window.open = (...asked) => { const opened = open(...asked); window.paper = opened.document; window.papers = (window.papers ?? 0) + 1; return opened; }; }`;

test('money is taken on the oldest bills, and the voucher names them', async () => {
  const till = await openTill();
  const page = till.page();
  const { keyboard } = page;
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const press = async (name: string) => {
    await tabTo(page, name);
    await keyboard.press('Enter');
  };
  const focused = () => page.evaluate<string>('document.activeElement.textContent');
  await signInAt(page);
  await page.evaluate(`location.hash = '#customerList'`);
  await sees('25 customers');
  await tabTo(page, 'Search');
  await keyboard.type('ganesh');
  await sees('Showing 1 to 1 of 1 entries');
  await press('View');
  await sees('Balance to receive');
  await press('To Receive');
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE); // no money without a shift
  await keyboard.press('Enter');
  await sees('Balance to receive'); // and back to him
  await press('To Receive');
  await sees('Settle Against Pending Orders');
  await keyboard.type('5000');
  await sees('₹5000.00');
  await keyboard.press('Enter');
  await sees('Comment is required'); // and the focus is there
  await keyboard.type('Rest by Saturday');
  await press('Save');
  await sees('Payment received successfully');
  await sees('Rest by Saturday');

  await page.evaluate(KEEP_PAPER);
  await expect.poll(focused, PATIENCE).toContain('To Receive');
  for (let pressed = 0; pressed < NEAR && !(await focused()).startsWith('Receipt'); pressed += 1)
    await keyboard.press('Shift+Tab');
  await keyboard.press('Enter');
  await keyboard.press('Enter'); // nothing was seen yet of the first
  const paper = () => page.evaluate<string>('window.paper?.body.textContent ?? ""');
  await expect.poll(paper, PATIENCE).toContain('Rupees Five Thousand only');
  expect(await page.evaluate('papers')).toBe(1);
  const text = await paper();
  expect(text.match(/Cleared|Partial/g)).toEqual(['Cleared', 'Cleared', 'Partial']);
  expect(text).toContain('New balance (to receive)₹1855.00 Dr');
  expect(text).toContain('Note: Rest by Saturday');

  // The next one pays his bill. Its row goes, and whoever pressed its key stands in the list, not outside the page.
  await page.evaluate(`location.hash = '#creditDue'`);
  await sees('Showing 1 to 2 of 2 orders');
  await press('Collect');
  await page.getByRole('dialog').getByText('Cash').waitFor(PATIENCE);
  await keyboard.press('Enter');
  await sees('Showing 1 to 1 of 1 orders');
  expect(await page.evaluate('document.activeElement.ariaLabel')).toBe('Credit due');
});
