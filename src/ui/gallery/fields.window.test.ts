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

test('a one-time code moves from box to box as it is typed, and is checked once it is complete', async () => {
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
  await expect.poll(code).toBe('____'); // this example accepts the code and empties the boxes
  await expect.poll(focused).toBe('Enter 4-digit OTP 1');

  await page.evaluate(`{
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', 'Your code: 12-34');
    document.activeElement.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }`);
  await expect.poll(code).toBe('1234');
  await page.waitForTimeout(300);
  await expect.poll(code).toBe('1234'); // a pasted code isn't sent until the button is pressed
});

test('an amount is shown in groups of digits, and the first typed digit replaces it', async () => {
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

  await price.click(); // a click in the middle of the number selects all of it
  await page.keyboard.type('p7'); // a refused letter keeps the selection
  await expect.poll(() => price.inputValue()).toBe('7');

  await page.waitForTimeout(100); // longer than the pauses within a scan
  await scanAt(page, '8901234567890'); // the next product is scanned too early
  await expect.poll(() => price.inputValue()).toBe('7');
});

test('in an amount that already has the focus, the first click selects all, and the second places the cursor', async () => {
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

test('an amount with commas is read alike when it is typed and when it is pasted', async () => {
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

test('the × of a search field empties it and keeps the focus there', async () => {
  const search = example('SearchInput').getByRole('textbox');
  await example('SearchInput').getByRole('button', { name: 'Clear' }).click();
  await expect.poll(() => search.inputValue()).toBe('');
  await page.keyboard.type('dal');
  await expect.poll(() => search.inputValue()).toBe('dal');
});

test('every text field tells the browser whether it may remember what is typed', async () => {
  expect(await page.locator('input[type=text]:not([autocomplete]), textarea:not([autocomplete])').count()).toBe(0);
});
