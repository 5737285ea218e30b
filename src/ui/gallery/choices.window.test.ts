import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';
import { hearsKeys } from '../../../test/support/tillPage.ts';

let gallery: GalleryBrowser;
let page: Page;

beforeAll(async () => {
  gallery = await openGallery();
  ({ page } = await gallery.show({ section: 'choices' }));
});
afterAll(() => gallery?.close());

const example = (name: string, of = page) =>
  of
    .getByRole('figure')
    .filter({ has: of.locator('figcaption').getByText(name, { exact: true }) })
    .first();
const press = async (keys: string, of = page) => {
  for (const key of keys.split(' ')) await of.keyboard.press(key);
};
const rows = () => page.locator('[role=option]:visible').allInnerTexts();

test('a long list is opened, searched and chosen from by keyboard alone', async () => {
  const box = example('SearchableSelect').getByRole('button').first();
  await box.focus();
  await press('ArrowDown');
  await expect.poll(rows).toHaveLength(6); // five categories and the row "None"
  await hearsKeys(page);
  await page.keyboard.type('d');
  await press('ArrowUp ArrowUp'); // from the first match over the row "None" to the last match
  await press('Enter');
  await expect.poll(() => box.innerText()).toBe('Daily needs');
  await expect.poll(rows).toEqual([]);

  await page.waitForTimeout(400); // a click right away would count as the second half of a double click
  await press('Enter');
  await hearsKeys(page);
  await page.keyboard.type('bak');
  await press('Escape');
  await expect.poll(() => box.innerText()).toBe('Daily needs');
  await expect.poll(() => box.evaluate((own) => own.matches(':focus'))).toBe(true);

  await press('Tab Enter'); // focuses the × and presses it
  await expect.poll(() => box.innerText()).toBe('Select category');
  await press('ArrowDown'); // the focus is back on the box
  await hearsKeys(page);
  await page.keyboard.type('nothing like it');
  await expect.poll(() => page.getByRole('status').filter({ hasText: 'No results found' }).count()).toBe(1);
  await press('Escape');
});

test('one press of Tab closes a list that is longer than its box', async () => {
  const box = page.getByRole('figure').getByRole('button', { name: 'Customer', exact: false }).first();
  await box.focus();
  await press('ArrowDown');
  await expect.poll(async () => (await rows()).length).toBeGreaterThan(6);
  await press('Tab');
  await expect.poll(rows).toEqual([]);
});

test('the country code is chosen with a click, and the phone number keeps only its digits', async () => {
  const phone = example('PhoneInput');
  await phone.getByRole('button').click();
  await hearsKeys(page);
  await page.keyboard.type('xyz');
  await page.getByText('No results found').click(); // a click beside the rows must not focus the number field
  await expect.poll(() => phone.getByRole('textbox').evaluate((own) => own.matches(':focus'))).toBe(false);
  await page.getByRole('button', { name: '×' }).last().click();
  await page.getByRole('option', { name: 'UAE' }).click();
  await expect.poll(() => phone.getByRole('button').innerText()).toBe('+971');
  const number = phone.getByRole('textbox');
  await number.fill('+971 50-123 4567');
  await expect.poll(() => number.inputValue()).toBe('501234567');
  await press('Home ArrowRight ArrowRight');
  await page.keyboard.type('-9'); // a refused character doesn't move the caret to the end
  await expect.poll(() => number.inputValue()).toBe('5091234567');
});

test('the arrow keys choose a day, but none after the last allowed one', async () => {
  const box = example('DatePicker').getByRole('button').first();
  await box.focus();
  await press('Enter');
  await hearsKeys(page);
  await press('ArrowRight ArrowDown'); // today is the last
  await page.getByRole('button', { name: 'November 2026' }).click();
  await expect.poll(() => page.getByRole('grid').getAttribute('aria-label')).toBe('November 2026');
  await page.getByRole('button', { name: 'November 30, 2026' }).focus();
  await press('ArrowLeft Enter');
  await expect.poll(() => box.innerText()).toBe('29-Nov-2026');
  await expect.poll(() => box.evaluate((own) => own.matches(':focus'))).toBe(true);
});

test('on a page from right to left, the left arrow leads to the next day', async () => {
  const { page: arabic } = await gallery.show({ section: 'choices', lang: 'ar' });
  const box = example('DatePicker', arabic).getByRole('button').first();
  await box.focus();
  await press('Enter', arabic);
  await hearsKeys(arabic);
  await press('PageUp ArrowLeft ArrowLeft Enter', arabic);
  await expect.poll(() => box.innerText()).toBe('02-Dec-2026');
  await arabic.close();
});

test('a range of days can be picked from its later day, too', async () => {
  const box = example('DateRange').getByRole('button').first();
  await box.click();
  await page.getByRole('button', { name: 'December 9, 2026' }).click();
  await page.getByRole('button', { name: 'December 2, 2026' }).click();
  await expect.poll(() => box.innerText()).toBe('02-Dec-2026 – 09-Dec-2026');
});

test('a photo is shrunk to fit into a request, with white for transparent parts; other files are refused', async () => {
  const png = await page.evaluate<string>(`(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 1000 });
    const pen = canvas.getContext('2d');
    for (let x = 500; x < 3000; x += 4) for (let y = 0; y < 1000; y += 4) {
      pen.fillStyle = 'hsl(' + (x * y) % 360 + ' 80% 50%)'; // a restless picture, the hardest to shrink
      pen.fillRect(x, y, 4, 4);
    }
    return canvas.toDataURL().split(',')[1];
  })()`);
  const button = example('FileButton');
  const choose = (name: string, buffer: Buffer) => button.locator('input').setInputFiles({ name, mimeType: 'image/png', buffer });

  const whole = Buffer.from(png, 'base64');
  await choose('half.png', whole.subarray(0, whole.length / 2)); // a file that was cut off, as when a USB stick is pulled out while copying
  await button.getByText('This is no picture').waitFor();
  await choose('shelf.png', whole);
  await button.locator('img').waitFor();
  const shown = await page.evaluate<{ type: string; ratio: number; bytes: number; corner: number[] }>(`(async () => {
    const picture = document.querySelector('.file img');
    await picture.decode();
    const pen = new OffscreenCanvas(1, 1).getContext('2d');
    pen.drawImage(picture, 0, 0);
    const { naturalWidth: width, naturalHeight: height, src } = picture;
    return { type: src.slice(0, 15), ratio: width / height, bytes: atob(src.split(',')[1]).length, corner: [...pen.getImageData(0, 0, 1, 1).data] };
  })()`);
  expect(shown).toMatchObject({ type: 'data:image/jpeg', corner: [255, 255, 255, 255] });
  expect(shown.ratio).toBeCloseTo(3, 1);
  expect(shown.bytes).toBeLessThanOrEqual(200 * 1024);

  await choose('list.png', Buffer.from('name;price'));
  await button.getByText('This is no picture').waitFor();
});

test('in a dialog, Escape closes the list first, and the dialog only then', async () => {
  await example('In a dialog').getByRole('button').click();
  const dialog = page.getByRole('dialog', { name: 'Payment type' });
  for (const name of ['Payment type', 'Category', 'Payment Date']) {
    await dialog
      .getByLabel(name, { exact: name !== 'Category' })
      .first()
      .click();
    await page.locator('.drop:visible').waitFor();
    await press('Escape');
    await page.locator('.drop:visible').waitFor({ state: 'detached' });
    await expect.poll(() => dialog.isVisible()).toBe(true);
  }
  await press('Escape');
  await dialog.waitFor({ state: 'detached' });
});
