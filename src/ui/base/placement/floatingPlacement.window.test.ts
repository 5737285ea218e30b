import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../../test/support/openGallery.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery?.close());

const PATIENCE = { timeout: 20_000 }; // long enough for a busy computer; the page measures again after 1.5 s
const KEYS = 'button, input, textarea, a, label, h1, tr, [tabindex], .strips';

/** Puts a button in the way, at the given place of the page. */
const putKey = (page: Page, id: string, inset: string) =>
  page.evaluate(`{
    const key = Object.assign(document.createElement('button'), { id: '${id}' });
    Object.assign(key.style, { position: 'fixed', inset: '${inset}' });
    document.body.append(key);
  }`);

test('the strip moves away from new buttons, and shrinks to an icon while there is no room for its text', async () => {
  const { page } = await gallery.show({ section: 'says' });
  await page.getByRole('button', { name: 'Let it float' }).click();
  const strip = page.locator('.offline-banner[style*="fixed"]');
  await strip.waitFor();
  await page.evaluate(`for (const key of document.querySelectorAll('${KEYS}')) {
    if (!key.closest('.offline-banner[style*="fixed"]')) key.style.display = 'none'; // the gallery is full of them
  }`);
  const box = async () => (await strip.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  await expect.poll(async () => (await box()).y, PATIENCE).toBe(8);
  await putKey(page, 'bar', '0 0 calc(100% - 60px)');
  await expect.poll(async () => (await box()).y, PATIENCE).toBeGreaterThan(60);
  await putKey(page, 'most', '0 60px 0 0');
  await expect.poll(async () => (await box()).width, PATIENCE).toBe(40);
  await page.mouse.move((await box()).x + 20, (await box()).y + 20);
  await page.locator('.tip', { hasText: 'waiting to upload' }).waitFor(PATIENCE); // shown although a click on it does nothing
  await page.evaluate(`document.getElementById('most').remove()`);
  await expect.poll(async () => (await box()).width, PATIENCE).toBeGreaterThan(200);
  await page.close();
});
