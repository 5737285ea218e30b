// A cashier settles what the cloud refused: in the real page, over the real database, with the cloud's own refusals.

import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { cartBody } from '../support/cart.ts';
import { openProblemsPage, type ProblemsPage } from '../support/problemsPage.ts';
import { openUploadingTill, type UploadingTill } from '../support/uploadingTill.ts';

let till: UploadingTill;
let problems: ProblemsPage;

const sell = (receiptNumber: string, sellingPrice: number) => {
  const bill = cartBody({ lines: [{ sellingPrice, quantity: 1 }], bill: { receiptNumber, orderedDate: '2026-01-05 09:00:00' } });
  return till.counter.ask('POST', '/v3/Sales/Order/Create', bill).then(() => bill.uuid);
};
const press = (name: string) => problems.page.getByRole('button', { name }).first().click();
const headline = () => problems.page.locator('.headline').innerText();
const PATIENCE = { timeout: 20_000 }; // for a busy computer
const note = () => problems.page.getByRole('status').innerText();

beforeAll(async () => {
  till = await openUploadingTill();
  const refused = [await sell('1001', 120), await sell('1002', 80)];
  for (const uuid of refused) await till.fault({ uuid }, { kind: 'refuse', message: 'The tax is wrong.' });
  await till.engine.drain();
  await till.shop.time.advance(1000);
  await sell('1003', 40);
  problems = await openProblemsPage(till);
});
afterAll(async () => {
  await problems?.close();
  await till?.close();
});

test('the page shows which bills were refused and why, and which upload by themselves', async () => {
  await expect.poll(headline, PATIENCE).toBe('3 bills not uploaded · 2 rejected by server');
  const told = (part: string) => problems.page.getByRole('listitem').locator(part).allInnerTexts();
  expect(await told('h3 > bdi')).toEqual(['Bill 1001', 'Bill 1002', 'Bill 1003']);
  const refusal = 'Rejected by server: The tax is wrong.';
  expect(await told('p')).toEqual([refusal, refusal, 'Not uploaded yet · uploads by itself']);
});

test('a refused bill is discarded only after a confirmation and a saved copy', async () => {
  await problems.page.getByRole('checkbox', { name: 'Select Bill 1002' }).check();
  await press('Discard selected');
  await expect.poll(note, PATIENCE).toBe('Cancelled. Nothing was changed.');
  problems.boxes.box.push(1);
  await press('Discard selected');
  await expect.poll(note, PATIENCE).toBe('Not saved. Nothing was changed.');
  expect(till.open()).toHaveLength(3);

  const file = join(problems.folder, 'refused.json');
  problems.boxes.box.push(1);
  problems.boxes.save.push(file);
  await press('Discard selected');
  await expect.poll(note, PATIENCE).toBe('Discarded 1 item. A copy is saved in refused.json.');
  expect(JSON.parse(await readFile(file, 'utf8'))).toMatchObject({ count: 1, items: [{ type: 'Bill 1002' }] });
  await till.engine.whenIdle(); // after the discard, the waiting bill 1003 is uploaded too
  expect(till.open().map(({ payloadJson }) => JSON.parse(payloadJson).receiptNumber)).toEqual(['1001']);
});

test('one click uploads the rest, and the page says that nothing is left to do', async () => {
  await till.cloud.steer('DELETE', '/faults');
  await press('Sync now');
  await expect.poll(() => till.open().length, PATIENCE).toBe(0);
  problems.tellStatus();
  await expect.poll(headline, PATIENCE).toBe('All bills uploaded');
  await expect.poll(() => problems.page.getByText('Nothing needs a look').isVisible()).toBe(true);
});
