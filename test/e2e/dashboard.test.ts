import { expect, test } from 'vitest';
import { findingsOn } from '../support/openGallery.ts';
import { signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('the owner reads his day by keys alone, and without a network when it was', async () => {
  const till = await openTill();
  const page = till.page();
  await signInAt(page);
  const ink = page.getByRole('region', { name: 'Today', exact: true });
  await expect.poll(() => ink.innerText(), PATIENCE).toMatch(/₹\d+\.\d\d/);
  await page.getByText('Prakash Iyer').waitFor(PATIENCE); // customers come a little after the sign-in
  const read = await ink.innerText();
  expect(await findingsOn(page, '.dashboard')).toEqual([]);

  await tabTo(page, 'How is this calculated?');
  await page.keyboard.press('Enter');
  await page.getByText('Margin = Profit ÷').waitFor();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter'); // closes it
  expect(await page.evaluate('document.activeElement.textContent')).toBe('How is this calculated?');

  await page.locator('.heat .pick').focus();
  const before = await page.locator('.said').innerText();
  await page.keyboard.press('ArrowUp');
  await expect.poll(() => page.locator('.said').innerText()).not.toBe(before);
  expect(await page.evaluate('document.activeElement.className')).toContain('pick');

  await tabTo(page, 'Ask AI');
  await page.keyboard.press('Enter');
  const assistant = page.getByRole('dialog', { name: 'Ask AI' });
  await assistant.getByText('Total sales today').waitFor(PATIENCE);
  await page.keyboard.type('Who owes me money?');
  await page.keyboard.press('Enter');
  await assistant.getByText('Prakash Iyer').waitFor(PATIENCE);
  expect(await findingsOn(page, '.assistant')).toEqual([]);
  await page.keyboard.press('Escape');
  expect(await page.evaluate('document.activeElement.textContent')).toBe('Ask AI');

  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await page.evaluate(`location.hash = '#shift'`);
  await page.evaluate(`location.hash = '#dashboard'`);
  await page.getByText('No internet. Showing the last summary. Updated').waitFor(PATIENCE);
  expect(await ink.innerText()).toBe(read);
});
