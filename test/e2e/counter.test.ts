// A morning at a grocery's counter in the real program, offline and by keyboard alone: three bills side by side, and a till that is killed
// in between. In the end every bill is in the cloud once, with the amount that the cashier saw.

import { expect, onTestFinished, test } from 'vitest';
import { isRecord, numberOf, recordsOf } from '../../src/rules/values.ts';
import { createPinHasher } from '../../src/ui/session/pin/pinHash.ts';
import { goToCounter, openCounter, shelfCode } from '../support/atCounter.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { askTill, hearsKeys, isStored, keep, scanAt, tabTo } from '../support/tillPage.ts';
import { hasShop, openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 30_000 }; // for a busy computer
const [SUGAR, MILK, BUTTER, CHIPS, OIL] = [6, 12, 14, 20, 8].map(shelfCode) as [string, string, string, string, string];

async function openShop() {
  const till = await openTill();
  await openCounter(till.page());
  await hasShop(till);
  const printer = await startNetworkPrinter();
  onTestFinished(printer.stop);
  const settings = { mode: 'tcp', host: printer.host, port: printer.port, drawerConnected: false };
  await till.page().evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);
  const press = async (...keys: readonly string[]) => {
    for (const key of keys) await till.page().keyboard.press(key);
  };
  return {
    till,
    press,
    receipts: () => printer.jobs().filter((job) => readPaper(job).picture).length,
    type: (text: string) => till.page().keyboard.type(text, { delay: 60 }), // slower than a scanner types
    sees: (text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE),
    async scan(...codes: readonly string[]) {
      for (const code of codes) await scanAt(till.page(), code);
    },
    /** The lines of the bill, such as "Sugar 1 kg 3"; the selected one ends with a star. */
    bill: () =>
      till.page().evaluate<string[]>(`[...document.querySelectorAll('tr[data-line]')].map((row) => {
        const [name, quantity] = ['.item bdi', '.quantity'].map((cell) => row.querySelector(cell).innerText.trim());
        return name + ' ' + parseFloat(quantity) + (row.ariaCurrent ? '*' : '');
      })`),
    asks: () => hearsKeys(till.page()),
    /** Types the answer at a person's speed, and waits until the dialog has closed. */
    async answer(text: string) {
      await hearsKeys(till.page());
      await till.page().keyboard.type(text, { delay: 60 });
      await press('Enter');
      await till
        .page()
        .getByRole('dialog')
        .waitFor({ ...PATIENCE, state: 'detached' });
    },
    /** Opens the payment, once the search field has the focus again. */
    async takeMoney() {
      await expect.poll(() => till.page().evaluate('document.activeElement.role'), PATIENCE).toBe('combobox');
      await tabTo(till.page(), 'More');
      await press('Enter');
      await till.page().getByRole('dialog').getByText('Total Due').waitFor(PATIENCE);
      await hearsKeys(till.page());
    },
    total: async () => Number((await till.page().locator('.side .tot .fig').innerText()).replace(/[^\d.]/g, '')),
  };
}

const soldAt = async (till: Till) => {
  const reply = await askTill(till.page(), 'POST', '/v3/Sales/Order/listPM');
  return recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null);
};
const cloudBills = async (till: Till) => numberOf(Object(await till.cloud.steer('GET', '/state')).counts.bill);

