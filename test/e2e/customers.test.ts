// A morning with the shop's customers at one till, by keyboard alone: one pays his bills, one pays on his account, one gets another
// collection day, and a new one is saved offline.

import { beforeAll, expect, test } from 'vitest';
import { payOnPage } from '../support/billOnPage.ts';
import { fieldHears, hearsKeys, nameInFocus, openAnew, rest, signInAt, tabTo } from '../support/tillPage.ts';
import { shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const NEAR = 30; // presses of Shift+Tab; forwards it would take a few hundred
const PAID = 500.5;
/** Keeps the document of each print window, because the program removes the window after printing. */
const KEEP_PAPER = `{ const open = window.open; window.open = (...asked) => { const opened = open(...asked); window.printing = opened; window.paper = opened.document; window.papers = (window.papers ?? 0) + 1; return opened; }; }`;
/** While the print dialog is open, the page gets no keys. */
const printBoxIsGone = () => expect.poll(() => till().page().evaluate('printing.closed'), PATIENCE).toBe(true);

const till = shareTill();
beforeAll(() => signInAt(till().page()));

const amountIn = (text: string | null) => Number(text?.replace(/[^\d.]/g, ''));
const sees = (text: string | RegExp) => till().page().getByText(text).first().waitFor(PATIENCE);
const type = async (text: string) => {
  await till().page().keyboard.type(text);
  await rest(till().page());
};
const press = async (...keys: string[]) => {
  for (const key of keys) await till().page().keyboard.press(key);
};
const pressOn = async (name: string) => {
  await tabTo(till().page(), name);
  await press('Enter');
};

test('a customer’s payment settles his oldest bills, and the voucher lists them', async () => {
  const page = till().page();
  const { keyboard } = page;
  await page.evaluate(`location.hash = '#customerList'`);
  await sees('25 customers');
  await tabTo(page, 'Search');
  await keyboard.type('ganesh');
  await sees('Showing 1 to 1 of 1 entries');
  await pressOn('View');
  await sees('Balance to receive');
  await pressOn('To Receive');
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE); // money is only taken in an open shift
  await press('Control', 'Enter'); // without another key in between, a quick second Enter would be ignored
  await sees('Balance to receive'); // back on the customer's page
  await pressOn('To Receive');
  await sees('Settle Against Pending Orders');
  await fieldHears(page); // until then a button of the page below has the focus
  await keyboard.type('5000');
  await sees('₹5000.00');
  await keyboard.press('Enter');
  await sees('Comment is required');
  await page.locator(':focus[aria-invalid="true"]').waitFor(PATIENCE);
  await keyboard.type('Rest by Saturday');
  await pressOn('Save');
  await sees('Payment received successfully');
  await sees('Rest by Saturday');

  await page.evaluate(KEEP_PAPER);
  await expect.poll(() => nameInFocus(page), PATIENCE).toBe('To Receive');
  for (let pressed = 0; pressed < NEAR && !(await nameInFocus(page)).startsWith('Receipt'); pressed += 1)
    await keyboard.press('Shift+Tab');
  await keyboard.press('Enter');
  await keyboard.press('Enter'); // pressed again before the first print shows
  const paper = () => page.evaluate<string>('window.paper?.body.textContent ?? ""');
  await expect.poll(paper, PATIENCE).toContain('Rupees Five Thousand only');
  await expect.poll(() => page.evaluate('papers')).toBe(1);
  const text = await paper();
  expect(text.match(/Cleared|Partial/g)).toEqual(['Cleared', 'Cleared', 'Partial']);
  expect(text).toContain('New balance (to receive)₹1855.00 Dr');
  expect(text).toContain('Note: Rest by Saturday');

  await printBoxIsGone();

  // The next customer pays his bill. Its row disappears, and the focus moves from its button to the list, not out of the page.
  await page.evaluate(`location.hash = '#creditDue'`);
  await sees('Showing 1 to 2 of 2 orders');
  await pressOn('Collect');
  await page.getByRole('dialog').getByText('Cash').waitFor(PATIENCE);
  await fieldHears(page);
  await keyboard.press('Enter');
  await sees('Showing 1 to 1 of 1 orders');
  await expect.poll(() => page.evaluate('document.activeElement.ariaLabel')).toBe('Credit due');
});

test('a customer’s payment is taken by keyboard alone, and is on his printed statement', async () => {
  const page = till().page();
  const { keyboard } = page;
  const owed = async () => amountIn(await page.locator('.owed .fig').textContent(PATIENCE));
  await openAnew(page, 'customerLedger');
  await page.evaluate(KEEP_PAPER);
  await sees('Type a name or phone number to search');
  await fieldHears(page);
  await keyboard.type('ganesh');
  await sees('Ganesh Tiffin Room');
  await keyboard.press('Enter');
  await sees(/^Credit bill/);
  const before = await owed();

  await pressOn('To Receive');
  await fieldHears(page);
  await keyboard.type(String(PAID));
  await keyboard.press('Enter');
  await sees('Ledger entry created successfully');
  await expect.poll(owed, PATIENCE).toBe(before - PAID);
  const last = page.locator('.slip').last();
  await expect.poll(() => last.locator('.amt').textContent(), PATIENCE).toBe('+₹500.50');
  await expect.poll(async () => amountIn(await last.locator('p .money').textContent()), PATIENCE).toBe(before - PAID);

  await keyboard.down('Shift'); // "Statement" comes before the button that took the money
  await tabTo(page, 'Statement');
  await keyboard.up('Shift');
  await keyboard.press('Enter');
  await expect.poll(() => page.evaluate('paper.title'), PATIENCE).toBe('Customer statement - Ganesh Tiffin Room');
  const [closing, lastBalance] = await page.evaluate<string[]>(
    `['.tiles > :last-child bdi', 'tbody tr:last-child td:last-child bdi'].map((at) => paper.querySelector(at).textContent)`,
  );
  expect([amountIn(closing ?? ''), lastBalance]).toEqual([before - PAID, closing]);
  await printBoxIsGone();

  await page.getByText('Points history').click();
  await page.locator('.slip.points').first().waitFor(PATIENCE);
  await page.getByText('All', { exact: true }).click();
  await last.getByText('+₹500.50').waitFor(PATIENCE);
});

