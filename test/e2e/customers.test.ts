// A morning with the shop's customers, at one till and by keys alone: one pays for his bills, one pays on his account, one is late, and one is
// written down without the internet.

import { beforeAll, expect, test } from 'vitest';
import { payOnPage } from '../support/billOnPage.ts';
import { fieldHears, hearsKeys, nameInFocus, openAnew, rest, signInAt, tabTo } from '../support/tillPage.ts';
import { shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const NEAR = 30; // keys, backwards: forwards there are a few hundred
const PAID = 500.5;
/** The program removes the window once it is printed; what was in it stays with whoever holds it. */
const KEEP_PAPER = `{ const open = window.open; window.open = (...asked) => { const opened = open(...asked); window.printing = opened; window.paper = opened.document; window.papers = (window.papers ?? 0) + 1; return opened; }; }`;
/** While the print box stands open the page hears no key: it is the box that has them. */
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

test('money is taken on the oldest bills, and the voucher names them', async () => {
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
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE); // no money without a shift
  await press('Control', 'Enter'); // who presses Enter twice at once, with nothing between, is held to have meant it once
  await sees('Balance to receive'); // and back to him
  await pressOn('To Receive');
  await sees('Settle Against Pending Orders');
  await fieldHears(page); // his account lies below, and its key has the focus until then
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
  await keyboard.press('Enter'); // nothing was seen yet of the first
  const paper = () => page.evaluate<string>('window.paper?.body.textContent ?? ""');
  await expect.poll(paper, PATIENCE).toContain('Rupees Five Thousand only');
  await expect.poll(() => page.evaluate('papers')).toBe(1);
  const text = await paper();
  expect(text.match(/Cleared|Partial/g)).toEqual(['Cleared', 'Cleared', 'Partial']);
  expect(text).toContain('New balance (to receive)₹1855.00 Dr');
  expect(text).toContain('Note: Rest by Saturday');

  await printBoxIsGone();

  // The next one pays his bill. Its row goes, and whoever pressed its key stands in the list, not outside the page.
  await page.evaluate(`location.hash = '#creditDue'`);
  await sees('Showing 1 to 2 of 2 orders');
  await pressOn('Collect');
  await page.getByRole('dialog').getByText('Cash').waitFor(PATIENCE);
  await fieldHears(page);
  await keyboard.press('Enter');
  await sees('Showing 1 to 1 of 1 orders');
  await expect.poll(() => page.evaluate('document.activeElement.ariaLabel')).toBe('Credit due');
});

test('a customer’s payment is taken and printed on his statement without a mouse', async () => {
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

  await keyboard.down('Shift'); // it lies before the key that took the money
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

test('a customer is found and opened, gets another collection day, and the list is as it was left', async () => {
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

test('somebody is found, somebody new is written down, put right and chosen, and the bill knows him at once', async () => {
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
  await expect.poll(lowest).toBeLessThanOrEqual(0); // the form is longer than the window, and its keys are seen all the same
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

  await page.waitForTimeout(300); // Enter pressed faster than anybody reads is the second half of the last one
  await press('Enter');
  await page.getByRole('row', { name: /Nila/ }).waitFor(PATIENCE);
  await tabTo(page, 'Edit'); // of the marked row, which is his
  await press('Enter');
  await page.getByRole('dialog', { name: 'Edit Customer' }).locator(':focus').waitFor(PATIENCE);
  await press('End');
  await type(' Selvan');
  await tabTo(page, 'Update');
  await press('Enter');
  await sees('Customer "Nila Selvan" updated');
  await page.getByRole('row', { name: /Nila Selvan/ }).waitFor(PATIENCE);
  await expect.poll(() => page.locator('.guest').innerText()).toContain('Nila Selvan'); // on the bill below, without being chosen again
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
