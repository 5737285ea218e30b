// Labels on the printed page: where they lie, how many pages they take, and what a scanner reads at the resolution of a label printer.

import { BarcodeFormat } from '@zxing/library';
import type { Browser, CDPSession, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { launchBrowser } from '../../../../../test/support/launchBrowser.ts';
import { labelWindowHtml } from '../../../../../test/support/papers/papers.ts';
import { type PrintedBars, printedBars } from '../../../../../test/support/papers/printedBars.ts';
import { readCode } from '../../../../../test/support/readCode.ts';
import type { BarFormat } from '../../../printing/codes.ts';
import { LABEL_PRESETS, type LabelPreset, labelPresetOf } from './labelPresets.ts';

const [A4_WIDTH, A4_HEIGHT] = [210, 297];
const DOTS_PER_MM = 203 / 25.4;
const LABEL = { price: '₹12,34,567.89', name: 'Cold-pressed groundnut oil, unrefined, 1 l glass bottle' };
const SHEETS = LABEL_PRESETS.filter(({ isSheet }) => isSheet);
const ROLLS = LABEL_PRESETS.filter(({ isSheet }) => !isSheet);

let browser: Browser;
let page: Page;
let session: CDPSession;
beforeAll(async () => {
  browser = await launchBrowser();
  page = await browser.newPage();
  session = await page.context().newCDPSession(page);
});
afterAll(() => browser?.close());

interface Printed {
  readonly pages: number;
  /** In millimetres. */
  readonly size: readonly number[];
  readonly codes: readonly PrintedBars[];
}

/** The labels as the printer driver gets them. */
async function print(preset: LabelPreset, count: number, code = 'OL-114', format: BarFormat = 'CODE128'): Promise<Printed> {
  const labels = Array.from({ length: count }, () => ({ ...LABEL, code }));
  await page.setContent(labelWindowHtml({ preset, labels, format, noBarcode: 'No barcode' }));
  const { data } = await session.send('Page.printToPDF', { preferCSSPageSize: true });
  const pdf = Buffer.from(data, 'base64');
  const text = pdf.toString('latin1');
  const [, ...points] = /\/MediaBox \[0 0 ([\d.]+) ([\d.]+)\]/.exec(text) ?? [];
  const size = points.map((side) => Math.round((Number(side) / 72) * 25.4));
  return { pages: text.match(/\/Type \/Page\b/g)?.length ?? 0, size, codes: printedBars(pdf) };
}

test.each(SHEETS)('$label prints a whole sheet, with each label on its sticker', async (preset) => {
  const { width, height, columns } = preset;
  const whole = columns * Math.floor(A4_HEIGHT / height);
  const { codes, ...paper } = await print(preset, whole);
  expect(paper).toEqual({ pages: 1, size: [A4_WIDTH, A4_HEIGHT] });
  expect(codes).toHaveLength(whole);
  const [, firstY = 0] = codes[0]?.middle ?? [];
  const off = codes.flatMap(({ middle: [x, y] }, at) => [
    x - ((at % columns) + 0.5) * width,
    y - firstY - Math.floor(at / columns) * height,
  ]);
  expect(Math.max(...off.map(Math.abs))).toBeLessThan(0.3);
  expect(await print(preset, whole + 1)).toMatchObject({ pages: 2 });
});

test.each(ROLLS)('$label prints three labels as three pages of the roll', async (preset) => {
  const { codes, ...paper } = await print(preset, 3);
  expect(paper).toEqual({ pages: 3, size: [preset.width, preset.height] });
  expect(codes.map((code) => code.page)).toEqual([0, 1, 2]);
});

const KINDS: readonly (readonly [format: BarFormat, code: string, kind: BarcodeFormat])[] = [
  ['CODE128', 'OL-114', BarcodeFormat.CODE_128],
  ['EAN13', '8901234500118', BarcodeFormat.EAN_13],
  ['UPC', '036000291452', BarcodeFormat.UPC_A],
  ['EAN8', '96385074', BarcodeFormat.EAN_8],
];

test.each(KINDS)('a scanner reads %s on every label, and bars on rolls are whole dots wide', async (format, code, kind) => {
  for (const preset of LABEL_PRESETS) {
    const { codes } = await print(preset, 1, code, format);
    const bars = (codes[0]?.bars ?? []).map((bar) => bar.map((mm) => mm * DOTS_PER_MM));
    const across = Math.round(preset.width * DOTS_PER_MM);
    const row = new Uint8ClampedArray(across).fill(255);
    for (const [from = 0, to = 0] of bars) row.fill(0, Math.round(from), Math.round(to));
    const light = new Uint8ClampedArray(across * 40);
    for (let line = 0; line < 40; line += 1) light.set(row, line * across);
    expect(readCode(light, across, kind), preset.key).toBe(code);
    if (preset.isSheet) continue;
    const widths = bars.map(([from = 0, to = 0]) => to - from);
    const [thinnest, off] = [Math.min(...widths), Math.max(...widths.map((width) => Math.abs(width - Math.round(width))))];
    expect([Math.round(thinnest) >= 2, off < 0.05], `${preset.key} ${thinnest} ${off}`).toEqual([true, true]);
  }
});

test.each<[why: string, preset: string, code: string, format: BarFormat]>([
  ['a letter that the bars don’t know', 'A4_70X37', 'PIÑA-1', 'CODE128'],
  ['a digit too few, which would be made up', 'ZEBRA_2X1', '890123450011', 'EAN13'],
  ['the same', 'ZEBRA_2X1', '03600029145', 'UPC'],
  ['the same', 'ZEBRA_2X1', '9638507', 'EAN8'],
  ['a wrong check digit', 'ZEBRA_2X1', '8901234500119', 'EAN13'],
  ['bars of a single dot', 'ZEBRA_1_14X1', 'OL-114-1000', 'CODE128'],
])('a label is printed without a barcode when no scanner would read it as its code: %s', async (_why, preset, code, format) => {
  expect(await print(labelPresetOf(preset), 1, code, format)).toMatchObject({ pages: 1, codes: [] });
  expect(await page.locator('.label').textContent()).toBe(LABEL.price + LABEL.name);
});

test('a code that the format can’t express leaves the label without a barcode', async () => {
  const preset = labelPresetOf('ZEBRA_2X1');
  expect(await print(preset, 1, 'ABC-1', 'EAN13')).toMatchObject({ pages: 1, codes: [] });
  expect(await page.locator('.label').textContent()).toBe(LABEL.price + LABEL.name);
  await print(preset, 1, '');
  expect(await page.locator('.label').textContent()).toContain('No barcode');
});
