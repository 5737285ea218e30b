// Tells the cashier about prints. Every change of a job is sent to the page. A failure also shows a notice that says that the
// bill is saved, and that leaves keyboard and scanner to the till. Only one notice is open at a time, because a printer without
// paper fails for every bill of the queue.

import type { StorageSnapshot } from '../../contracts/pageStorage.ts';
import { FailReason, JobKind, JobState, type PrintJobStatus, SkipReason } from '../../contracts/printing.ts';
import { quietly } from '../../core/quietly.ts';
import type { BoxOptions } from '../../platform/index.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import { failText, printButtonIn, printLang, printTextIn } from '../../rules/printing/printTexts.ts';
import type { AppDialogs } from '../appDialogs.ts';

export interface PrintNewsDeps {
  readonly dialogs: Pick<AppDialogs, 'box'>;
  readonly sendStatus: (status: PrintJobStatus) => void;
  readonly getKv: () => StorageSnapshot;
  /** Prints a kept job once more; null when it is no longer kept. */
  readonly reprint: (id: number) => number | null;
  /** False: only statuses are sent. */
  readonly nativeNotices: boolean;
}

export type JobNews = Omit<PrintJobStatus, 'message' | 'canReprint'>;

export interface PrintNews {
  onStatus(news: JobNews): void;
  /** For a print that never became a job of the queue. */
  skipped(kind: JobKind, reason: SkipReason): void;
  failedReceipt(auto: boolean): void;
  plainNotice(message: string): Promise<void>;
}

const REPRINT = 1;

function messageOf({ state, reason }: JobNews): string | null {
  if (reason === SkipReason.NoPermission) return PrintText.noReprint;
  return state === JobState.Failed && reason !== null ? failText(reason) : null;
}

export function createPrintNews({ dialogs, sendStatus, getKv, reprint, nativeNotices }: PrintNewsDeps): PrintNews {
  let noticeOpen = false;

  /** The index of the pressed button; 0 is "Close". Never fails. */
  async function box(type: BoxOptions['type'], message: string, canReprint = false): Promise<number> {
    if (!nativeNotices) return 0;
    const lang = quietly(getKv)?.posLanguage;
    const buttons = [printButtonIn(lang, 'close'), ...(canReprint ? [printButtonIn(lang, 'reprint')] : [])];
    const text = { message: printTextIn(lang, message), rtl: printLang(lang) === 'ar' };
    return dialogs.box(null, { type, ...text, buttons, defaultId: 0, cancelId: 0 }).catch(() => 0);
  }

  const plainNotice = async (message: string) => void (await box('info', message));

  async function notice({ id, message, canReprint }: PrintJobStatus): Promise<void> {
    if (noticeOpen) return;
    noticeOpen = true;
    const answer = await box('warning', message ?? failText(FailReason.IoError), canReprint);
    noticeOpen = false;
    if (answer === REPRINT && reprint(id) === null) await plainNotice(PrintText.reprintGone);
  }

  function onStatus(news: JobNews): void {
    const isFailed = news.state === JobState.Failed;
    const canReprint = isFailed && news.id !== 0 && news.kind !== JobKind.Drawer;
    const status: PrintJobStatus = { ...news, message: messageOf(news), canReprint };
    quietly(() => sendStatus(status)); // the page may be gone
    if (isFailed && news.reason !== FailReason.Cancelled) notice(status);
  }

  return Object.freeze<PrintNews>({
    onStatus,
    skipped: (kind, reason) =>
      onStatus({ id: 0, kind, state: JobState.Skipped, attempt: 0, reason, auto: reason !== SkipReason.NoPermission }),
    failedReceipt: (auto) =>
      onStatus({ id: 0, kind: JobKind.Receipt, state: JobState.Failed, attempt: 0, reason: FailReason.IoError, auto }),
    plainNotice,
  });
}
