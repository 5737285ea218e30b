// An owner changes his receipts in a real window, by keyboard alone: a preview beside the switches shows them, a test print works, and the
// next receipt looks like the preview.

import { expect, test } from 'vitest';
import { payOnPage } from '../support/billOnPage.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { readPrintedCode } from '../support/readCode.ts';
import { rest, signInAt } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer
const MOST_TABS = 90;
const FOCUSED = `(() => {
  const { activeElement: at } = document;
  const face = at.querySelector('.swap > :not([aria-hidden="true"])') ?? at;
  const label = at.ariaLabel ?? at.labels?.[0]?.textContent ?? face.textContent;
  return at.matches(':focus-visible') ? label.trim() : '';
})()`;

test('receipts are set up by keyboard alone, and the next one looks like the preview', async () => {
  const printer = await startNetworkPrinter();
  const till = await openTill({ windowed: true });
  const page = till.page();
  const { keyboard } = page;
  const sees = (text: string) => page.getByText(text, { exact: true }).first().waitFor(PATIENCE);
  const preview = () => page.locator('.live-receipt .receipt').innerText();
  /** Presses Tab until this name has the focus, with a visible ring. */
  async function goTo(name: string) {
    const passed: string[] = [];
    while (passed.at(-1) !== name) {
      if (passed.length > MOST_TABS) throw new Error(`No way to "${name}" past ${passed.join(' | ')}`);
      await keyboard.press('Tab');
      passed.push(await page.evaluate<string>(FOCUSED));
    }
  }
  async function press(name: string, ...keys: readonly string[]) {
    await rest(page);
    await goTo(name);
    for (const key of keys.length > 0 ? keys : ['Enter']) await keyboard.press(key);
  }

  await signInAt(page);
  await page.evaluate(`location.hash = '#shift'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500');
  await keyboard.press('Enter');
  await sees('Continue Selling');
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);

  await page.evaluate(`location.hash = '#settingsReceipt'`);
  await expect.poll(preview, PATIENCE).toContain('Tax invoice');
  await goTo('Bill title');
  await keyboard.press('ControlOrMeta+a');
  await keyboard.type('Bill of supply');
  await expect.poll(preview, PATIENCE).toContain('Bill of supply');
  await press('Save texts');
  await sees('Saved');
  await press('Order code on the bill');
  await page.locator('[role=option][data-highlighted]').waitFor(PATIENCE);
  for (const key of ['ArrowDown', 'Enter']) await keyboard.press(key);
  await press('Cashier name', 'Space');
  await expect.poll(preview, PATIENCE).not.toContain('Cashier');
  await press('Open Printers');
  await sees('Receipt printer of this computer');

  await press('80mm', 'ArrowRight', 'Enter'); // to 58 mm
  await press('Auto Print New Sale', 'Space');
  await press('Test Print');
  const tried = readPaper(await printer.whole(1)).picture;
  expect([tried?.width, tried && readPrintedCode(tried)]).toEqual([384, '1042']);

  await payOnPage(page, { prices: [120] });
  await keyboard.press('F1'); // cash
  await page.getByRole('button', { name: 'Validate Payment' }).press('Enter');
  const sold = readPaper(await printer.whole(2)).picture;
  expect([sold?.width, sold && readPrintedCode(sold)]).toEqual([384, expect.stringMatching(/^\d{10,}$/)]);
  const receipt = await page.locator('.receipt').textContent();
  expect(receipt).toContain('Bill of supply');
  expect(receipt).not.toContain('Cashier');
  await printer.stop();
});
