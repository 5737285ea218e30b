// Every report, opened from the reports' home by keys alone.

import { expect, test } from 'vitest';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('each entry of the home opens a report that shows its rows or says why there are none', { timeout: 120_000 }, async () => {
  const till = await openTill();
  const page = till.page();
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
  await signInAt(page);
  await tabTo(page, 'Reports');
  await page.keyboard.press('Enter');
  await page.waitForURL(/#reports$/, PATIENCE);
  const entries = page.locator('.groups button');
  await entries.first().waitFor(PATIENCE);
  const count = await entries.count();
  expect(count).toBe(24);

  for (let at = 0; at < count; at += 1) {
    const entry = entries.nth(at);
    const name = await entry.innerText(PATIENCE);
    await entry.press('Enter');
    await page.locator('.groups').waitFor({ state: 'detached' });
    await page.locator('main :is(td, .tape, .empty, .kpis .fig)').first().waitFor(PATIENCE);
    expect(await page.locator('main [role=alert]').allInnerTexts(), name).toEqual([]);
    await page.evaluate(`location.hash = '#reports'`);
    await entries.first().waitFor(PATIENCE);
  }
  expect(faults).toEqual([]);
});
