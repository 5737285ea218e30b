// From the payment to the next customer, in the real program: the change on the screen, the receipt out of the printer once, and a copy by
// e-mail as soon as the cloud has the bill.

import { afterAll, beforeAll, expect, test } from 'vitest';
import { type NetworkPrinter, startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { readPrintedCode } from '../support/readCode.ts';
import { askTill, fieldHears, keep, nextCustomer, openAnew, scanAt, signInAt } from '../support/tillPage.ts';
import { startTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

/** What a scanner reads off the receipt: the number of its bill. */
function numberOn(paper: Uint8Array): string {
  const { picture } = readPaper(paper);
  if (!picture) throw new Error('Nothing was printed.');
  return readPrintedCode(picture);
}

let till: Till;
let printer: NetworkPrinter;

const act = (request: object) => till.page().evaluate(`zelmarDesktop.print.action(${JSON.stringify(request)})`);
const isOn = (hash: string) => expect.poll(() => till.page().evaluate('location.hash'), PATIENCE).toBe(hash);
const save = async (name: string, setting: object) =>
  expect(await askTill(till.page(), 'PUT', `/v3/Manage/${name}`, setting)).toMatchObject({ ok: true });

/** A till with an open register, a printer, and receipts that come by themselves. */
beforeAll(async () => {
  till = await startTill();
  printer = await startNetworkPrinter();
  await signInAt(till.page());
  await save('EditReceiptSetting', { showOrderBarCode: 2 });
  await save('EditBillingLayoutSetting', { autoRedirectSeconds: 0, showPaymentSuccess: true, homeScreenLayoutType: 1 });
  await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '1');
  await act({ action: 'settings:set', settings: { mode: 'tcp', host: printer.host, port: printer.port, drawerConnected: true } });
  await till.page().evaluate(`location.hash = '#billing'`); // leads to the form that opens the register
  await till.page().getByRole('textbox', { name: 'Opening Cash' }).fill('500');
  await till.page().keyboard.press('Enter');
  await till.page().waitForURL(/#billing$/);
});
afterAll(async () => {
  await till?.close();
  await printer?.stop();
});

/** Two coconuts of 45 are scanned, and paid with a note of 500. */
async function sell(): Promise<void> {
  const page = till.page();
  await openAnew(page, 'billing');
  await page.getByText('Tender coconut').first().waitFor(PATIENCE);
  for (let piece = 0; piece < 2; piece += 1) await scanAt(page, 'FV-09');
  await page.locator('.cart-item', { hasText: '90.00' }).waitFor(PATIENCE);
  await page.keyboard.press('F7');
  const note = page.getByRole('button', { name: '₹500.00' });
  await note.waitFor(PATIENCE);
  await page.keyboard.press('F1'); // cash
  await note.click();
  await page.getByRole('button', { name: 'Validate Payment' }).click();
}

test('the success screen shows the change, and the receipt is printed with and without that screen', async () => {
  await sell();
  await till.page().getByRole('heading', { name: 'Payment Successful' }).waitFor(PATIENCE);
  const shown = await till.page().locator('main').textContent();
  expect(shown).toMatch(/Change Due.*₹410\.00/);
  expect(shown).toContain(numberOn(await printer.whole(1)));
  await isOn('#paymentSuccess');
  await nextCustomer(till.page());
  await till.page().getByText('Tender coconut').first().waitFor(PATIENCE);
  await isOn('#billing');
  await till.page().getByText('Cart is empty').waitFor(PATIENCE);

  await save('EditBillingLayoutSetting', { showPaymentSuccess: false });
  await sell();
  await isOn('#billing');
  expect(shown).not.toContain(numberOn(await printer.whole(2)));
  await expect.poll(() => act({ action: 'status' }), PATIENCE).toMatchObject({ pending: 0 });
  expect(printer.jobs().length).toBe(2);
  await save('EditBillingLayoutSetting', { showPaymentSuccess: true });
});

test('a receipt can’t be e-mailed before its bill is uploaded, and is sent at the next try', async () => {
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, times: 0, do: { kind: 'code', code: 1013 } });
  await sell();
  const page = till.page();
  await page.getByRole('button', { name: 'Email' }).click();
  await fieldHears(page);
  await scanAt(page, 'FV-09'); // the next customer's item must not land in the e-mail field
  await page.getByText('+ FV-09').waitFor(PATIENCE);
  expect(await page.getByRole('textbox').inputValue()).toBe('');
  await page.getByRole('textbox').fill('meera@example.com');
  await page.keyboard.press('Enter');
  await page.getByText('Not uploaded yet').waitFor(PATIENCE);
  await till.cloud.steer('DELETE', '/faults');
  await page.evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => page.evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);
  await page.keyboard.press('Enter');
  await page.getByText('Sent to meera@example.com').waitFor(PATIENCE);
  await page.keyboard.press('Enter'); // closes only the message
  await page.getByRole('button', { name: 'Sent!' }).waitFor(PATIENCE);
  await isOn('#paymentSuccess');
  await page.keyboard.press('Enter');
  await expect.poll(() => page.locator('main').textContent(), PATIENCE).toMatch(/Tender coconut.*45\.00.*1 item/i);
  await page.keyboard.press('F10');
  await page.getByText('Cart is empty').waitFor(PATIENCE);
});

test('the change is visible as soon as the success screen opens, and a scan begins the next bill', async () => {
  const page = till.page();
  await save('EditBillingLayoutSetting', { paymentSuccessDesign: 4 }); // cards that appear one after the other
  await sell();
  await page.getByRole('heading', { name: 'Congratulations!' }).waitFor(PATIENCE);
  expect(await page.getByText('Change Due').isVisible()).toBe(true);
  await scanAt(page, 'FV-09');
  await isOn('#billing');
  await expect.poll(() => page.locator('main').textContent(), PATIENCE).toMatch(/Tender coconut.*45\.00.*1 item/i);
});
