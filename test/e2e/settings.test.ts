// An owner sets up the counter: the settings menu, a setting of the whole shop with and without the internet, and this till's PIN.

import { expect, test } from 'vitest';
import { recordsOf } from '../../src/rules/values.ts';
import { askTill, hearsKeys, signInAt } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer

test('a setting of the whole shop is saved on the server or undone, and a PIN locks this till', async () => {
  const till = await openTill();
  const page = till.page();
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const press = (role: 'button' | 'switch' | 'combobox' | 'option', name: string | RegExp) =>
    page.getByRole(role, { name }).first().click(PATIENCE);
  await signInAt(page);

  await press('button', 'Settings');
  await press('button', 'Billing layout');
  const price = page.getByRole('switch', { name: 'Show price on tiles' });
  await press('combobox', 'Sales layout');
  await press('option', 'Show as list');
  await sees('Saved');
  await expect.poll(() => price.count()).toBe(0); // a list has no tiles
  const { data } = Object(await askTill(page, 'GET', '/v1/Business/Setting'));
  const setting = recordsOf(data.data).find(({ name }) => name === 'GENERAL.HOMESCREENLAYOUTTYPE');
  expect(String(setting?.value)).toBe('2');

  // Whoever leaves the page before the server answers is told of the refusal on the next page.
  await press('button', 'General');
  const refusal = { kind: 'refuse', message: 'Ask your accountant first' };
  await till.cloud.steer('POST', '/faults', { match: { path: '/v3/Manage/EditGeneralSetting' }, do: refusal });
  const slow = { kind: 'slow', ms: 1000 };
  await till.cloud.steer('POST', '/faults', { times: 0, match: { path: '/v1/Business/Setting' }, do: slow });
  await press('switch', 'Barcode required');
  await press('button', 'Billing layout');
  await Promise.all([sees('Sales layout'), sees('Ask your accountant first')]);
  await till.cloud.steer('DELETE', '/faults');

  // Back in the menu, the entry of the page that was left has the focus.
  await page.locator('.backto').press('Enter');
  await expect.poll(() => page.evaluate('document.activeElement.textContent'), PATIENCE).toBe('Billing layout');
  await page.keyboard.press('Enter');
  await sees('Sales layout');

  // A second try gets its own message, even while the first refusal still shows.
  const busy = { kind: 'refuse', message: 'Ask again in a moment' };
  await till.cloud.steer('POST', '/faults', { times: 1, match: { path: '/v3/Manage/EditBillingLayoutSetting' }, do: busy });
  for (const said of [busy.message, 'Saved']) {
    await press('combobox', 'Sales layout');
    await press('option', 'Tiles');
    await page.getByText(said, { exact: true }).waitFor(PATIENCE);
  }

  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await press('combobox', 'Sales layout');
  await press('option', 'Show as list');
  await sees('Changing items and setup needs the internet. You can keep selling.');
  await expect.poll(() => page.getByRole('combobox', { name: 'Sales layout' }).textContent(), PATIENCE).toContain('Tiles');

  await press('switch', 'Lock with PIN on this device');
  for (const _entry of ['first', 'again']) {
    await hearsKeys(page);
    await page.keyboard.type('2468');
    await page.keyboard.press('Enter');
  }
  await sees('PIN lock is on');
  await press('button', 'Lock now');
  await sees('Enter your PIN');
});
