// The bill and its dialogs by keyboard alone, and under the lock.

import type { Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { findingsOn, type GalleryBrowser, openGallery, type View } from '../../../test/support/openGallery.ts';
import { hearsKeys, rest, scanAt } from '../../../test/support/tillPage.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery?.close());

async function openBill(view: View = {}): Promise<Page> {
  const { page } = await gallery.show({ section: 'bill', ...view });
  await page.locator('.cart-item').first().waitFor();
  return page;
}

const press = async (page: Page, ...keys: readonly string[]) => {
  for (const key of keys) await page.keyboard.press(key);
};
/** Puts the focus there without a click, and presses Enter. */
async function enter(page: Page, name: string): Promise<void> {
  await press(page, 'Shift'); // on his way there a person presses other keys than Enter
  await page.getByRole('button', { name }).first().focus();
  await press(page, 'Enter');
  await hearsKeys(page);
}
const focused = (page: Page) => page.evaluate<string>('document.activeElement.innerText');
const lineOf = (page: Page, name: string) => page.locator('.cart-item', { hasText: name }).innerText();

describe('by keyboard alone', () => {
  test('a weight is typed, and Escape closes the dialog without one', async () => {
    const page = await openBill();
    await enter(page, 'Weigh bananas');
    await press(page, ...'0.75', 'Backspace', '6', 'Enter');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await expect.poll(() => page.locator('.cart-item').last().innerText()).toContain('0.760 kg × ₹48.00/kg');
    await expect.poll(() => focused(page)).toBe('Weigh bananas');

    await enter(page, 'Weigh bananas');
    await press(page, '5', 'Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await expect.poll(() => page.locator('.cart-item').count()).toBe(7);
    await page.close();
  });

  test('a line gets another quantity, discount and note', async () => {
    const page = await openBill();
    await enter(page, '#4 Brown bread');
    await press(page, 'Enter'); // the quantity has the focus
    await page.getByRole('dialog', { name: 'Change Quantity' }).waitFor();
    await press(page, '1', '2', 'Enter');
    await page.getByRole('dialog', { name: 'Change Quantity' }).waitFor({ state: 'detached' });
    await expect.poll(() => focused(page)).toBe('12');
    await press(page, 'Tab', 'Tab', 'Enter'); // past "+" to the discounts
    await page.locator('[role=option][data-highlighted]').waitFor();
    await press(page, 'ArrowDown', 'Enter');
    await page.getByRole('textbox').focus();
    await page.keyboard.type('sliced');
    await rest(page);
    await press(page, 'Tab', 'Tab', 'Enter'); // past "Cancel"
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    const line = await lineOf(page, 'Brown bread');
    expect(line).toMatch(/540\.00\s+12 PCS x 50\.00\s+◇ Discount: 10%\s+-60\.00\s+sliced/);
    await expect.poll(() => focused(page)).toContain('Brown bread');
    await page.close();
  });

  test('the bill gets extras, a discount and charges', async () => {
    const page = await openBill();
    await enter(page, 'Coffee with extras');
    await press(page, 'Space', 'Enter');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await expect.poll(() => page.locator('.cart-item').last().innerText()).toContain('+ Oat milk');

    await enter(page, '+ Discount');
    await press(page, '1', '0', 'Enter');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await enter(page, '+ Charges');
    await press(page, 'Space', 'Enter');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    const sums = await page.locator('.sums').innerText();
    expect(sums).toContain('Discount (10%)');
    expect(sums).toMatch(/Extra Charges\s+\+₹30\.00/);
    await expect.poll(() => focused(page)).toBe('+ Charges');
    await page.close();
  });
});

test('an item that is scanned while a dialog is open neither answers it nor becomes a quantity', async () => {
  const page = await openBill();
  const scan = () => scanAt(page, '8901234567893');
  await enter(page, 'Coffee with extras');
  await scan();
  await press(page, 'Space', 'Enter');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => page.locator('.cart-item').last().innerText()).toContain('+ Oat milk');

  await enter(page, '#4 Brown bread');
  await scan();
  await expect.poll(() => page.getByRole('dialog').count()).toBe(1);
  await press(page, 'Enter');
  await page.getByRole('dialog', { name: 'Change Quantity' }).waitFor();
  await scan();
  await press(page, '3', 'Enter');
  await page.getByRole('dialog', { name: 'Change Quantity' }).waitFor({ state: 'detached' });
  await expect.poll(() => focused(page)).toBe('3');
  await press(page, 'Escape');

  await enter(page, 'Weigh bananas');
  await scanAt(page, 'FV-04');
  await scanAt(page, '4711');
  await scanAt(page, '12.345'); // a scale types as fast as a scanner
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => page.locator('.cart-item').last().innerText()).toContain('12.345 kg');
  await page.close();
});

