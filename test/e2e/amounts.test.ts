// Every amount field of the real program reads "2,000" as two thousand, typed or pasted. In "12,5" and in a percentage the comma is a
// decimal point.

import { beforeAll, expect, test } from 'vitest';
import { signInAt } from '../support/tillPage.ts';
import { openTill, shareTill } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const THOUSANDS = ['2,000', '2000'] as const;

const till = shareTill();
beforeAll(() => signInAt(till().page()));

const field = (name: string) => till().page().getByRole('textbox', { name }).last();

async function expectReads(name: string, [text, number]: readonly [string, string]): Promise<void> {
  const { keyboard } = till().page();
  await field(name).click(PATIENCE);
  await keyboard.type(text);
  await expect.poll(() => field(name).inputValue(), { message: `${name}: ${text} typed` }).toBe(number);
  await field(name).fill('7');
  await field(name).selectText();
  await keyboard.insertText(text);
  await expect.poll(() => field(name).inputValue(), { message: `${name}: ${text} pasted` }).toBe(number);
}

test('an amount is read alike, typed or pasted, in the register, the catalog, the settings and a customer’s account', async () => {
  const page = till().page();
  const open = async (screen: string, ...names: readonly string[]) => {
    await page.evaluate(`location.hash = '#${screen}'`);
    for (const name of names) await page.getByRole('button', { name, exact: true }).first().click(PATIENCE);
  };
  await open('billing');
  await expectReads('Opening Cash Balance', THOUSANDS);
  await page.keyboard.press('Enter');
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);

  await open('shift', 'Cash In');
  await expectReads('Amount', THOUSANDS);
  await page.keyboard.press('Escape');
  await open('productForm');
  await expectReads('Selling Price', THOUSANDS);
  await expectReads('Purchase Price', ['12,5', '12.5']);
  await page.getByRole('switch', { name: 'Track Stock' }).click();
  await expectReads('Opening Stock Qty', THOUSANDS);
  await open('taxList', 'Add Tax');
  await expectReads('Percentage', ['8,875', '8.875']);
  await page.keyboard.press('Escape');
  await open('customerList', 'Add Customer');
  await expectReads('Opening balance', THOUSANDS);
});

test('in a language with decimal commas, a point before three digits separates thousands', async () => {
  const spanish = await openTill();
  const page = spanish.page();
  await page.getByRole('textbox', { name: 'Email Address' }).fill('asha@banyan.example');
  await page.getByRole('textbox', { name: 'Password' }).fill('Asha-2468');
  await page.getByRole('combobox').click();
  await page.getByRole('option', { name: 'Spanish' }).click();
  await page.locator('html[lang=es]').waitFor(PATIENCE);
  await page.locator('button[type=submit]').click();
  await page.waitForURL(/#dashboard$/, PATIENCE);
  await page.evaluate(`location.hash = '#productForm'`);
  const price = page.locator('input[inputmode=decimal]').first();
  for (const [text, number] of [
    ['2.000', '2000'],
    ['1.250,50', '1250.50'],
    ['٢٬٠٠٠', '2000'],
  ] as const) {
    await price.selectText(PATIENCE);
    await page.keyboard.type(text);
    await expect.poll(() => price.inputValue()).toBe(number);
  }
});
