// Products at one till, by keyboard and scanner: a delivery is booked, items are looked up, and a new product is created and sold.

import { beforeAll, expect, test } from 'vitest';
import { withCheckDigit } from '../../sandbox/demo/barcode.ts';
import { utcStamp } from '../../src/rules/values.ts';
import { askTill, hearsKeys, rest, scanAt, signInAt, tabTo } from '../support/tillPage.ts';
import { shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const [MILK, BUTTERMILK] = ['2000000000121', '2000000000183'];
const CODE = withCheckDigit('890600123456');
const UNDER_A_MINUTE_MS = 60_000;

/** Puts a picture into the focused field, as the system's file dialog does. */
const CHOOSE_PICTURE = `(async () => {
  const canvas = new OffscreenCanvas(1600, 1200);
  canvas.getContext('2d').fillRect(400, 300, 800, 600);
  const files = new DataTransfer();
  files.items.add(new File([await canvas.convertToBlob()], 'tea.png', { type: 'image/png' }));
  document.activeElement.files = files.files;
  document.activeElement.dispatchEvent(new Event('change', { bubbles: true }));
})()`;

const till = shareTill();
beforeAll(() => signInAt(till().page()));

test('a delivery is added to a product’s stock and history by keyboard alone', async () => {
  const page = till().page();
  const { keyboard } = page;
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor(PATIENCE);
  const open = async (name: string) => {
    await tabTo(page, name);
    await keyboard.press('Enter');
  };
  await page.getByRole('button', { name: 'Products' }).first().press('Enter');
  await sees('60 products');
  await tabTo(page, 'Search products');
  await keyboard.type('toned');
  await sees('All 1 products loaded');
  await open('View');

  await sees('Sales & stock');
  const stock = page.getByRole('region', { name: 'Stock' });
  const before = Number.parseFloat((await stock.locator('.fig').textContent()) ?? '');
  await open('Add stock');
  await hearsKeys(page);
  await keyboard.type('24');
  await open('Purchase');
  await tabTo(page, 'Save');
  await keyboard.press('Enter');
  await sees('Stock added successfully');
  await sees('Stock added · Purchase');
  await expect.poll(() => stock.locator('.fig').textContent()).toBe(`${before + 24} pcs`);

  await open('Edit');
  await page.getByRole('textbox', { name: 'Product Name' }).waitFor(PATIENCE);
  await page.evaluate('history.back()'); // as the back button of a mouse does
  await expect.poll(() => stock.locator('.fig').textContent()).toBe(`${before + 24} pcs`);
});

// A scanner types wherever the focus is, and faster than an item is looked up.
test('the item lookup shows each scanned item, also one that is scanned while the last is looked up', async () => {
  const page = till().page();
  const scan = (code: string) => scanAt(page, code);
  const shows = (name: string) => page.getByRole('heading', { name }).waitFor(PATIENCE);
  await page.keyboard.press('Control'); // without another key in between, a quick second Enter would be ignored
  await page.getByRole('button', { name: 'Item lookup' }).press('Enter');
  await page.getByRole('heading', { name: 'Item lookup' }).waitFor(PATIENCE);

  await page.getByRole('button', { name: 'Look up' }).waitFor(PATIENCE);
  await page.getByRole('button', { name: /Switch business/ }).focus();
  await scan(MILK);
  await shows('Toned milk 500 ml');
  await scan(BUTTERMILK);
  await scan(MILK);
  await scan(BUTTERMILK);
  await shows('Spiced buttermilk 200 ml');
  await expect.poll(() => page.getByRole('textbox', { name: 'Scan or type barcode' }).inputValue()).toBe(BUTTERMILK);
});

test('a product is created by keyboard alone and sold with the next scan', async () => {
  const page = till().page();
  const type = async (text: string) => {
    await page.keyboard.type(text);
    await rest(page);
  };
  const press = (key: string) => page.keyboard.press(key);
  const fill = async (field: string, text: string) => {
    await tabTo(page, field);
    await type(text);
  };
  const choose = async (field: string, text: string) => {
    await tabTo(page, field);
    await press('Enter');
    await hearsKeys(page);
    await type(text);
    await press('Enter');
  };
  const switchOn = async (...names: string[]) => {
    for (const name of names) {
      await tabTo(page, name);
      await press('Space');
    }
  };

  const now = utcStamp(Date.now());
  const shift = { uuid: crypto.randomUUID(), cashOnStart: 500, openedDate: now, updatedDate: now };
  expect(await askTill(page, 'POST', '/v3/Shift/Create', shift)).toMatchObject({ ok: true });
  await press('Control');
  await page.getByRole('button', { name: 'Item lookup' }).press('Enter');
  await page.getByRole('button', { name: 'Look up' }).waitFor(PATIENCE);
  await scanAt(page, CODE);
  await page.getByRole('button', { name: 'Add new item' }).press('Enter', PATIENCE);

  const name = page.getByRole('textbox', { name: 'Product Name' });
  await name.and(page.locator(':focus')).waitFor(PATIENCE);
  const startedAt = Date.now();
  await type('Nilgiri tea 250 g');
  await tabTo(page, 'Barcode');
  for (const code of [MILK, CODE]) await scanAt(page, code); // the wrong packet first
  await expect.poll(() => page.getByRole('textbox', { name: 'Barcode' }).inputValue()).toBe(CODE);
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
  await page.getByRole('dialog').getByText('Extra shot').waitFor(PATIENCE); // asks for the product's options
  await hearsKeys(page);
  await press('Enter');
  await page.locator('.cart-item', { hasText: 'Nilgiri tea 250 g' }).waitFor(PATIENCE);
  const [product] = await page.evaluate<object[]>(
    `zelmarDesktop.request({ method: 'GET', url: '/v3/Product/list' }).then(({ data }) => data.data.filter(({ barCode }) => barCode === '${CODE}'))`,
  );
  expect(product).toMatchObject({ stockInHand: 24, photoDisplayType: 1, taxes: [{}, {}], modifiers: [{}] });
});
