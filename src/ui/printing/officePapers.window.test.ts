import { expect, test } from 'vitest';
import { launchBrowser } from '../../../test/support/launchBrowser.ts';
import { TURNED_ROUND } from '../../../test/support/papers/measure.ts';
import { openPaperShop } from '../../../test/support/papers/papers.ts';

test('what the office prints in Arabic reads from the right, and its Latin names, codes and amounts from the left', async () => {
  const { drawOffice } = await openPaperShop('ar');
  const browser = await launchBrowser();
  const page = await browser.newPage();
  const faults: Record<string, unknown> = {};
  for (const [paper, html] of Object.entries(drawOffice())) {
    await page.setContent(html);
    faults[paper] = await page.evaluate(TURNED_ROUND);
  }
  await browser.close();
  expect(faults).toEqual({ statement: [], reorderList: [], labels: [] });
});
