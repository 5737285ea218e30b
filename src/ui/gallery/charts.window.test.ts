import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery.close());

const chart = (page: Page, name: string, at = 0) => page.getByRole('application', { name }).nth(at);

test.each(['en', 'ar'] as const)('the arrow keys move through a chart from left to right in every language: %s', async (lang) => {
  const { page } = await gallery.show({ section: 'charts', lang });
  const trend = chart(page, lang === 'en' ? 'Sales Trend' : 'اتجاه المبيعات');
  const says = async () => (await trend.getByRole('status').innerText()).replace(/\s+/g, ' ');
  await trend.focus();
  await page.keyboard.press('ArrowRight');
  await expect.poll(says).toMatch(/30-Nov-2026.*₹29,328\.00/);
  await page.keyboard.press('ArrowRight');
  await expect.poll(says).toContain('01-Dec-2026');
  await page.keyboard.press('End');
  await expect.poll(says).toContain('30-Dec-2026');
  await page.keyboard.press('Escape');
  await expect.poll(() => trend.locator('.chart-tip').isVisible()).toBe(false);
  await page.close();
});

test('the figures under the pointer are shown, and disappear when it leaves the chart', async () => {
  const { page } = await gallery.show({ section: 'charts' });
  const tip = page.locator('.chart-tip:not([hidden])');
  const says = async () => (await tip.allInnerTexts()).join().replace(/\s+/g, ' ');
  const point = async (name: string, across: number, down: number) => {
    const frame = chart(page, name);
    await frame.scrollIntoViewIfNeeded();
    const { width = 0, height = 0 } = (await frame.boundingBox()) ?? {};
    await frame.hover({ position: { x: width * across, y: height * down } });
  };
  await point('Tax Summary', 0.2, 0.5);
  await expect.poll(says).toMatch(/^GST 5%.*Taxable Amount: ₹5,41,200\.00.*Net Tax: ₹27,060\.00/);
  await point('Sales by Item', 0.9, 0.1);
  await expect.poll(says).toMatch(/^Basmati rice 5 kg.*₹1,34,400\.00/); // the whole name, which the axis cuts
  await point('Category Breakdown', 0.68, 0.35);
  await expect.poll(says).toMatch(/^Staples.*Value: ₹4,35,959\.00.*25\.0%/);
  const hole = chart(page, 'Category Breakdown');
  const { width = 0, height = 0 } = (await hole.boundingBox()) ?? {};
  await hole.hover({ position: { x: width / 2, y: height * 0.45 } });
  await expect.poll(() => tip.count()).toBe(0);
  await point('Tax Summary', 0.2, 0.5);
  await tip.waitFor();
  await page.mouse.move(2, 200);
  await expect.poll(() => tip.count()).toBe(0);
  await page.close();
});
