// All printing of this computer behind one object. A bill is stored before printing learns of it, and no part of a sale waits for
// a printer: a failed print becomes a notice with "Reprint".

import type * as nodeFs from 'node:fs';
import { PrintIpcChannel } from '../../contracts/channels.ts';
import type { Clock, Timers } from '../../contracts/clock.ts';
import type { PrintJob, PrintJobReply } from '../../contracts/desktopBridge.ts';
import { JobKind } from '../../contracts/printing.ts';
import { MAX_COPIES, type SettingsFs } from '../../core/printing/printerSettings.ts';
import { createPrintQueue, type RetryPolicy } from '../../core/printing/printQueue.ts';
import { htmlFits } from '../../core/printing/receiptDocument.ts';
import { createAutoPrintTracker } from '../../core/printing/saleRules.ts';
import type { PrinterFs, PrinterNet } from '../../core/printing/transports.ts';
import type { Platform } from '../../platform/index.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import type { MainPrinting, PrintingDeps } from '../mainPrinting.ts';
import { createDrawerPulses, KICK_WITH_RECEIPT_WAIT_MS } from './drawerPulses.ts';
import { listPrinters } from './hiddenPrint.ts';
import { createPrintActions, type PrintActions } from './printActions.ts';
import { createPrinterQuestions } from './printerQuestions.ts';
import { createRunJob, type Payload } from './printJob.ts';
import { createPrintNews } from './printNews.ts';
import { createSavePdf } from './receiptPdf.ts';
import { createReceiptPermission } from './receiptPermission.ts';
import { createReceiptWindows } from './receiptWindows.ts';
import { createSaleHooks } from './saleHooks.ts';
import { createSettingsInForce, type SettingsInForce } from './settingsInForce.ts';
import { createShiftSlips } from './shiftSlips.ts';

export interface PrintBridgeOptions extends Omit<PrintingDeps, 'platform' | 'userDataDir' | 'rpcCall'> {
  readonly platform: Pick<Platform, 'printing' | 'outside'>;
  /** Null: the default settings apply and can't be changed. */
  readonly userDataDir: string | null;
  /** Null: permissions and shifts can't be requested. */
  readonly rpcCall: PrintingDeps['rpcCall'] | null;
  readonly fs: SettingsFs & Pick<typeof nodeFs, 'statSync' | 'promises'>;
  /** Writes to a shared printer; `fs` when missing. */
  readonly shares?: PrinterFs;
  readonly net: PrinterNet;
  readonly clock: Clock;
  readonly timers: Timers;
  /** The system that the program runs on; printer shares need Windows. */
  readonly system?: NodeJS.Platform;
  /** True: asks for a printer before the first receipt, when nobody has chosen one on this computer. */
  readonly firstPrintAsks?: boolean;
  /** False: failures are reported to the page only. */
  readonly nativeNotices?: boolean;
  readonly adoptTimeoutMs?: number;
  readonly kickWaitMs?: number;
  readonly printPolicy?: Partial<RetryPolicy>;
}

export interface PrintBridge extends MainPrinting, PrintActions, Pick<SettingsInForce, 'effective' | 'setSettings'> {
  print(job: PrintJob): Promise<PrintJobReply>;
}

const KIND_OF_JOB: Readonly<Record<PrintJob['kind'], JobKind>> = {
  receipt: JobKind.Receipt,
  shift: JobKind.Shift,
  test: JobKind.Test,
  label: JobKind.Dialog,
  ledger: JobKind.Dialog,
};

export function createPrintBridge(options: PrintBridgeOptions): PrintBridge {
  const { platform, dialogs, userDataDir, getKv, rpcCall, getMainWindow, sendStatus, log } = options;
  const { fs, shares = fs, net, clock, timers, system, firstPrintAsks = false, nativeNotices = true } = options;
  const { printing, outside } = platform;

  const settings = createSettingsInForce({ fs, userDataDir, getKv, firstPrintAsks });
  const { effective } = settings;
  const news = createPrintNews({ dialogs, sendStatus, getKv, nativeNotices, reprint: (id) => queue.reprint(id) });
  const permission = createReceiptPermission({ rpcCall, news, clock });
  const questions = createPrinterQuestions({ printing, settings, dialogs, getMainWindow });
  const run = createRunJob({ printing, roads: { net, fs: shares, platform: system, timers }, effective, timers });
  const queue = createPrintQueue<Payload>({
    async run(job) {
      try {
        await run(job);
      } catch (error) {
        log('print-failed', { kind: job.kind, attempt: job.attempt, error: String(error) });
        throw error;
      }
    },
    prepare: ({ kind }) => (kind === JobKind.Receipt ? questions.askReceiptPrinter() : undefined),
    onStatus: news.onStatus,
    policy: options.printPolicy,
    timers,
    now: clock.now,
  });
  const tracker = createAutoPrintTracker();
  const pulses = createDrawerPulses({
    waitMs: options.kickWaitMs ?? KICK_WITH_RECEIPT_WAIT_MS,
    queue,
    timers,
  });
  const slips = createShiftSlips({ queue, effective, rpcCall, clock });
  const printers = () => listPrinters(printing);
  const savePdf = createSavePdf({ printing, effective, dialogs, getMainWindow, fs, userDataDir, timers });
  const actions = createPrintActions({
    settings,
    queue,
    permission,
    questions,
    news,
    slips,
    savePdf,
    printers,
    openFile: outside.openFile,
    clock,
  });

  async function print({ kind: asked, html, copies = 1, drawer }: PrintJob): Promise<PrintJobReply> {
    if (!htmlFits(html)) return { ok: false, code: 'PRINT_html', message: PrintText.pdfNone };
    const kind = KIND_OF_JOB[asked];
    const refusal = kind === JobKind.Receipt ? await permission.refusalOf(kind) : null;
    if (refusal) return refusal;
    const count = Math.min(MAX_COPIES, Math.max(1, Math.trunc(copies) || 1));
    const title = kind === JobKind.Receipt ? 'Receipt' : 'Print';
    const jobIds = Array.from({ length: count }, (_, copy) =>
      queue.enqueue(kind, { type: 'html', title, html, kick: drawer === true && copy === count - 1 }),
    );
    return { ok: true, jobIds };
  }

  return Object.freeze<PrintBridge>({
    ...actions,
    ...createSaleHooks({ settings, tracker, pulses, permission, news, slips, rpcCall, clock }),
    adoptPrintWindow: createReceiptWindows({
      queue,
      effective,
      tracker,
      pulses,
      permission,
      questions,
      news,
      clock,
      log,
      adoptTimeoutMs: options.adoptTimeoutMs,
    }),
    registerIpc: (messages, trusted) =>
      messages.call(PrintIpcChannel.DSK_PRINT, async (request, from) => {
        if (!trusted(from)) throw new Error('Not allowed');
        return actions.handle(request);
      }),
    printers,
    print,
    effective,
    setSettings: settings.setSettings,
    whenIdle: queue.whenIdle,
    close() {
      pulses.forgetAll();
      queue.close();
    },
  });
}