test('a PIN that is typed at the lock does not reach the weight dialog below it', async () => {
  const page = await openBill();
  await enter(page, 'Weigh bananas');
  await press(page, '1');
  await page.evaluate("dispatchEvent(new Event('lock'))");
  await page.locator('.stand-in-lock input').waitFor();
  await press(page, '2', '4', 'Enter', 'Escape');
  await expect.poll(() => page.locator('.shown').innerText()).toMatch(/^1\s+kg$/);
  await expect.poll(() => page.locator('.stand-in-lock input').inputValue()).toBe('24');
  await press(page, '6', '8');
  await page.locator('.stand-in-lock').waitFor({ state: 'detached' });
  await press(page, '5', 'Control+7', 'Enter');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => page.locator('.cart-item').last().innerText()).toContain('15.000 kg');
  await page.close();
});

test('a cashier without the right can’t reduce a quantity or give a discount, and is told so', async () => {
  const page = await openBill({ more: { rights: 'none' } });
  await expect.poll(() => page.getByRole('button', { name: /Clear|Remove/ }).count()).toBe(0);
  await enter(page, '#2 Toned milk');
  await page.getByRole('button', { name: '−' }).click();
  await expect.poll(() => page.getByRole('alert').innerText()).toContain('do not have permission');
  await expect.poll(() => page.getByRole('combobox').isDisabled()).toBe(true);
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(() => lineOf(page, 'Toned milk')).toContain('2 PCS');
  await page.close();
});

test('in a bill of 300 lines, only the changed line is drawn again', async () => {
  const page = await openBill({ more: { lines: '300' } });
  await page.getByRole('button', { name: 'Add coffee' }).click();
  await page.locator('.cart-item').nth(300).waitFor();
  const amountsAfterPress = (key: string) =>
    page.evaluate<number>(`new Promise((done) => {
    const { toFixed } = Number.prototype;
    let amounts = 0; // each line writes four
    Number.prototype.toFixed = function (digits) {
      amounts += 1;
      return toFixed.call(this, digits);
    };
    document.querySelector('${key}').click();
    requestAnimationFrame(() => setTimeout(() => done(amounts)));
  })`);
  expect(await amountsAfterPress('nav .raised')).toBeLessThan(50);
  await expect.poll(() => page.locator('.cart-item').last().innerText()).toContain('2 PCS');
  expect(await amountsAfterPress('.cart-item .x')).toBeLessThan(50);
  await expect.poll(() => page.locator('.cart-item .no').last().innerText()).toBe('#300');
  await page.close();
});

const OPENERS = [
  '.cart-item .line',
  'nav .raised:nth-of-type(2)',
  'nav .raised:nth-of-type(3)',
  '.marks .flat',
  '.marks .flat:last-child',
];

test.each<View>([{ lang: 'en' }, { lang: 'ar', more: { currency: 'KWD' } }, { lang: 'ta', width: 1024, height: 700 }])(
  'every dialog of the bill is accessible and fits its contents: $lang',
  async (view) => {
    const page = await openBill(view);
    const found: string[] = [];
    for (const opener of OPENERS) {
      await page.locator(opener).first().click();
      await page.getByRole('dialog').waitFor();
      found.push(...(await findingsOn(page, '.dialog')));
      const squeezed = await page.evaluate<string[]>(
        `[...document.querySelectorAll('.dialog :is(.money, button, .shown > span)')].filter((part) => {
          const [box, room] = [part.getBoundingClientRect(), part.closest('.dialog').getBoundingClientRect()];
          return box.left < room.left || box.right > room.right || (part.matches('button') && part.scrollWidth > part.clientWidth + 1);
        }).map((part) => part.outerHTML)`,
      );
      found.push(...squeezed);
      await press(page, 'Escape');
      await page.getByRole('dialog').waitFor({ state: 'detached' });
    }
    expect(found).toEqual([]);
    await page.close();
  },
);
