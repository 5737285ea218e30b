import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';
import { scanAt } from '../../../test/support/tillPage.ts';

let gallery: GalleryBrowser;
let page: Page;

beforeAll(async () => {
  gallery = await openGallery();
  ({ page } = await gallery.show({ section: 'fields' }));
});
afterAll(() => gallery?.close());

const example = (name: string) =>
  page.getByRole('figure').filter({ has: page.locator('figcaption').getByText(name, { exact: true }) });
const focused = () => page.evaluate<string | null>('document.activeElement.getAttribute("aria-label")');

test('a one-time code goes from box to box, back over empty ones, and is checked once it is whole', async () => {
  const boxes = example('OtpInput').first().getByRole('textbox');
  const code = () => boxes.evaluateAll((all: { value: string }[]) => all.map(({ value }) => value || '_').join(''));

  await boxes.nth(2).focus();
  await page.keyboard.press('Backspace');
  await expect.poll(focused).toBe('Enter 4-digit OTP 2');
  await expect.poll(code).toBe('40__'); // going back deletes nothing yet
  await page.keyboard.type('5x7');
  await expect.poll(code).toBe('457_');
  await expect.poll(focused).toBe('Enter 4-digit OTP 4');

  await page.keyboard.type('8');
  await expect.poll(code).toBe('____'); // this example takes the code and asks for the next one
  await expect.poll(focused).toBe('Enter 4-digit OTP 1');

  await page.evaluate(`{
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', 'Your code: 12-34');
    document.activeElement.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }`);
  await expect.poll(code).toBe('1234');
  await page.waitForTimeout(300);
  await expect.poll(code).toBe('1234'); // a pasted code waits for the key
});

test('an amount reads in groups, and is typed anew from the first digit on', async () => {
  const price = example('MoneyInput').first().getByRole('textbox');
  await expect.poll(() => price.inputValue()).toBe('12,34,567.89');
  await example('MoneyInput').first().getByText('₹').click();
  await expect.poll(() => price.inputValue()).toBe('1234567.89');
  await page.keyboard.type('2,5e');
  await expect.poll(() => price.inputValue()).toBe('2.5');
  await page.keyboard.press('ArrowUp');
  await expect.poll(() => price.inputValue()).toBe('2.51');
  await page.keyboard.press('Tab');
  await expect.poll(() => price.inputValue()).toBe('2.51');

  await price.click(); // a finger in the middle of the number marks it as a whole, too
  await page.keyboard.type('p7'); // after a slip it still is
  await expect.poll(() => price.inputValue()).toBe('7');

  await page.waitForTimeout(100); // the finger leaves the key
  await scanAt(page, '8901234567890'); // the next thing, too early
  await expect.poll(() => price.inputValue()).toBe('7');
});

test('an amount that got the focus by itself is typed over after the first click, and the second one reaches a digit', async () => {
  const price = example('MoneyInput').first().getByRole('textbox');
  const focusItself = async () => {
    await price.blur();
    await price.focus();
  };
  const clickAtStart = () => price.click({ position: { x: 2, y: 10 } });
  await focusItself();
  await clickAtStart();
  await page.keyboard.type('1000', { delay: 60 });
  await expect.poll(() => price.inputValue()).toBe('1000');

  await focusItself();
  await clickAtStart();
  await clickAtStart();
  await page.keyboard.type('2');
  await expect.poll(() => price.inputValue()).toBe('21000');
});

test('an amount with a comma is the same, typed or pasted over another one', async () => {
  const price = example('MoneyInput').first().getByRole('textbox');
  for (const [text, number] of [
    ['2,000', '2000'],
    ['12,50', '12.50'],
    ['1,250,000.75', '1250000.75'],
  ] as const) {
    await price.selectText();
    await page.keyboard.type(text, { delay: 60 });
    await expect.poll(() => price.inputValue()).toBe(number);
    await price.fill('2.00');
    await price.selectText();
    await page.keyboard.insertText(text);
    await expect.poll(() => price.inputValue()).toBe(number);
  }
});

test('the × of a search empties it and leaves the focus where one types', async () => {
  const search = example('SearchInput').getByRole('textbox');
  await example('SearchInput').getByRole('button', { name: 'Clear' }).click();
  await expect.poll(() => search.inputValue()).toBe('');
  await page.keyboard.type('dal');
  await expect.poll(() => search.inputValue()).toBe('dal');
});

test('the browser keeps no text on the disk that is typed into a field', async () => {
  expect(await page.locator('input[type=text]:not([autocomplete]), textarea:not([autocomplete])').count()).toBe(0);
});
