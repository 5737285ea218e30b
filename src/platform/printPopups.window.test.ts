import { setTimeout as sleep } from 'node:timers/promises';
import { expect, onTestFinished, test } from 'vitest';
import type { PrintPopup } from './index.ts';
import { openTestSite, PATIENCE } from './testSite.ts';

test('a pop-up that prints before the program is connected to it still gets printed', async () => {
  process.env.ZELMAR_HEADLESS = '1';
  const popups: PrintPopup[] = [];
  const site = await openTestSite({ open: () => 'print', popup: (popup) => popups.push(popup) });
  onTestFinished(site.platform.close);
  const window = await site.open();
  await site.heard('ready');
  site.act(window, 'printReceipt'); // the page prints 100 ms after it has opened the pop-up
  await expect.poll(() => popups.length, PATIENCE).toBe(1);
  await sleep(300);
  expect(await popups[0]!.run('new Promise((done) => { window.print = () => done(document.title); })', 20_000)).toBe('Receipt');
});

test('an answer that arrives while the print dialog is open reaches the page afterwards', async () => {
  process.env.ZELMAR_HEADLESS = '1';
  const printed = Promise.withResolvers<void>();
  const site = await openTestSite({ open: () => 'print', popup: (popup) => printed.resolve(sleep(300).then(popup.dialog)) });
  onTestFinished(site.platform.close);
  const window = await site.open();
  await site.heard('ready');
  site.act(window, 'askOn');
  site.act(window, 'printReceipt');
  await printed.promise;
  await site.heard('sum');
});
