// The customer of a bill, by keyboard alone and without the internet: found, added, put right and chosen.

import { expect, test } from 'vitest';
import { payOnPage } from '../support/billOnPage.ts';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

const press = async (till: Till, ...keys: string[]) => {
  for (const key of keys) await till.page().keyboard.press(key);
};
const type = (till: Till, text: string) => till.page().keyboard.type(text);
const sees = (till: Till, text: string | RegExp) => till.page().getByText(text).first().waitFor(PATIENCE);

test('somebody is found, somebody new is written down, put right and chosen, and the bill knows him at once', async () => {
  const till = await openTill();
  const page = till.page();
  await signInAt(page);
  await page.evaluate(`location.hash = '#shift'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('2000');
  await press(till, 'Enter');
  await sees(till, 'Shift #1 is active');
  await payOnPage(page, { prices: [100] });
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });

  await tabTo(page, 'Select Customer');
  await press(till, 'Enter');
  await sees(till, '25 customers');
  await type(till, 'fari');
  await sees(till, '1 customer');
  await press(till, 'Enter');
  await page.getByRole('button', { name: /^Farida Khan/ }).waitFor(PATIENCE);

  await tabTo(page, 'Farida Khan');
  await press(till, 'Enter');
  await page.getByRole('dialog', { name: 'Choose Customer' }).waitFor(PATIENCE);
  await type(till, 'Nila Selvan');
  await tabTo(page, 'Create New Customer');
  await press(till, 'Enter');
  await page.getByRole('dialog', { name: 'Add Customer' }).waitFor(PATIENCE);
  const lowest = await page.evaluate(`document.querySelector('.drawer footer').getBoundingClientRect().bottom - innerHeight`);
  expect(lowest).toBeLessThanOrEqual(0); // the form is longer than the window, and its keys are seen all the same
  await type(till, 'Nila');
  await tabTo(page, 'Create');
  await press(till, 'Enter');
  await sees(till, 'Mobile Number is required');
  await type(till, '90000 10004'); // the focus stands in the field that is meant
  await sees(till, 'This number is already saved: Farida Khan');
  for (const _digit of '10004') await press(till, 'Backspace');
  await type(till, '77777');
  await tabTo(page, 'Create');
  await press(till, 'Enter');
  await sees(till, 'Customer "Nila" created');
  await tabTo(page, 'Nila');

  await page.waitForTimeout(300); // Enter pressed faster than anybody reads is the second half of the last one
  await press(till, 'Enter');
  await page.getByRole('row', { name: /Nila/ }).waitFor(PATIENCE);
  await tabTo(page, 'Edit'); // of the marked row, which is his
  await press(till, 'Enter');
  await page.getByRole('dialog', { name: 'Edit Customer' }).waitFor(PATIENCE);
  await press(till, 'End');
  await type(till, ' Selvan');
  await tabTo(page, 'Update');
  await press(till, 'Enter');
  await sees(till, 'Customer "Nila Selvan" updated');
  await page.getByRole('row', { name: /Nila Selvan/ }).waitFor(PATIENCE);
  expect(await page.locator('.guest').innerText()).toContain('Nila Selvan'); // on the bill below, without being chosen again
  await press(till, 'Enter'); // the search has the focus again
  await expect.poll(() => page.evaluate('document.activeElement.textContent'), PATIENCE).toContain('Nila Selvan');

  await page.evaluate(`location.hash = '#customerSelect'`);
  await page.getByRole('row', { name: /Farida Khan/ }).waitFor(PATIENCE);
  await type(till, '90000 10004');
  await press(till, 'Enter');
  await page.waitForURL(/#billing$/, PATIENCE);
  await sees(till, 'Farida Khan');
});
