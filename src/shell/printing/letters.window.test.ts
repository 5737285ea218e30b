import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GuardedPage, openGuardedPage } from '../../../test/support/guardedPage.ts';
import { backgroundTimers } from '../../core/clock/backgroundTimers.ts';
import { printDocument } from '../../core/printing/receiptDocument.ts';
import { dialogPrint, openHiddenDocument, paperWidthPx } from './hiddenPrint.ts';

// A letter that is missing in all fonts is drawn as a box, and all boxes look alike, so two different words must give two
// different pictures.
let guarded: GuardedPage;
beforeAll(async () => {
  guarded = await openGuardedPage('');
  await (await guarded.platform.printing.document('', 302, 60_000)).close(); // the first one starts a browser
});
afterAll(() => guarded?.close());

/** The number of fonts that a page has loaded. */
const LOADED = `document.fonts.ready.then(() => [...document.fonts].filter(({ status }) => status === 'loaded').length)`;
const TAMIL = 'பால் அச்சிடப்படவில்லை';

test('a receipt in Latin letters loads no font of the program', async () => {
  const html = printDocument('<p>Milk 1 l ₹80.00 Café</p>');
  const page = await openHiddenDocument(guarded.platform.printing, html, paperWidthPx('80mm'), backgroundTimers);
  expect(await page.run(LOADED, 20_000)).toBe(0);
  await page.close();
});

test.each([
  ['Tamil', 'பால்', 'மோர்'],
  ['Hindi', 'दाल', 'चाय'],
  ['Telugu', 'పాలు', 'నీరు'],
  ['Kannada', 'ಹಾಲು', 'ನೀರು'],
  ['Malayalam', 'പാൽ', 'മോര'],
  ['Bengali', 'দুধ', 'জিরা'],
  ['Gujarati', 'દૂધ', 'પાણી'],
  ['Arabic', 'شاي', 'خبز'],
])('%s prints as letters, with a font that comes with the program', async (_script, first, second) => {
  const row = (word: string) => `<p style="margin:0;height:40px;font:20px 'Courier New', monospace">${word}</p>`;
  const html = printDocument(row(first) + row(second));
  const page = await openHiddenDocument(guarded.platform.printing, html, paperWidthPx('80mm'), backgroundTimers);
  expect(await page.run(LOADED, 20_000)).toBeGreaterThan(0); // the font of an earlier receipt may still be loaded
  const one = await page.capture({ top: 0, height: 40, dots: 302 });
  const other = await page.capture({ top: 40, height: 40, dots: 302 });
  expect(Buffer.compare(one.rgba, other.rgba)).not.toBe(0);
  await page.close();
});

test('a page’s own print window, a notice and a box use the program’s fonts too', async () => {
  const { page, platform, popups, window } = guarded;
  await page.evaluate(`(() => {
    const popup = window.open('', '_blank');
    popup.document.write('<style>p{font:12px monospace}</style><p>${TAMIL}');
    popup.document.close();
  })()`);
  await expect.poll(() => popups.length).toBe(1);
  const popup = popups[0]!;
  expect(await popup.run(LOADED, 20_000)).toBe(0);
  await dialogPrint({ ...popup, dialog: async () => {} });
  expect(await popup.run(LOADED, 20_000)).toBe(1);
  popup.destroy();

  const question = { type: 'warning', message: TAMIL, buttons: ['மூடு'] } as const;
  expect(await page.evaluate(LOADED)).toBe(0);
  platform.notices.strip(window, 'print', { ...question, buttons: [...question.buttons] });
  await expect.poll(() => page.evaluate(LOADED)).toBeGreaterThan(0);

  platform.dialogs.box(window, { ...question, buttons: [...question.buttons] });
  const box = () =>
    page
      .context()
      .pages()
      .find((other) => other.url().startsWith('https://box.invalid'));
  await expect.poll(() => box()?.evaluate(LOADED), { timeout: 15_000 }).toBeGreaterThan(0);
});