test('after a customer’s collection day was changed, the list of customers is as it was left', async () => {
  const page = till().page();
  const { keyboard } = page;
  await openAnew(page, 'customerList');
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
  await page.getByRole('grid').locator(':focus').waitFor(PATIENCE);
  await keyboard.press('ArrowRight');
  await keyboard.press('Enter');
  await sees('Next collection date saved');
  await keyboard.press('Escape');

  await page.getByRole('dialog').waitFor({ state: 'detached', ...PATIENCE });
  await expect.poll(() => row.innerText()).not.toContain('Overdue');
  await expect.poll(() => page.evaluate('document.activeElement.textContent')).toBe('View');
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('prakash');

  await page.getByRole('button', { name: 'Import customers' }).press('Enter');
  const buffer = Buffer.from('Name,Phone (with country code)\r\nLatha Kumar,+91 98400 11111\r\n');
  await page.locator('[type=file]').setInputFiles({ name: 'slate.csv', mimeType: 'text/csv', buffer });
  await sees('Save 1 customers');
  await expect.poll(() => page.evaluate('document.activeElement.textContent')).toContain('Save 1 customers');
  await keyboard.press('Enter');
  await sees('Customers added: 1');
});

test('a new customer is created, corrected and chosen offline, and the bill shows him at once', async () => {
  const page = till().page();
  await payOnPage(page, { prices: [100] });
  await till().cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });

  await tabTo(page, 'Select Customer');
  await press('Enter');
  await sees(/^\d+ customers$/);
  await hearsKeys(page);
  await type('fari');
  await sees('1 customer');
  await press('Enter');
  await page.getByRole('button', { name: /^Farida Khan/ }).waitFor(PATIENCE);

  await tabTo(page, 'Farida Khan');
  await press('Enter');
  await page.getByRole('dialog', { name: 'Choose Customer' }).locator(':focus').waitFor(PATIENCE);
  await type('Nila Selvan');
  await tabTo(page, 'Create New Customer');
  await press('Enter');
  await page.getByRole('dialog', { name: 'Add Customer' }).locator(':focus').waitFor(PATIENCE);
  const lowest = () => page.evaluate(`document.querySelector('.drawer footer').getBoundingClientRect().bottom - innerHeight`);
  await expect.poll(lowest).toBeLessThanOrEqual(0); // the form is taller than the window, but its buttons stay visible
  await type('Nila');
  await tabTo(page, 'Create');
  await press('Enter');
  await sees('Mobile Number is required');
  await page.locator(':focus[aria-invalid="true"]').waitFor(PATIENCE);
  await type('90000 10004');
  await sees('This number is already saved: Farida Khan');
  for (const _digit of '10004') await press('Backspace');
  await type('77777');
  await tabTo(page, 'Create');
  await press('Enter');
  await sees('Customer "Nila" created');
  await tabTo(page, 'Nila');

  await page.waitForTimeout(300); // a quicker Enter would count as a repeat of the last one
  await press('Enter');
  await page.getByRole('row', { name: /Nila/ }).waitFor(PATIENCE);
  await tabTo(page, 'Edit'); // in the selected row, which is Nila's
  await press('Enter');
  await page.getByRole('dialog', { name: 'Edit Customer' }).locator(':focus').waitFor(PATIENCE);
  await press('End');
  await type(' Selvan');
  await tabTo(page, 'Update');
  await press('Enter');
  await sees('Customer "Nila Selvan" updated');
  await page.getByRole('row', { name: /Nila Selvan/ }).waitFor(PATIENCE);
  await expect.poll(() => page.locator('.guest').innerText()).toContain('Nila Selvan'); // the bill below shows the new name at once
  await page.getByRole('dialog', { name: 'Edit Customer' }).waitFor({ state: 'detached', ...PATIENCE });
  await fieldHears(page);
  await press('Enter'); // the search has the focus again
  await expect.poll(() => page.evaluate('document.activeElement.textContent'), PATIENCE).toContain('Nila Selvan');

  await page.evaluate(`location.hash = '#customerSelect'`);
  await page.getByRole('row', { name: /Farida Khan/ }).waitFor(PATIENCE);
  await fieldHears(page);
  await type('90000 10004');
  await press('Enter');
  await page.waitForURL(/#billing$/, PATIENCE);
  await sees('Farida Khan');
});
