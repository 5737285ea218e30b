// The customer waits for his receipt. From the page's call of `print` to the last byte at the printer, the median may be 600 ms,
// for a long receipt with logo and code; the browser needs most of it to draw the receipt.

import type { Bench } from '../../scripts/runBenches.ts';
import { backgroundTimers } from '../../src/core/clock/backgroundTimers.ts';
import { printDocument } from '../../src/core/printing/receiptDocument.ts';
import { openPlatform } from '../../src/platform/index.ts';
import { captureMono, openHiddenDocument, paperWidthPx } from '../../src/shell/printing/hiddenPrint.ts';
import { bareLayer } from '../../src/shell/start/refuseStart.ts';
import { startTill } from '../e2e/till.ts';
import { startNetworkPrinter } from '../support/networkPrinter.ts';
import { printFromPage, printWindowHtml, receiptElement } from '../support/sampleReceipt.ts';
import { signInAt } from '../support/tillPage.ts';

const ROUNDS = 20;
const LINES = 30;
const AGREED_MS = 600;

export default async function receipt(bench: Bench): Promise<void> {
  const printer = await startNetworkPrinter();
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  const settings = { mode: 'tcp', host: printer.host, port: printer.port };
  await page.evaluate(`zelmarDesktop.print.action(${JSON.stringify({ action: 'settings:set', settings })})`);

  process.env.ZELMAR_HEADLESS = '1';
  const { printing, close } = await openPlatform(bareLayer(''));
  const markup = receiptElement({ lines: LINES });
  const html = printDocument(printWindowHtml(markup));
  const times: number[] = [];

  await bench.compare({
    figure: `From the print call to the last byte at the printer, ${LINES} lines`,
    async run() {
      const job = printer.jobs().length + 1;
      const asked = await printFromPage(page, markup);
      await printer.whole(job);
      const ms = Date.now() - asked;
      times.push(ms);
      return { ms };
    },
    limit: 'the browser alone draws it',
    async runLimit() {
      const widthPx = paperWidthPx('80mm');
      const document = await openHiddenDocument(printing, html, widthPx, backgroundTimers);
      await captureMono(document, { widthPx, dots: 576 });
      await document.close();
    },
    rounds: ROUNDS,
  });
  await bench.compare({
    figure: 'The same',
    run: () => ({ ms: times.shift() }),
    limit: 'as agreed',
    runLimit: () => ({ ms: AGREED_MS }),
    rounds: ROUNDS,
    most: 1,
  });
  await Promise.all([till.close(), close(), printer.stop()]);
}
