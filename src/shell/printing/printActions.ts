// The printing actions of the Printers screen and the menu. Each is answered at once, with the number of the job when one was
// queued; no answer waits for the printer. A refusal changes nothing and returns a text for the cashier.

import type { Clock } from '../../contracts/clock.ts';
import { JobKind, PrintAction, type Printer } from '../../contracts/printing.ts';
import { type PrinterSettings, PrintMode } from '../../core/printing/printerSettings.ts';
import type { PrintQueue } from '../../core/printing/printQueue.ts';
import { BLUETOOTH_SUPPORT } from '../../core/printing/printVocabulary.ts';
import { testSlip } from '../../core/printing/slips/testSlip.ts';
import { drawerTargetOf } from '../../core/printing/transports.ts';
import { quietly } from '../../core/quietly.ts';
import type { Outside } from '../../platform/index.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import type { MenuItem } from '../appMenu.ts';
import type { PrinterQuestions } from './printerQuestions.ts';
import type { Payload } from './printJob.ts';
import type { PrintNews } from './printNews.ts';
import type { SavedPdf, SavePdf } from './receiptPdf.ts';
import type { ReceiptPermission, Refusal } from './receiptPermission.ts';
import type { InForce, SavedSettings, SettingsInForce } from './settingsInForce.ts';
import type { QueuedOrRefused, ShiftSlips } from './shiftSlips.ts';

export interface PrintActionsDeps {
  readonly settings: SettingsInForce;
  readonly queue: PrintQueue<Payload>;
  readonly permission: Pick<ReceiptPermission, 'refusalOf'>;
  readonly questions: Pick<PrinterQuestions, 'choosePrinter'>;
  readonly news: Pick<PrintNews, 'plainNotice'>;
  readonly slips: Pick<ShiftSlips, 'shiftReportNow'>;
  readonly savePdf: SavePdf;
  readonly printers: () => Promise<readonly Printer[]>;
  readonly openFile: Outside['openFile'];
  readonly clock: Pick<Clock, 'now'>;
}

export interface PrintStatusReply {
  readonly ok: true;
  readonly settings: PrinterSettings;
  readonly chosen: boolean;
  readonly effective: Pick<InForce, 'autoPrint' | 'copies' | 'paper' | 'endLines' | 'silent' | 'raw'>;
  readonly printers: readonly Printer[];
  readonly bluetooth: typeof BLUETOOTH_SUPPORT;
  readonly pending: number;
}

export type PrintActionReply = PrintStatusReply | SavedSettings | QueuedOrRefused | SavedPdf | Refusal | { readonly ok: true };

export interface PrintActions {
  /** Handles a request of the print channel, of which only the sender has been checked. */
  handle(request: unknown): Promise<PrintActionReply>;
  menuItems(): readonly MenuItem[];
}

const MAX_PRINT_REQUEST_BYTES = 1_600_000; // characters of its text: the largest receipt and a little more

const refused = (message: string) => ({ ok: false, message }) as const;
const NOT_ALLOWED = refused('Not allowed.');

function labelOf({ mode, deviceName, host, port, share }: InForce): string {
  if (mode === PrintMode.Os) return deviceName;
  return mode === PrintMode.Tcp ? `${host}:${port}` : share;
}

