import { execFileSync } from 'node:child_process';
import { BarcodeFormat } from '@zxing/library';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { cupsIsHere } from '../../../../../test/support/cupsPrinter.ts';
import { FAULTS } from '../../../../../test/support/papers/measure.ts';
import { openPaperBrowser, type PaperBrowser } from '../../../../../test/support/papers/paperBrowser.ts';
import { openPaperShop, PAPERS, printWindowHtml, TEMPLATES } from '../../../../../test/support/papers/papers.ts';
import { SALE_KINDS, sellLines, sellOne } from '../../../../../test/support/papers/sales.ts';
import { readPrintedCode } from '../../../../../test/support/readCode.ts';
import type { MonoImage } from '../../../../core/printing/escPos/raster.ts';

let browser: PaperBrowser;
beforeAll(async () => {
  browser = await openPaperBrowser();
});
afterAll(() => browser?.close());

test.each(['en', 'hi', 'ta', 'ar'] as const)('in %s no paper has cut or overlapping text or uneven columns', async (lang) => {
  const shop = await openPaperShop(lang);
  const faults: Record<string, unknown> = {};
  for (const paper of PAPERS) {
    const drawn = TEMPLATES.flatMap((template) =>
      SALE_KINDS.map((kind) => ({ name: `${template} ${paper} ${kind}`, markup: shop.draw({ kind, template, paper }) })),
    );
    if (paper !== 'A4') drawn.push({ name: `shift ${paper}`, markup: shop.drawShiftReport() });
    const page = await browser.layOut(printWindowHtml(drawn.map(({ markup }) => markup).join(''), paper), paper);
    const found = (await page.run(FAULTS, 60_000)) as string[][];
    await page.close();
    expect(found.length).toBe(drawn.length);
    drawn.forEach(({ name }, at) => {
      if (found[at]?.length) faults[name] = found[at];
    });
  }
  expect(faults).toEqual({});
});

test.skipIf(!cupsIsHere()).each(TEMPLATES)('on A4 no page break separates what belongs together: %s', async (template) => {
  const shop = await openPaperShop();
  const lengths = [14, 15, 16, 17, 18, 29, 30]; // each length breaks the pages at another line
  const wordsOf = (key: string) => [`Goods ${key}`, `+ with ${key}`, `says ${key}`, `SK-${key}`];
  const keysOf = (length: number) => Array.from({ length }, (_, at) => `${length}.${at}x`);
  const drawn = lengths.map((length) => {
    const lines = keysOf(length).map((key, at) => ({
      product: { title: `Goods ${key}`, skuCode: `SK-${key}`, sellingPrice: 10, taxes: shop.taxes(at % 2 ? 5 : 18, false) },
      quantity: 1,
      modifiers: [{ uuid: key, name: `with ${key}`, price: 0 }],
      comment: `says ${key}`,
    }));
    const settings = { showItemCode: true, termsAndConditions: 'Fresh goods today.\nPlease keep this bill.' };
    return `<div style="break-before:page">${shop.draw({ order: sellLines(shop, lines), template, paper: 'A4', settings })}</div>`;
  });
  const pdf = await browser.pdf(printWindowHtml(drawn.join(''), 'A4'), 'A4');
  const sheets = execFileSync('pdftotext', ['-layout', '-', '-'], { input: pdf }).toString().split('\f');
  const torn = lengths.flatMap(keysOf).filter((key) => {
    const words = wordsOf(key);
    return !sheets.some((sheet) => words.every((word) => sheet.includes(word)));
  });
  const sheetsWith = (words: RegExp) => sheets.flatMap((sheet, at) => Array(sheet.match(words)?.length ?? 0).fill(at));
  const ends = sheetsWith(/GRAND TOTAL|Total Amount/g);
  expect([torn, ends.length, sheetsWith(/sub ?total/gi)]).toEqual([[], lengths.length, ends]);
  expect(sheetsWith(/GST summary/g)).toEqual(sheetsWith(/^ +Total +₹/gm));
  expect(sheetsWith(/Fresh goods today/g)).toEqual(sheetsWith(/Please keep this bill/g));
});

/** How wide the black parts of that row are, in dots. */
function barsOf({ width, bytesPerRow, data }: MonoImage, row: number): number[] {
  const dots = Array.from({ length: width }, (_, x) => ((data[row * bytesPerRow + (x >> 3)] ?? 0) >> (7 - (x & 7))) & 1);
  return (dots.join('').match(/1+/g) ?? []).map(({ length }) => length);
}

test.each([
  ['80mm', 1, BarcodeFormat.CODE_128],
  ['58mm', 1, BarcodeFormat.CODE_128],
  ['80mm', 2, BarcodeFormat.QR_CODE],
  ['58mm', 2, BarcodeFormat.QR_CODE],
] as const)('on a roll of %s the bill’s code of type %d can be scanned', async (paper, code, format) => {
  const shop = await openPaperShop();
  const number = '202612301342011234567';
  const markup = shop.draw({ paper, order: { ...sellOne('plain', shop), number }, settings: { showOrderBarCode: code } });
  const image = await browser.dots(printWindowHtml(markup, paper), paper);
  expect(readPrintedCode(image, format)).toBe(number);
  if (format !== BarcodeFormat.CODE_128) return;
  const rows = Array.from({ length: image.height }, (_, row) => barsOf(image, row)).filter((bars) => bars.length > 20);
  const alike = Map.groupBy(rows, (bars) => bars.join()); // the rows of the barcode are the largest group: no other part is as high
  const [bars = []] = [...alike.values()].toSorted((a, b) => b.length - a.length)[0] ?? [];
  const thinnest = Math.min(...bars);
  expect([thinnest, bars.filter((bar) => bar % thinnest !== 0)]).toEqual([paper === '80mm' ? 3 : 2, []]);
});

test('a number that is too long for a readable barcode is printed in figures', async () => {
  const shop = await openPaperShop();
  const number = 'GREEN-MILL-2026-10494';
  const markup = shop.draw({ paper: '58mm', order: { ...sellOne('plain', shop), number }, settings: { showOrderBarCode: 1 } });
  expect(markup).toContain(`<div class="receipt-barcode"><span class="num">${number}</span></div>`);
});
