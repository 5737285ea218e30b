import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { FAULTS } from '../../../test/support/papers/measure.ts';
import type { PaperKey } from '../../../test/support/papers/papers.ts';
import { readPaper } from '../../../test/support/printerPaper.ts';
import { printWindowHtml, receiptElement } from '../../../test/support/sampleReceipt.ts';
import { openTestSite, type TestSite } from '../../platform/testSite.ts';
import { captureMono, roomWidthPx } from '../../shell/printing/hiddenPrint.ts';
import { receiptRasterJob } from './escPos/raster.ts';
import { effectiveSettings, KvKey, normaliseSettings, type Paper } from './printerSettings.ts';
import { printDocument } from './receiptDocument.ts';
import { sanitiseHtml } from './sanitiseHtml.ts';

// Checks the layout of receipts in the browser that prints them.
let site: TestSite;
const asked: string[] = []; // requests to other computers
const LOGO = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="200" height="50"><path d="M0 0h200v50H0z"/></svg>');

beforeAll(async () => {
  process.env.ZELMAR_HEADLESS = '1';
  const rules = {
    request: (url: string) => {
      if (url.startsWith('app-img:')) return { action: 'allow' } as const;
      if (!url.endsWith('/favicon.ico')) asked.push(url); // the browser asks for it by itself
      return { action: 'cancel' } as const;
    },
  };
  const picture = async () => ({ status: 200, headers: { 'content-type': 'image/svg+xml' }, body: LOGO });
  site = await openTestSite(rules, { schemes: { 'app-img': picture } });
});
afterAll(() => site?.platform.close());
beforeEach(() => {
  asked.length = 0;
});

const OUT = 'https://elsewhere.example/x';
const HOSTILE = [
  '<script>ran()</script><script src=x></script><img src=x onerror=ran()><body onload=ran()>',
  `<scr<!---->ipt>ran()</scr<!---->ipt><img src="${OUT}" srcset="${OUT}"><image src="${OUT}"><video src="${OUT}" poster="${OUT}">`,
  '<svg onload=ran()><set attributeName=onload to=ran()><style>a</sty</stylele><img src=x onerror=ran()></style></svg>',
  `<svg><style>*{background:&#117;rl(${OUT})}</style></svg><svg><image href="${OUT}"/><use href="${OUT}#a"/></svg>`,
  `<style/>*{background:url(${OUT})}</style><style>*{background:u\\rl(${OUT});x:\\5c 75 rl(${OUT})}@im@import a;port "${OUT}";</style>`,
  `<style>*{background:\\/**/75 rl(${OUT})}</style><style>p{background:url("data:image/png\n);background:url(${OUT});x:(")}</style>`,
  `<p style="background:&#x5c;75 rl(${OUT})">a</p><style>*{background:url(${OUT}</style>`,
  `<iframe srcdoc="<script>parent.ran()</script>"></iframe><object data="${OUT}"></object><embed src="${OUT}">`,
  `<link rel=stylesheet href="${OUT}"><base href="${OUT}"><meta http-equiv=refresh content="0;url=${OUT}">`,
  '<a href="&#106;avascript:ran()" autofocus onfocus=ran()>x</a><input autofocus onfocus=ran()><details open ontoggle=ran()>',
].join('\n');

test('cleaned hostile markup runs no script and loads nothing from outside, even without a content policy', async () => {
  const before = '<!doctype html><script>window.runs = 0; window.ran = () => { runs += 1 }</script><body>';
  const page = await site.platform.printing.document(before + sanitiseHtml(HOSTILE), 302, 30_000);
  expect(await page.run('new Promise((done) => setTimeout(() => done(runs), 50))', 20_000)).toBe(0);
  expect(asked).toEqual([]);
  await page.close();
});

test('the content policy of the document blocks the outside addresses that cleaned markup can still contain', async () => {
  const leftOver = `<svg><rect width=9 height=9 fill="url(${OUT}#a)" filter="url(${OUT}#b)"/></svg><img src="https://shop.example/logo.png">`;
  const page = await site.platform.printing.document(printDocument(leftOver + HOSTILE), 302, 30_000);
  expect(await page.run('document.images[0].naturalWidth', 20_000)).toBe(200);
  expect(asked).toEqual([]);
  await page.close();
});

test.each([
  ['orange', 0.6, 0.9],
  ['skyblue', 0.5, 0.8],
  ['navy', 1, 1],
])('a logo in %s prints as dark as its colour', async (colour, least, most) => {
  const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="72" height="34"><path fill="${colour}" d="M0 0h72v34H0z"/></svg>`;
  const image = `<img style="display:block" src="data:image/svg+xml;base64,${Buffer.from(logo).toString('base64')}">`;
  const widthPx = roomWidthPx('80mm');
  const page = await site.platform.printing.document(printDocument(image, { widthPx }), widthPx, 30_000);
  const { bytesPerRow, data } = await captureMono(page, { widthPx, dots: 576 });
  await page.close();
  const [columns, rows] = [144, 72]; // whole dots, without the edges
  const dots = Array.from({ length: rows }, (_, y) => [...data.subarray(y * bytesPerRow, y * bytesPerRow + columns / 8)]).flat();
  const share = dots.reduce((sum, byte) => sum + byte.toString(2).replaceAll('0', '').length, 0) / (columns * rows);
  expect(share).toBeGreaterThanOrEqual(least);
  expect(share).toBeLessThanOrEqual(most);
});

test.each<[string, Paper | null, PaperKey, number]>([
  ['an 80 mm roll', null, '80mm', 576],
  ['a 58 mm roll', null, '58mm', 384],
  ['a 58 mm roll, drawn for 80 mm', '58mm', '80mm', 384],
])('on %s the columns of a receipt line up and nothing is cut off', async (_what, paper, width, dots) => {
  const settings = effectiveSettings(normaliseSettings({ paper }), { [KvKey.Width]: width });
  const markup = printWindowHtml(receiptElement({ width, lines: 7, logo: 'https://shop.example/logo.png' }), width);
  const widthPx = roomWidthPx(settings.paper);
  const page = await site.platform.printing.document(printDocument(markup, { ...settings, widthPx }), widthPx, 30_000);
  expect(await page.run(FAULTS, 30_000)).toEqual([[]]);

  const { picture, events } = readPaper(receiptRasterJob(await captureMono(page, { widthPx, dots: settings.dots })));
  await page.close();
  expect([picture?.width, events]).toEqual([dots, ['picture', 'feed 3', 'cut']]);
  const { height = 0, bytesPerRow = 0, data = new Uint8Array() } = picture ?? {};
  const isInked = (column: number) =>
    Array.from({ length: height }, (_, y) => data[y * bytesPerRow + column]).some((byte) => byte !== 0);
  expect([isInked(0), isInked(bytesPerRow / 2), isInked(bytesPerRow - 1)]).toEqual([true, true, true]); // from edge to edge
});
