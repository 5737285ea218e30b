// Something new on the shelf: its code belongs to nothing, so it is written down without a mouse, and the next scan puts it on a bill.

import { expect, test } from 'vitest';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { utcText } from '../../src/rules/values.ts';
import { askTill, scanAt, signInAt, tabTo } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const CODE = withCheckDigit('890600123456');
const UNDER_A_MINUTE_MS = 60_000;

/** As the file window hands it over. */
const CHOOSE_PICTURE = `(async () => {
  const canvas = new OffscreenCanvas(1600, 1200);
  canvas.getContext('2d').fillRect(400, 300, 800, 600);
  const files = new DataTransfer();
  files.items.add(new File([await canvas.convertToBlob()], 'tea.png', { type: 'image/png' }));
  document.activeElement.files = files.files;
  document.activeElement.dispatchEvent(new Event('change', { bubbles: true }));
})()`;

test('a product is made by keyboard alone and sold with the next scan', async () => {
  const till = await openTill();
  const page = till.page();
  const type = (text: string) => page.keyboard.type(text);
  const press = (key: string) => page.keyboard.press(key);
  const fill = async (field: string, text: string) => {
    await tabTo(page, field);
    await type(text);
  };
  const choose = async (field: string, text: string) => {
    await tabTo(page, field);
    await press('Enter');
    await type(text);
    await press('Enter');
  };
  const switchOn = async (...names: string[]) => {
    for (const name of names) {
      await tabTo(page, name);
      await press('Space');
    }
  };

  await signInAt(page);
  const now = utcText(Date.now());
  const shift = { uuid: crypto.randomUUID(), cashOnStart: 500, openedDate: now, updatedDate: now };
  expect(await askTill(page, 'POST', '/v3/Shift/Create', shift)).toMatchObject({ ok: true });
  await page.getByRole('button', { name: 'Item lookup' }).press('Enter');
  await page.getByRole('button', { name: 'Look up' }).waitFor(PATIENCE);
  await scanAt(page, CODE);
  await page.getByRole('button', { name: 'Add new item' }).press('Enter', PATIENCE);

  const name = page.getByRole('textbox', { name: 'Product Name' });
  await name.waitFor(PATIENCE);
  const startedAt = Date.now();
  await type('Nilgiri tea 250 g');
  await choose('Category', 'staples');
  await fill('Selling Price', '185.5');
  await choose('Unit', 'packet');
  await switchOn('Track Stock');
  await fill('Opening Stock', '24');
  await switchOn('Tax', 'CGST 2.5%', 'SGST 2.5%', 'Extras');
  await tabTo(page, 'Color + Shape');
  await press('ArrowRight');
  await tabTo(page, 'Product Image');
  await page.evaluate(CHOOSE_PICTURE);
  await press('Control+s');
  await page.waitForURL(/#products$/, PATIENCE);
  expect(Date.now() - startedAt).toBeLessThan(UNDER_A_MINUTE_MS);

  await page.evaluate(`location.hash = '#billing'`);
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  await scanAt(page, CODE);
  await page.getByRole('dialog').getByText('Extra shot').waitFor(PATIENCE); // its options are asked for
  await press('Enter');
  await page.locator('.cart-item', { hasText: 'Nilgiri tea 250 g' }).waitFor(PATIENCE);
  const [product] = await page.evaluate<object[]>(
    `zelmarDesktop.request({ method: 'GET', url: '/v3/Product/list' }).then(({ data }) => data.data.filter(({ barCode }) => barCode === '${CODE}'))`,
  );
  expect(product).toMatchObject({ stockInHand: 24, photoDisplayType: 1, taxes: [{}, {}], modifiers: [{}] });
});