test('three bills at the counter survive a killed till, and reach the cloud once with the right amounts', {
  timeout: 240_000,
}, async () => {
  const { till, press, type, sees, scan, bill, total, asks, answer, takeMoney, receipts } = await openShop();
  const before = await cloudBills(till);
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  const paid: number[] = [];

  await scan(SUGAR, MILK, SUGAR, BUTTER, SUGAR, CHIPS);
  await expect
    .poll(bill, PATIENCE)
    .toEqual(['Sugar 1 kg 3', 'Toned milk 500 ml 1', 'Table butter 100 g 1', 'Banana chips 200 g 1*']);
  const lockComes = (isDead: boolean) => till.page().evaluate(`document.querySelector('.app').inert = ${isDead}`);
  await lockComes(true); // for a moment the lock covers the screen while it still gets keys
  await press('Control+c');
  await lockComes(false);
  await expect.poll(bill, PATIENCE).toHaveLength(4);
  await press('F11');
  await sees('New bill created');
  await type('basmati');
  await press('Enter');
  await scan(OIL, OIL, OIL, MILK, MILK);
  await press('F11');
  await scan(BUTTER, CHIPS, CHIPS, CHIPS);
  await press('Control+1');
  await expect.poll(bill, PATIENCE).toHaveLength(4);
  await press('ArrowUp'); // leaves the search field: from now on letters are shortcuts for the selected line
  await scan('PQFV-08'); // no code of the shop, although its end is one
  await expect.poll(() => till.page().evaluate('document.activeElement.value'), PATIENCE).toBe('PQFV-08');
  await scan(MILK, MILK, BUTTER);

  // The first customer wants four butters, gets the sugar for 40, and no chips.
  await press('ArrowDown', 'q');
  await till.page().getByRole('dialog', { name: 'Change Quantity' }).waitFor(PATIENCE);
  await asks();
  await scan(OIL); // the next item, scanned too early: it isn't read as a quantity, and is added once the dialog has closed
  await answer('4');
  await expect.poll(bill, PATIENCE).toContain('Sunflower oil 1 l 1*');
  expect(await bill()).toContain('Table butter 100 g 4');
  await press('ArrowUp', 'ArrowDown', 'Delete'); // removes the item that was scanned too early
  await expect.poll(bill, PATIENCE).toContain('Banana chips 200 g 1*');
  await press('Delete');
  await sees('Banana chips 200 g removed');
  await press('ArrowUp', 'ArrowUp', 'p');
  await till.page().getByRole('dialog', { name: 'Change Price' }).waitFor(PATIENCE);
  await answer('40');
  await expect.poll(bill, PATIENCE).toEqual(['Sugar 1 kg 3*', 'Toned milk 500 ml 3', 'Table butter 100 g 4']);
  await press('F2');
  await till.page().getByRole('dialog').waitFor(PATIENCE);
  await answer('10');
  await press('F5');
  await sees('25 customers');
  await asks();
  await type('fari');
  await sees('1 customer');
  await answer('');
  await sees('Farida Khan');
  const discounted = await total();

  const hash = await createPinHasher(crypto)?.createPinHash('2468');
  await keep(till.page(), 'pos_pin_lock_v1', JSON.stringify({ pins: { 1: hash }, idleMinutes: 5 }));
  await isStored(till.page());
  await till.restart('kill');
  await sees('Enter your PIN');
  await goToCounter(till.page());
  await press('Control+c', 'Delete', 'F7', 'F11'); // while the till is locked, these keys neither sell nor clear a bill
  await till.page().keyboard.type('2468');
  await till
    .page()
    .locator('.locked')
    .waitFor({ ...PATIENCE, state: 'detached' });
  await expect.poll(bill, PATIENCE).toHaveLength(3);
  await expect.poll(total).toBe(discounted);
  await sees('Farida Khan');

  await scan(OIL, OIL);
  await press('Control+3');
  await expect.poll(bill, PATIENCE).toEqual(['Table butter 100 g 1', 'Banana chips 200 g 3*']);
  await scan(MILK, MILK, MILK, SUGAR, SUGAR, SUGAR, SUGAR);

  // In cash, with change.
  await expect.poll(bill, PATIENCE).toContain('Sugar 1 kg 4*');
  paid.push(await total());
  await takeMoney();
  await type('2000');
  await press('Enter');
  await press('F6');
  await sees('Return Change to Customer');

  // The first customer's bill shows now. He pays 100 by card and the rest in cash.
  await expect.poll(bill, PATIENCE).toContain('Table butter 100 g 4');
  paid.push(await total());
  await takeMoney();
  await tabTo(till.page(), 'Split Payment');
  await press('Enter');
  await tabTo(till.page(), 'Card');
  await press('Enter');
  await press('Delete');
  await type('100');
  await press('Enter');
  await sees(/^Remaining/);
  await type('2000');
  await press('Enter');
  await sees('Fully Paid');
  await press('F7');

  await expect.poll(bill, PATIENCE).toHaveLength(3);
  paid.push(await total());
  await till.page().evaluate('new Promise((done) => setTimeout(done, 650))'); // F7 does nothing while a bill has only just come up
  await press('F7');
  await sees('Total Items: 0');
  await expect.poll(receipts, PATIENCE).toBe(1); // F6 saved and printed one bill; F7 only saves

  expect(
    (await soldAt(till))
      .slice(0, 3)
      .map(({ netPrice }) => numberOf(netPrice))
      .toSorted(),
  ).toEqual(paid.toSorted());
  await till.cloud.steer('DELETE', '/faults');
  await expect.poll(() => cloudBills(till), { timeout: 60_000 }).toBe(before + 3);

  for (const code of [SUGAR, MILK, BUTTER]) {
    await scan(code);
    await press('F11');
  }
  const bills = till.page().locator('nav.bills .bill');
  await expect.poll(() => bills.count(), PATIENCE).toBe(4);
  await bills.nth(1).getByRole('button').last().dblclick({ delay: 20 }); // the second click hits the next customer's tab, which moves up
  await expect.poll(() => bills.allInnerTexts()).toHaveLength(3);

  const layout = { method: 'PUT', path: '/v3/Manage/EditBillingLayoutSetting', body: { homeScreenLayoutType: 1 } };
  await till.cloud.steer('POST', '/change', layout); // at another till, the owner chooses tiles
  await till.page().getByRole('button', { name: 'Sync Data' }).click(PATIENCE);
  await till.page().locator('.cart-head button', { hasText: 'Open2' }).click(PATIENCE);
  await expect
    .poll(() => till.page().locator('.heldgrid').innerText(), PATIENCE)
    .toMatch(/Toned milk 500 ml.*Table butter 100 g/s);
});
