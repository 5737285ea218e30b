import { execFileSync } from 'node:child_process';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { cupsIsHere } from '../../../test/support/cupsPrinter.ts';
import { launchBrowser } from '../../../test/support/launchBrowser.ts';
import { TURNED_ROUND } from '../../../test/support/papers/measure.ts';
import { openPaperShop } from '../../../test/support/papers/papers.ts';

let browser: Awaited<ReturnType<typeof launchBrowser>>;
beforeAll(async () => {
  browser = await launchBrowser();
});
afterAll(() => browser?.close());

test('Arabic office papers run from right to left, and their Latin names, codes and amounts from left to right', async () => {
  const { drawOffice } = await openPaperShop('ar');
  const page = await browser.newPage();
  const faults: Record<string, unknown> = {};
  for (const [paper, html] of Object.entries(drawOffice())) {
    await page.setContent(html);
    faults[paper] = await page.evaluate(TURNED_ROUND);
  }
  expect(faults).toEqual({ statement: [], reorderList: [], labels: [] });
});

test.skipIf(!cupsIsHere())('the total of the reorder list is never alone on the last sheet', async () => {
  const { drawOffice } = await openPaperShop();
  const { reorderList } = drawOffice();
  const page = await browser.newPage();
  const devTools = await page.context().newCDPSession(page);
  const lastSheets: string[] = [];
  await page.setContent(reorderList);
  for (let lines = 2; lines < 40; lines += 1) {
    await page.evaluate(`{ const [list] = document.querySelectorAll('tbody'); list.append(list.lastChild.cloneNode(true)); }`);
    const { data } = await devTools.send('Page.printToPDF', { preferCSSPageSize: true });
    const text = execFileSync('pdftotext', ['-layout', '-', '-'], { input: Buffer.from(data, 'base64') }).toString();
    lastSheets.push(text.split('\f').at(-2) ?? '');
  }
  expect(lastSheets.filter((sheet) => !/Basmati.*Total/s.test(sheet))).toEqual([]);
});
