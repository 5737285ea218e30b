// A refund by keyboard alone: from the bill in the history to the cash out of the drawer and the printed slip.

import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { isRecord } from '../../src/rules/values.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { readPrintedCode } from '../support/readCode.ts';
import { askTill, openAnew, signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('holding Enter down on the refund button pays the refund only once', async () => {
  const till = await openTill();
  const page = till.page();
  const printer = await startNetworkPrinter();
  const press = (key: string) => page.keyboard.press(key);
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  await signInAt(page);
  const save = (method: string, path: string, body: object) => askTill(page, method, path, body);
  expect(await save('PUT', '/v3/Manage/EditReceiptSetting', { showOrderBarCode: 2 })).toMatchObject({ ok: true });
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  await page.evaluate(`location.hash = '#shift'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500');
  await press('Enter');
  await sees('Shift #1 is active');
  const sale = createBillMaker()([
    ['coconut', 3],
    ['milk', 1],
  ]);
  expect(await save('POST', '/v3/Sales/Order/Create', sale)).toMatchObject({ ok: true, data: { code: '0' } });
  const receiptNumber = String(sale.receiptNumber);

  await openAnew(page, 'orderHistory');
  await sees(receiptNumber);
  await tabTo(page, 'View');
  await press('Enter');
  await sees('Order Information');
  await tabTo(page, 'Process Refund');
  await press('Enter');
  await sees('Select Items to Refund');
  await tabTo(page, 'Tender coconut');
  await press('Space');
  await tabTo(page, '−');
  await press('Enter');
  await tabTo(page, 'Refund Reason');
  await page.keyboard.type('Dry inside');
  await tabTo(page, 'Refund ₹90.00');
  for (let times = 0; times < 30; times += 1) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await sees('Refund processed successfully');
  await page.waitForURL(/#orderHistory$/);
  await sees(`R-${receiptNumber}`);

  const shift = await askTill(page, 'GET', '/v3/Shift/GetActiveDetail');
  expect(shift).toMatchObject({ data: { shift: { totalCashRefund: 90 } } });
  const bill = await askTill(page, 'GET', `/v3/Sales/Order/Get/${sale.uuid}`);
  expect(bill.ok && isRecord(bill.data) && bill.data.refundInfo).toMatchObject({ refundedNetTotal: 90 });

  await tabTo(page, 'View'); // the refund is the newest
  await press('Enter');
  await tabTo(page, 'Print Receipt');
  await press('Enter');
  const { picture } = readPaper(await printer.whole(1));
  expect(picture && readPrintedCode(picture)).toBe(`R-${receiptNumber}`);
  await printer.stop();
});
