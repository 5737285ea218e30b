import { afterAll, beforeAll, expect, test } from 'vitest';
import { printWindowHtml, receiptElement } from '../../../test/support/sampleReceipt.ts';
import { backgroundTimers } from '../../core/clock/backgroundTimers.ts';
import type { Paper } from '../../core/printing/printerSettings.ts';
import { printDocument } from '../../core/printing/receiptDocument.ts';
import { openTestSite, type TestSite } from '../../platform/testSite.ts';
import { captureMono, openHiddenDocument, paperWidthPx, toPdf } from './hiddenPrint.ts';

// Runs in the browser that prints. The shop's logo never arrives, because its server doesn't answer.
let site: TestSite;
beforeAll(async () => {
  process.env.ZELMAR_HEADLESS = '1';
  site = await openTestSite({ request: () => ({ action: 'allow' }) }, { schemes: { 'app-img': () => new Promise(() => {}) } });
  await (await site.platform.printing.document('', 302, 60_000)).close(); // the first one starts a browser
});
afterAll(() => site?.platform.close());

const open = (markup: string, paper: Paper = '80mm') =>
  openHiddenDocument(site.platform.printing, printDocument(markup, { paper }), paperWidthPx(paper), backgroundTimers);

test.each<[Paper, string, number, number]>([
  ['80mm', receiptElement({ logo: 'https://shop.example/logo.png' }), 227, 484],
  ['58mm', '<p>Tea', 165, 283], // the shortest page
  ['A4', '<p>Tea', 595, 842],
])('a PDF for %s is as long as its receipt, also when the logo does not come', async (paper, markup, width, height) => {
  const document = await open(printWindowHtml(markup), paper);
  const pdf = Buffer.from(await toPdf(document, paper)).toString('latin1');
  await document.close();
  const pages = [...pdf.matchAll(/\/MediaBox \[0 0 ([\d.]+) ([\d.]+)\]/g)].map(([, ...size]) => size.map(Number));
  expect(pages.length).toBe(1);
  expect(Math.abs((pages[0]?.[0] ?? 0) - width)).toBeLessThan(2);
  expect(Math.abs((pages[0]?.[1] ?? 0) - height)).toBeLessThan(40);
});

const drawing = { widthPx: paperWidthPx('80mm'), dots: 576 };

test('a receipt ends at its last line, however long it is', async () => {
  const short = await open('<p>Tea</p><div style="height:900px"></div>');
  expect((await captureMono(short, drawing)).height).toBeLessThan(100);

  const [lines, linePx] = [200, 100]; // more than 5 m, drawn in six stretches
  const line = (at: number) => `<div style="height:${linePx}px;background:${at % 2 ? '#000' : '#fff'}"></div>`;
  const long = await open(Array.from({ length: lines }, (_, at) => line(at)).join(''));
  const { height, bytesPerRow, data } = await captureMono(long, drawing);
  const lineDots = (linePx * drawing.dots) / drawing.widthPx;
  expect(Math.abs(height - lines * lineDots)).toBeLessThan(2);
  const middles = Array.from({ length: lines }, (_, at) => data[Math.round((at + 0.5) * lineDots) * bytesPerRow]);
  expect(middles).toEqual(middles.map((_, at) => (at % 2 ? 0xff : 0)));

  const pdf = Buffer.from(await toPdf(long, '80mm')).toString('latin1');
  const pages = [...pdf.matchAll(/\/MediaBox \[0 0 [\d.]+ ([\d.]+)\]/g)].map(([, points]) => Number(points) / 72);
  expect([pages.length, Math.round(pages.reduce((sum, inches) => sum + inches, 0) * 2.54)]).toEqual([3, 536]); // of 529 cm
  await Promise.all([short.close(), long.close()]);
});

test('a receipt that can’t be measured, or is longer than a roll, fails instead of printing in part', async () => {
  const stuck = { ...(await open('<p>Tea')), run: () => Promise.reject(new Error('no answer within 10000 ms')) };
  await expect(captureMono(stuck, drawing)).rejects.toMatchObject({ reason: 'timeout', final: false });
  const endless = await open('<div style="height:301000px">');
  await expect(toPdf(endless, '80mm')).rejects.toMatchObject({ reason: 'io-error' });
  await Promise.all([stuck.close(), endless.close()]);
});
