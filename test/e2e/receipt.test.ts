// After a sale in the real program, the receipt is printed with this computer's own paper width, template, copies and blank lines.

import { expect, test } from 'vitest';
import { payOnPage } from '../support/billOnPage.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { readPrintedCode } from '../support/readCode.ts';
import { askTill, keep, signInAt } from '../support/tillPage.ts';
import { startTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const CHOSEN = {
  'RECEIPT.AUTOPRINTRECEIPT': '1',
  'RECEIPT.NUMBEROFCOPIES': '3',
  'RECEIPT.RECEIPTWIDTH': '58mm',
  'RECEIPT.TEMPLATE_ID': 'invoice',
  'printer.extraEndLines': '2',
};

test('a receipt comes out in three copies on 58 mm paper, each with the blank lines at its end', async () => {
  const printer = await startNetworkPrinter();
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  for (const [key, value] of Object.entries(CHOSEN)) await keep(page, key, value);
  await askTill(page, 'PUT', '/v3/Manage/EditReceiptSetting', { showOrderBarCode: 2 });
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  await page.evaluate(`location.hash = '#shift'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500');
  await page.keyboard.press('Enter');
  await page.getByText('is active').first().waitFor(PATIENCE);

  await payOnPage(page, { prices: [120] });
  await page.keyboard.press('F1'); // cash
  await page.getByRole('button', { name: 'Validate Payment' }).click();
  const jobs = await Promise.all([1, 2, 3].map(printer.whole));
  const papers = jobs.map((bytes) => readPaper(bytes));
  expect(papers.map(({ events, picture }) => [...events, picture?.width])).toEqual(
    Array(3).fill(['picture', 'feed 5', 'cut', 384]),
  );
  expect(new Set(papers.map(({ picture }) => picture && readPrintedCode(picture))).size).toBe(1);
  await till.close();
  await printer.stop();
});
