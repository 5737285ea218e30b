// Paying at the counter in the real program, by keyboard alone: cash with change, and one bill in two parts. Only "Save & Print" prints a
// receipt.

import { afterAll, beforeAll, expect, test } from 'vitest';
import { isRecord, type JsonRecord, recordOf, recordsOf } from '../../src/rules/values.ts';
import { shelfCode } from '../support/atCounter.ts';
import { type NetworkPrinter, startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { askTill, hearsKeys, keep, openAnew, rest, scanAt, signInAt } from '../support/tillPage.ts';
import { startTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const COCONUT = 'FV-09'; // 45 each
const GIFT_BOX = shelfCode(25); // with a discount and a tax
const NEXT_BILL_REST_MS = 600;

let till: Till;
let printer: NetworkPrinter;

const sees = (text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE);
const press = async (...keys: readonly string[]) => {
  for (const key of keys) await till.page().keyboard.press(key);
};
const type = (text: string) => till.page().keyboard.type(text, { delay: 60 }); // slower than a scanner types
const receipts = () => printer.jobs().filter((job) => readPaper(job).picture).length;
const total = (amount: string) =>
  expect.poll(() => till.page().locator('.counter .tot').textContent(), PATIENCE).toContain(amount);

async function scan(...codes: readonly string[]): Promise<void> {
  for (const code of codes) await scanAt(till.page(), code);
}

/** Opens the payment by keyboard, from the search field. */
async function takeMoney(): Promise<void> {
  await press('Tab', 'Enter');
  await sees('Total Due');
  await hearsKeys(till.page());
}

/** Chooses the payment method of the bill, or of its last part. */
async function payBy(method: string): Promise<void> {
  await till.page().getByRole('combobox', { name: 'Payment Method' }).last().click();
  await till.page().getByRole('option', { name: method }).click();
}

/** Chooses Farida in the customer list, which is already open. */
async function chooseFarida(): Promise<void> {
  await sees('25 customers');
  await hearsKeys(till.page());
  await type('Farida');
  await sees('1 customer');
  await press('Enter');
  await till
    .page()
    .getByRole('dialog')
    .waitFor({ state: 'detached', ...PATIENCE });
  await sees('Farida Khan');
}

/** The payments of the last two bills, the newest bill first. */
async function payments(): Promise<unknown[]> {
  await till.page().evaluate('zelmarDesktop.syncNow()');
  const reply = await askTill(till.page(), 'POST', '/v3/Sales/Order/listPL', {});
  const bills = recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null);
  const details = await Promise.all(
    bills
      .toSorted((a, b) => String(b.orderedDate).localeCompare(String(a.orderedDate)))
      .slice(0, 2)
      .map(({ uuid }) => till.cloud.steer('GET', `/state?kind=bill&uuid=${uuid}`).catch(() => null)),
  );
  return details.map((record) => {
    const fields = isRecord(record) && isRecord(record.fields) ? record.fields : {};
    const body: JsonRecord = isRecord(fields.body) ? fields.body : {};
    return recordsOf(body.listOrderPayments).map((part) => [part.paymentTypeId, part.paymentAmountTendered, part.paymentChange]);
  });
}

beforeAll(async () => {
  till = await startTill();
  printer = await startNetworkPrinter();
  await signInAt(till.page());
  const layout = { homeScreenLayoutType: 2, showPaymentSuccess: true };
  expect(await askTill(till.page(), 'PUT', '/v3/Manage/EditBillingLayoutSetting', layout)).toMatchObject({ ok: true });
  await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '1'); // applies to the other billing screen only
  const settings = { mode: 'tcp', host: printer.host, port: printer.port, drawerConnected: true };
  await till.page().evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  await openAnew(till.page(), 'billing');
  await till.page().getByRole('textbox', { name: 'Opening Cash' }).fill('500');
  await press('Enter');
  await till.page().waitForURL(/#counterBilling$/, PATIENCE);
  await till.page().locator('main.counter input:focus').waitFor(PATIENCE);
});
afterAll(async () => {
  await till?.close();
  await printer?.stop();
});

test('bills in cash or in two parts are stored as they were paid, and only "Save & Print" prints a receipt', async () => {
  await scan(COCONUT, COCONUT);
  await sees('Total Items: 1');
  await takeMoney();
  await type('1,000'); // with a comma, as all screens show it
  await sees('₹910.00');
  await press('Delete');
  await type('500');
  await sees('₹410.00');
  await press('Enter', 'F6');
  await sees('Return Change to Customer');
  await sees('Cash ₹500.00 → Bill ₹90.00');

  await scan(COCONUT, COCONUT);
  await expect.poll(() => till.page().getByText('Return Change to Customer').count(), PATIENCE).toBe(0);
  await total('₹90.00');
  await takeMoney();
  await till.page().getByRole('button', { name: 'Split Payment' }).press('Enter');
  await till.page().getByRole('button', { name: 'Card' }).press('Enter');
  await press('Delete');
  await type('60');
  await press('Enter');
  await sees('Remaining: ₹30.00');
  await type('50');
  await press('Enter');
  await sees('Fully Paid');
  await press('F7'); // takes the money, and saves at once
  await sees('Card + Cash ₹110.00 → Bill ₹90.00');
  await sees('Total Items: 0');

  await expect.poll(payments, PATIENCE).toEqual([
    [
      [4, 60, 0],
      [2, 50, 20],
    ],
    [[2, 500, 410]],
  ]);
  await expect.poll(() => printer.jobs().length, PATIENCE).toBe(3);
  expect(receipts()).toBe(1); // the other two jobs open the drawer, one for each bill
});

test('two receipts in a row are both printed even when the screen is left', async () => {
  const before = receipts();
  for (const _quick of [1, 2]) {
    await scan(COCONUT);
    await press('F6');
    await total('₹0.00');
  }
  await till.page().evaluate(`location.hash = '#dashboard'`);
  await expect.poll(receipts, PATIENCE).toBe(before + 2);
  await till.page().evaluate(`location.hash = '#billing'`);
  await till.page().locator('main.counter input:focus').waitFor(PATIENCE);
});

test('a code that is scanned in the payment dialog is not read as an amount', async () => {
  await scan(COCONUT);
  await total('₹45.00');
  await takeMoney();
  await till.page().evaluate(`for (const key of [...'8901234567890', 'Enter', ...'FV-09', 'Enter']) {
    document.activeElement.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  }`); // as fast as a scanner, however busy the computer is
  await sees('Total Due');
  await press('Enter');
  await expect.poll(() => till.page().locator('.receivedCard').textContent()).toMatch(/₹45\.00$/);
  await press('F7');
  await sees('Total Items: 0');
});

test('an item that is scanned into a quantity or the payment method is added to the bill', async () => {
  const page = till.page();
  await scan(COCONUT);
  await total('₹45.00');
  await page.locator('[data-part="quantity"]').click(); // the line is already selected
  await type('3');
  await scanAt(page, COCONUT);
  await total('₹180.00');
  await page.getByRole('combobox', { name: 'Payment Method' }).focus();
  await scanAt(page, COCONUT);
  await total('₹225.00');
  await page.locator('[data-part="quantity"]').click();
  await scanAt(page, '4711'); // neither a product of the shop nor a quantity
  await expect.poll(() => page.evaluate('document.activeElement.value'), PATIENCE).toBe('4711');
  await press('Escape'); // closes the list of results, which covers the line
  await page.locator('[data-part="quantity"]').click();
  await type('2');
  await press('F7'); // pays for the 2 that still stands in the field
  await sees('Total Items: 0');
  await expect.poll(async () => (await payments())[0], PATIENCE).toEqual([[2, 90, 0]]);
});

test('a second press of the save key does not save the next customer’s bill', async () => {
  await scan(COCONUT);
  await press('F11');
  await scan(COCONUT, COCONUT);
  await total('₹90.00');
  await press('F7', 'F7');
  await total('₹45.00');
  await till.page().evaluate(`new Promise((done) => setTimeout(done, ${NEXT_BILL_REST_MS + 50}))`);
  await total('₹45.00');
  for (const _held of [1, 2, 3]) await till.page().keyboard.down('F7');
  await till.page().keyboard.up('F7');
  await total('₹0.00');
});

test('while a save waits for the customer’s balance, nothing can be removed from the bill', async () => {
  const page = till.page();
  await scan(COCONUT);
  await press('F5');
  await chooseFarida();
  await payBy('Credit');
  await till.cloud.steer('POST', '/faults', {
    match: { path: '/v3/Customer/Get/*' },
    do: { kind: 'slow', ms: 4000, when: 'before' },
  });
  const keys = [/^Delete Item/, /^Clear All Items/, 'Remove customer', /Hold Bill/, /^Settings/, /^Exit POS/].map((name) =>
    page.getByRole('button', { name }),
  );
  const places = await Promise.all(keys.map((key) => key.boundingBox()));
  await press('F7');
  for (const place of places) await page.mouse.click(place!.x + place!.width / 2, place!.y + place!.height / 2);
  await press('Control+c', 'F11');
  expect(await page.getByText('Maximum 5').count()).toBe(0);
  await total('₹45.00');
  await total('₹0.00');
  await expect.poll(async () => (await payments())[0], PATIENCE).toEqual([[1, 45, 0]]);
  await till.cloud.steer('DELETE', '/faults');
});

test('"Credit" asks for the customer, and becomes cash again when none is chosen', async () => {
  const page = till.page();
  await scan(COCONUT);
  await total('₹45.00');
  await payBy('Credit');
  await chooseFarida();
  await press('F7');
  await total('₹0.00');
  await expect.poll(async () => (await payments())[0], PATIENCE).toEqual([[1, 45, 0]]);

  await scan(COCONUT);
  await total('₹45.00');
  await payBy('Credit');
  await sees('25 customers');
  await hearsKeys(page);
  await press('F7'); // saves nothing, because no customer is chosen
  await press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached', ...PATIENCE });
  await press('F5');
  await chooseFarida();
  await press('F7');
  await total('₹0.00');
  await expect.poll(async () => (await payments())[0], PATIENCE).toEqual([[2, 45, 0]]);
});

test('changing the payment method of one part of a bill keeps the other part, also for credit', async () => {
  await scan(COCONUT);
  await total('₹45.00');
  await takeMoney();
  await till.page().getByRole('button', { name: 'Split Payment' }).press('Enter');
  await type('20');
  await press('Enter');
  await sees('Remaining: ₹25.00');
  await type('25');
  await press('Enter', 'Enter');
  await payBy('Credit');
  await chooseFarida();
  await press('F7');
  await total('₹0.00');
  await expect
    .poll(async () => (await payments())[0], PATIENCE)
    .toEqual([
      [2, 20, 0],
      [1, 25, 0],
    ]);
});

test('while the payment dialog is open, no shortcut changes the bill or opens another one', async () => {
  await scan(COCONUT);
  await press('F11');
  await scan(COCONUT, COCONUT);
  await total('₹90.00');
  await takeMoney();
  await till.page().getByRole('button', { name: 'Split Payment' }).click(); // by mouse, so that no button has the focus afterwards
  await press('Control+1', 'F11', 'F2', 'q', 'Control+c');
  await rest(till.page()); // a letter acts only after a pause: it could be the start of a scan
  await total('₹90.00');
  expect(await till.page().getByRole('dialog').count()).toBe(1);
  await press('Escape');
  await till
    .page()
    .getByRole('dialog')
    .waitFor({ state: 'detached', ...PATIENCE });
  await press('Control+1');
  await total('₹45.00');
  await press('Control+c', 'Control+2');
  await total('₹90.00');
  await press('F11');
  await scan(COCONUT);
  await press('Control+2', 'F7'); // saves the second bill, and the first one shows
  await total('₹0.00');
  await press('Control+2');
  await total('₹0.00');
  await press('Control+3'); // the tab named 3, which is only the second in the row by now
  await total('₹45.00');
  await press('Control+c');
  await total('₹0.00');
});

test('the total stays in its place when other sums appear above it', async () => {
  const place = () => till.page().locator('.counter .tot').boundingBox();
  const empty = await place();
  await scan(GIFT_BOX);
  await sees('Product Discount');
  expect(await place()).toEqual(empty);
  await press('Control+c');
  await total('₹0.00');
});

const UNDER_SOMETHING = `[...document.querySelectorAll('.taking :is(.raised, output, .left)')].filter((part) => {
  const { x, y, width, height } = part.getBoundingClientRect();
  return !part.contains(document.elementFromPoint(x + width / 2, y + height / 2));
}).map((part) => part.textContent)`;

test('in a zoomed-in window, the keypad, the remaining amount and "Save Bill" stay visible', async () => {
  const page = till.page();
  await scan(GIFT_BOX);
  await total('809');
  await takeMoney();
  await page.getByRole('button', { name: 'Split Payment' }).click();
  await type('100');
  await rest(page);
  await press('Enter');
  await sees(/^Remaining/);
  for (const size of [
    { width: 1280, height: 640 },
    { width: 1093, height: 557 },
  ]) {
    await page.setViewportSize(size);
    expect(await page.evaluate(UNDER_SOMETHING)).toEqual([]);
  }
  await press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached', ...PATIENCE });
  await press('F5');
  await chooseFarida();
  await sees(/^Balance/);
  const { y = 0, height = 0 } = (await page.getByRole('button', { name: 'Save Bill' }).boundingBox()) ?? {};
  expect(y + height).toBeLessThanOrEqual(557);
  await page.setViewportSize({ width: 1366, height: 768 });
  await press('Control+c');
  await total('₹0.00');
});

test('clearing an online order that was closed elsewhere keeps the other items of the bill', async () => {
  const page = till.page();
  const { onlineOrderId } = recordOf(await till.cloud.steer('POST', '/online-order', { statusId: 81 }));
  const items = [300, 100].map((sellingPrice, at) => ({ id: at + 1, name: `Thali for ${sellingPrice}`, sellingPrice }));
  const bill = { holdId: 1, title: 'Table 1', items, orderCode: { onlineOrderId, lineIds: [1] } };
  await keep(page, 'heldOrders:101', JSON.stringify([bill]));
  await page.evaluate(`location.hash = '#heldOrders'`);
  await page.getByRole('button', { name: 'Resume Order' }).click(PATIENCE);
  await total('₹400.00');
  await press('F7');
  await page.getByRole('dialog').getByRole('button', { name: 'Clear cart' }).click(PATIENCE);
  await total('₹100.00');
  await press('F7');
  await total('₹0.00');
});

test('cancelling an online order also resets the payment method of its bill', async () => {
  const page = till.page();
  const click = (name: string | RegExp) => page.getByRole('button', { name }).first().click(PATIENCE);
  await click(/New online orders/);
  await click('Accept');
  await page.getByRole('tab', { name: /^Accepted/ }).click();
  await page.locator('.inbox li .hd').first().click(PATIENCE);
  await click('Make bill');
  await page.getByRole('dialog').getByRole('button', { name: 'Make bill' }).click(PATIENCE);
  await sees(/Online #\d+$/);
  await payBy('Card');
  await click('Cancel order');
  await page.locator('label', { hasText: 'Customer asked' }).click(PATIENCE);
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel order' }).click(PATIENCE);
  await sees('Total Items: 0');
  await scan(COCONUT);
  await total('₹45.00');
  expect(await page.getByRole('combobox', { name: 'Payment Method' }).innerText()).toContain('Cash');
});
