// A page prints by opening a window titled "Receipt" and calling its print function. That window is never shown: its markup
// becomes a job of the queue. Everything else that a page prints (labels, statements, posters) gets the print dialog, because it
// may need another printer.

import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { JobKind, SkipReason } from '../../contracts/printing.ts';
import type { PrintQueue } from '../../core/printing/printQueue.ts';
import { htmlFits } from '../../core/printing/receiptDocument.ts';
import type { AutoPrintTracker } from '../../core/printing/saleRules.ts';
import { rawTargetOf } from '../../core/printing/transports.ts';
import type { PrintPopup } from '../../platform/index.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import type { DrawerPulses } from './drawerPulses.ts';
import { adoptWebPrintWindow, dialogPrint } from './hiddenPrint.ts';
import type { PrinterQuestions } from './printerQuestions.ts';
import type { Markup, Payload } from './printJob.ts';
import type { PrintNews } from './printNews.ts';
import type { ReceiptPermission } from './receiptPermission.ts';
import type { InForce } from './settingsInForce.ts';

export interface ReceiptWindowsDeps {
  readonly queue: Pick<PrintQueue<Payload>, 'enqueue'>;
  readonly effective: () => InForce;
  readonly tracker: AutoPrintTracker;
  readonly pulses: Pick<DrawerPulses, 'openDrawer' | 'takeKick'>;
  readonly permission: Pick<ReceiptPermission, 'refusalOf'>;
  readonly questions: Pick<PrinterQuestions, 'askReceiptPrinter'>;
  readonly news: PrintNews;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly log: Log;
  readonly adoptTimeoutMs?: number | undefined;
}

/** Settles once the pop-up is no longer needed. */
export type AdoptPrintWindow = (popup: PrintPopup) => Promise<'queued' | 'skipped' | 'dialog' | 'ignored' | 'refused'>;

export const WEB_RECEIPT_TITLE = 'Receipt';
const SLIP_ROOT = '<div id="receipt-root"><div class="receipt">';
const NOT_ONLY_TEXT = /<(?:svg|img|table|canvas|iframe)\b/i;

/** True for a cash or shift slip, which has only rows of text. A bill's receipt always has a style, and mostly a picture. */
export const isWebSlipDocument = (html: string) => html.includes(SLIP_ROOT) && !NOT_ONLY_TEXT.test(html);

export function createReceiptWindows(deps: ReceiptWindowsDeps): AdoptPrintWindow {
  const { queue, effective, tracker, pulses, permission, questions, news, clock, log } = deps;

  function enqueueReceiptWithKick(receipt: Markup, auto: boolean): void {
    const settings = effective();
    const kick = settings.drawerConnected && rawTargetOf(settings) !== null;
    queue.enqueue(JobKind.Receipt, { ...receipt, kick }, { auto });
    if (!kick) pulses.openDrawer();
  }

  function printReceipt(html: string): 'queued' | 'skipped' | 'ignored' {
    const { auto, print, sale } = tracker.window(clock.elapsed());
    if (auto && !print) {
      news.skipped(JobKind.Receipt, sale?.held ? SkipReason.Held : SkipReason.Unpaid);
      return 'skipped';
    }
    if (!htmlFits(html)) {
      news.failedReceipt(auto);
      return 'ignored';
    }
    const receipt: Markup = { type: 'html', title: WEB_RECEIPT_TITLE, html, endLinesDone: true };
    const isLastCopy = !auto || tracker.pending() === 0;
    if (isLastCopy && pulses.takeKick(auto ? sale : null)) enqueueReceiptWithKick(receipt, auto);
    else queue.enqueue(JobKind.Receipt, receipt, { auto });
    return 'queued';
  }

  return async (popup) => {
    try {
      const asked = await adoptWebPrintWindow(popup, deps.adoptTimeoutMs);
      if (!asked) {
        log('print-window-unused'); // the page never asked to print, or is gone
        return 'ignored';
      }
      const isReceipt = asked.title.trim() === WEB_RECEIPT_TITLE;
      if (isReceipt) {
        if (!isWebSlipDocument(asked.html) && (await permission.refusalOf(JobKind.Receipt))) {
          news.plainNotice(PrintText.noReprint);
          return 'refused';
        }
        await questions.askReceiptPrinter();
      }
      if (isReceipt && effective().silent) return printReceipt(asked.html);
      await dialogPrint(popup);
      return 'dialog';
    } finally {
      popup.destroy();
    }
  };
}
