// A customer comes to pay what he owes: his account is opened, the money written in, and his statement printed, by keys alone. What he owes
// then is one sum on the screen, beside his payment and on the paper.

import { expect, test } from 'vitest';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const PAID = 500.5;

const amountIn = (text: string | null) => Number(text?.replace(/[^\d.]/g, ''));

test('a customer’s payment is taken and printed on his statement without a mouse', async () => {
  const till = await openTill();
  const page = till.page();
  const { keyboard } = page;
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const pressOn = async (name: string) => {
    await tabTo(page, name);
    await keyboard.press('Enter');
  };
  const owed = async () => amountIn(await page.locator('.owed .fig').textContent(PATIENCE));
  // The window that is printed from is gone a moment later; its document is kept here.
  await page.evaluate(`((own) => { window.open = (...given) => {
    const popup = own(...given);
    window.paper = popup.document;
    return popup;
  } })(window.open)`);

  await signInAt(page);
  await page.evaluate(`location.hash = '#shift'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await keyboard.press('Enter');
  await sees('is active');

  await page.evaluate(`location.hash = '#customerLedger'`);
  await sees('Type a name or phone number to search');
  await keyboard.type('ganesh');
  await sees('Ganesh Tiffin Room');
  await keyboard.press('Enter');
  await sees(/^Credit bill/);
  const before = await owed();

  await pressOn('To Receive');
  await page.getByRole('dialog').waitFor(PATIENCE);
  await keyboard.type(String(PAID));
  await keyboard.press('Enter');
  await sees('Ledger entry created successfully');
  await expect.poll(owed, PATIENCE).toBe(before - PAID);
  const last = page.locator('.slip').last();
  await expect.poll(() => last.locator('.amt').textContent(), PATIENCE).toBe('+₹500.50');
  expect(amountIn((await last.locator('p .money').textContent()) ?? '')).toBe(before - PAID);

  await keyboard.down('Shift'); // it lies before the key that took the money
  await tabTo(page, 'Statement');
  await keyboard.up('Shift');
  await keyboard.press('Enter');
  await expect.poll(() => page.evaluate('paper.title'), PATIENCE).toBe('Customer statement - Ganesh Tiffin Room');
  const [closing, lastBalance] = await page.evaluate<string[]>(
    `['.tiles > :last-child bdi', 'tbody tr:last-child td:last-child bdi'].map((at) => paper.querySelector(at).textContent)`,
  );
  expect([amountIn(closing ?? ''), lastBalance]).toEqual([before - PAID, closing]);
});
