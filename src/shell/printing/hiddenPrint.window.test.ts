import { afterAll, beforeAll, expect, test } from 'vitest';
import { printWindowHtml, receiptElement } from '../../../test/support/sampleReceipt.ts';
import { backgroundTimers } from '../../core/clock/backgroundTimers.ts';
import type { Paper } from '../../core/printing/printerSettings.ts';
import { printDocument } from '../../core/printing/receiptDocument.ts';
import { openTestSite, type TestSite } from '../../platform/testSite.ts';
import { captureMono, measureHeight, openHiddenDocument, paperWidthPx, toPdf } from './hiddenPrint.ts';

// In the browser that prints them. The shop's logo never comes: its server doesn't answer.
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

test('a receipt ends at its last line, however long it is', async () => {
  const short = await open('<p>Tea</p><div style="height:900px"></div>');
  const long = await open(`${'<p>Tea</p>'.repeat(400)}`);
  expect((await measureHeight(long)) / (await measureHeight(short))).toBeGreaterThan(10);
  expect((await captureMono(short, 576)).height).toBeLessThan(100);
  await Promise.all([short.close(), long.close()]);
});