export function createPrintActions(deps: PrintActionsDeps): PrintActions {
  const { settings, queue, permission, questions, news, slips, savePdf, printers, openFile, clock } = deps;

  async function status(): Promise<PrintStatusReply> {
    const listed = await printers();
    const { chosen, autoPrint, copies, paper, endLines, silent, raw } = settings.effective();
    return {
      ok: true,
      settings: settings.fileSettings(),
      chosen,
      effective: { autoPrint, copies, paper, endLines, silent, raw },
      printers: listed,
      bluetooth: BLUETOOTH_SUPPORT,
      pending: queue.pending(),
    };
  }

  /** Opens the file in an editor. Returns an empty text or the system's error message; null when there is no such file. */
  async function openSettingsFile(): Promise<string | null> {
    const file = settings.fileToEdit();
    return file === null ? null : openFile(file);
  }

  function testPrint(): number {
    const inForce = settings.effective();
    const { paper, endLines, cut } = inForce;
    const when = `${new Date(clock.now()).toISOString().slice(0, 16).replace('T', ' ')} UTC`;
    const slip = testSlip({ paper, printerLabel: labelOf(inForce), when });
    const escpos = slip.escpos({ endLines, cut });
    return queue.enqueue(JobKind.Test, { type: 'html', title: 'Test print', html: slip.html, escpos });
  }

  function openDrawer(): QueuedOrRefused {
    if (!drawerTargetOf(settings.effective())) return refused(PrintText.drawerNeedsRaw);
    return { ok: true, jobId: queue.enqueue(JobKind.Drawer, { type: 'drawer' }) };
  }

  async function reprint(id: unknown): Promise<PrintActionReply> {
    const refusal = queue.get(id)?.kind === JobKind.Receipt ? await permission.refusalOf(JobKind.Receipt) : null;
    if (refusal) return refusal;
    const jobId = queue.reprint(id);
    return jobId === null ? refused(PrintText.reprintGone) : { ok: true, jobId };
  }

  async function receiptPdf(html: unknown, name: unknown): Promise<PrintActionReply> {
    if (typeof html !== 'string') return refused(PrintText.pdfNone);
    return (await permission.refusalOf(JobKind.Receipt)) ?? savePdf(html, name);
  }

  function lastReceiptPdf(): Promise<PrintActionReply> {
    const last = queue.last(JobKind.Receipt);
    return receiptPdf(last?.payload.type === 'html' ? last.payload.html : null, `Receipt-${last?.id}`);
  }

  const actions: Readonly<Record<PrintAction, (request: JsonRecord) => PrintActionReply | Promise<PrintActionReply>>> = {
    [PrintAction.Status]: status,
    [PrintAction.SetSettings]: (request) => settings.setSettings(request.settings),
    [PrintAction.OpenSettingsFile]: async () =>
      (await openSettingsFile()) === '' ? { ok: true } : refused('The printer settings file could not be opened.'),
    [PrintAction.Test]: () => ({ ok: true, jobId: testPrint() }),
    [PrintAction.Reprint]: ({ jobId }) => reprint(jobId),
    [PrintAction.Drawer]: openDrawer,
    [PrintAction.ShiftReport]: slips.shiftReportNow,
    [PrintAction.LastReceiptPdf]: lastReceiptPdf,
    [PrintAction.Pdf]: ({ html, name }) => receiptPdf(html, typeof name === 'string' ? name : 'Receipt'),
  };
  const isAction = (action: unknown): action is PrintAction => typeof action === 'string' && Object.hasOwn(actions, action);

  async function handle(request: unknown): Promise<PrintActionReply> {
    const text = isRecord(request) ? quietly(() => JSON.stringify(request)) : undefined;
    if (!isRecord(request) || text === undefined) return NOT_ALLOWED;
    if (text.length > MAX_PRINT_REQUEST_BYTES) return refused('Too large to print.');
    return isAction(request.action) ? actions[request.action](request) : NOT_ALLOWED;
  }

  /** Shows a refusal to the user. A box that he closed himself is not a refusal. */
  async function show(reply: PrintActionReply): Promise<void> {
    if (!reply.ok && 'message' in reply) await news.plainNotice(reply.message);
  }

  async function lastReceiptPdfFromMenu(): Promise<void> {
    const failed = (error: unknown) => refused(error instanceof Error ? error.message : String(error));
    await show(await handle({ action: PrintAction.LastReceiptPdf }).catch(failed));
  }

  return Object.freeze<PrintActions>({
    handle,
    menuItems: () => [
      { label: 'Printer...', run: questions.choosePrinter },
      { label: 'Test print', run: testPrint },
      { label: 'Open cash drawer', run: () => show(openDrawer()) },
      { label: 'Print shift report', run: slips.shiftReportNow },
      { label: 'Save last receipt as PDF...', run: lastReceiptPdfFromMenu },
      { label: 'Open printer settings file', run: openSettingsFile },
    ],
  });
}
