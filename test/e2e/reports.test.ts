// Every report, opened from the reports' home by keyboard alone, and the dashboard.

import { beforeAll, expect, test } from 'vitest';
import { findingsOn } from '../support/openGallery.ts';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { shareTill } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer

const till = shareTill();
beforeAll(() => signInAt(till().page()));

test('each report opens and shows its rows or says why there are none', async () => {
  const page = till().page();
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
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

test('below a long chart, the export buttons stay visible, and the End key reaches the chart’s last row', async () => {
  const page = till().page();
  await page.setViewportSize({ width: 1366, height: 768 });
  await page.evaluate(`location.hash = '#reportSalesByItem'`);
  const chart = page.locator('.row-chart [role=application]');
  await chart.waitFor(PATIENCE);
  expect((await chart.boundingBox())?.height).toBeGreaterThan(1_000);
  const { y = 0, height = 0 } = (await page.getByRole('button', { name: /Excel/ }).boundingBox(PATIENCE)) ?? {};
  expect(y + height).toBeLessThan(768);
  await chart.focus();
  await page.keyboard.press('End');
  await expect
    .poll(() =>
      page.evaluate(`{
    const [frame, tip] = ['.row-chart', '.chart-tip:not([hidden])'].map((one) => document.querySelector(one).getBoundingClientRect());
    tip.top >= frame.top && tip.bottom <= frame.bottom;
  }`),
    )
    .toBe(true);
});

test('the payments of each day stay after "Reset", but never show under the name of another business', async () => {
  const page = till().page();
  await page.evaluate(`location.hash = '#reportDayWiseSales'`);
  const payments = page.getByRole('region', { name: 'Cash · QR · Total' });
  await payments.waitFor(PATIENCE);
  await till().cloud.steer('POST', '/faults', { match: { path: '/v1/Report/DayWiseSales' }, do: { kind: 'slow', ms: 5000 } });
  await page.getByRole('combobox', { name: 'Business' }).click();
  await page.getByRole('option', { name: 'Banyan Kiosk Manama' }).click();
  expect(await payments.count()).toBe(0);
  await payments.waitFor(PATIENCE);
  const told = await payments.innerText();
  expect(told).toContain('BHD');
  await page.getByRole('button', { name: 'Reset' }).click();
  await page.getByText('Select date range').waitFor(PATIENCE);
  expect(await payments.innerText()).toBe(told);
});

test('the dashboard works by keyboard alone, and says offline when its figures were read', async () => {
  const page = till().page();
  await page.evaluate(`location.hash = '#dashboard'`);
  const ink = page.getByRole('region', { name: 'Today', exact: true });
  await expect.poll(() => ink.innerText(), PATIENCE).toMatch(/₹\d+\.\d\d/);
  await page.getByText('Prakash Iyer').first().waitFor(PATIENCE); // customers are loaded a little after the sign-in
  const read = await ink.innerText();
  expect(await findingsOn(page, '.dashboard')).toEqual([]);

  await tabTo(page, 'How is this calculated?');
  await page.keyboard.press('Enter');
  await page.getByText('Margin = Profit ÷').waitFor();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter'); // closes it
  await expect.poll(() => page.evaluate('document.activeElement.textContent')).toBe('How is this calculated?');

  await page.locator('.heat .pick').focus();
  const before = await page.locator('.said').innerText();
  await page.keyboard.press('ArrowUp');
  await expect.poll(() => page.locator('.said').innerText()).not.toBe(before);
  await expect.poll(() => page.evaluate('document.activeElement.className')).toContain('pick');

  await tabTo(page, 'Ask AI');
  await page.keyboard.press('Enter');
  const assistant = page.getByRole('dialog', { name: 'Ask AI' });
  await assistant.getByText('Total sales today').waitFor(PATIENCE);
  await assistant.locator(':focus').waitFor(PATIENCE);
  await page.keyboard.type('Who owes me money?');
  await page.keyboard.press('Enter');
  await assistant.getByText('Prakash Iyer').waitFor(PATIENCE);
  expect(await findingsOn(page, '.assistant')).toEqual([]);
  await page.keyboard.press('Escape');
  await expect.poll(() => page.evaluate('document.activeElement.textContent')).toBe('Ask AI');

  await till().cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await page.evaluate(`location.hash = '#shift'`);
  await page.evaluate(`location.hash = '#dashboard'`);
  await page.getByRole('status').getByText('No internet. Showing the last summary. Updated').waitFor(PATIENCE);
  await expect.poll(() => ink.innerText()).toBe(read);
});

test('old figures are not labelled as today’s or this month’s, and "No internet" shows only when it is true', async () => {
  const page = till().page();
  await till().cloud.steer('DELETE', '/faults');
  await till().cloud.steer('POST', '/clock', { offsetMs: -31 * 86_400_000 });
  await page.evaluate(`location.hash = '#dashboard'; location.reload()`);
  await page.locator('.kpis').getByText('Item Sales', { exact: true }).waitFor(PATIENCE);
  await page.locator('.two').getByText('Cash', { exact: true }).waitFor(PATIENCE);
  const dashboard = await page.locator('.dashboard :is(.kpis, .sheet:has(.quad), .facts, .two)').allInnerTexts();
  expect(dashboard.join()).not.toMatch(/today's|yesterday|current|this month/i);
  const note = await page.getByText(/Updated/).allInnerTexts();
  expect(note).toEqual([expect.not.stringContaining('No internet')]);
});
