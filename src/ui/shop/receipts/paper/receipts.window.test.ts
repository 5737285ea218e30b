import { afterAll, beforeAll, expect, test } from 'vitest';
import { FAULTS } from '../../../../../test/support/papers/measure.ts';
import { openPaperBrowser, type PaperBrowser } from '../../../../../test/support/papers/paperBrowser.ts';
import { openPaperShop, PAPERS, printWindowHtml, TEMPLATES } from '../../../../../test/support/papers/papers.ts';
import { SALE_KINDS } from '../../../../../test/support/papers/sales.ts';

let browser: PaperBrowser;
beforeAll(async () => {
  browser = await openPaperBrowser();
});
afterAll(() => browser?.close());

test.each(['en', 'hi', 'ta', 'ar'] as const)('in %s no receipt is cut, runs into itself or has crooked columns', async (lang) => {
  const shop = await openPaperShop(lang);
  const faults: Record<string, unknown> = {};
  for (const paper of PAPERS) {
    const drawn = TEMPLATES.flatMap((template) =>
      SALE_KINDS.map((kind) => ({ name: `${template} ${paper} ${kind}`, markup: shop.draw({ kind, template, paper }) })),
    );
    const page = await browser.layOut(printWindowHtml(drawn.map(({ markup }) => markup).join(''), paper), paper);
    const found = (await page.run(FAULTS, 30_000)) as string[][];
    await page.close();
    expect(found.length).toBe(drawn.length);
    drawn.forEach(({ name }, at) => {
      if (found[at]?.length) faults[name] = found[at];
    });
  }
  expect(faults).toEqual({});
});
