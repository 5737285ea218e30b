// A customer has lost his receipt: his bill is found and printed again in a real window, by keyboard alone and offline, and the second
// receipt is the same as the first.

import { expect, test } from 'vitest';
import { payOnPage } from '../support/billOnPage.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { askTill, fieldHears, hearsKeys, keep, signInAt } from '../support/tillPage.ts';
import { hasShop, openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const FAR = 60; // more buttons and fields than a page has, menu included

const sees = (till: Till, text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE);
const focused = (till: Till) =>
  till.page().evaluate<string>('document.activeElement.ariaLabel ?? document.activeElement.textContent');

/** Presses Tab until the focus is on this name, which may only appear meanwhile. */
async function tabTo(till: Till, name: RegExp): Promise<void> {
  for (const until = performance.now() + PATIENCE.timeout; performance.now() < until; ) {
    await till.page().keyboard.press('Tab');
    if (name.test(await focused(till))) return;
  }
  expect.fail(`No Tab leads to ${name}`);
}
const open = async (till: Till, name: RegExp) => {
  await tabTo(till, name);
  await till.page().keyboard.press('Enter');
};

test('a bill is found by its number and its receipt printed again, by keyboard alone and offline', async () => {
  const printer = await startNetworkPrinter();
  const till = await openTill({ windowed: true });
  const page = till.page();
  await signInAt(page);
  await keep(page, 'RECEIPT.AUTOPRINTRECEIPT', '1');
  await askTill(page, 'PUT', '/v3/Manage/EditReceiptSetting', {
    showOrderBarCode: 1,
    showPrintedDate: false,
    showCashierName: true,
    showItemCode: true,
  });
  await askTill(page, 'GET', '/v1/Business/Setting'); // as the settings screen does: otherwise they are unknown offline
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  await page.evaluate(`location.hash = '#shift'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500');
  await page.keyboard.press('Enter');
  await sees(till, 'is active');
  await hasShop(till);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await payOnPage(page, { prices: [120, 64.5] });
  await page.keyboard.press('F1'); // cash
  await page.getByRole('button', { name: 'Validate Payment' }).click();
  const first = readPaper(await printer.whole(1));

  await page.evaluate(`location.hash = '#dashboard'`);
  await expect.poll(() => focused(till), PATIENCE).toMatch(/^Dashboard$/);
  await till.page().keyboard.press('Shift+Tab'); // into the menu, from its end
  for (let pressed = 0; pressed < FAR && !/^Order History/.test(await focused(till)); pressed += 1) {
    await page.keyboard.press('Shift+Tab');
  }
  await page.keyboard.press('Enter');
  await sees(till, 'pending upload');
  const ours = page.locator('tbody tr', { hasText: 'Not uploaded yet' }).first();
  const number = (await ours.locator('td').nth(1).textContent(PATIENCE)) ?? '';

  await open(till, /^Filters/);
  await fieldHears(page);
  await page.keyboard.type(number.slice(0, number.indexOf(' ')));
  await sees(till, 'Showing 1 to 1 of 1 orders');
  await sees(till, 'Saved on this computer'); // the sums count only bills on this computer
  await open(till, /^View$/);
  await sees(till, 'Order Summary');
  await open(till, /^Print Receipt/);
  await sees(till, 'Receipt printed successfully');
  expect(await page.getByText(/^Printed:/).count()).toBe(0); // a printed time would make the two receipts differ
  const again = readPaper(await printer.whole(2));
  expect(again.picture).toEqual(first.picture);

  await open(till, /^Email$/);
  await sees(till, 'Email Receipt');
  await hearsKeys(page);
  await page.keyboard.type('meera@example.com');
  await page.keyboard.press('Enter');
  await sees(till, 'Not uploaded yet');
  await page.keyboard.press('Escape');
  await expect.poll(() => focused(till), PATIENCE).toMatch(/^Email$/);
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Enter');
  await sees(till, 'Showing 1 to 10 of');

  await ours.waitFor(PATIENCE);
  await till.cloud.steer('DELETE', '/faults');
  await page.evaluate('zelmarDesktop.syncNow()');
  const row = page.locator('tbody tr', { hasText: number.slice(0, number.indexOf(' ')) });
  await expect.poll(() => row.innerText(), PATIENCE).not.toMatch(/upload/);
  await printer.stop();
});
