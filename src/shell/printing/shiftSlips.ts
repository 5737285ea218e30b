// Prints the shift report from the main process, without a page: when a shift closes, and whenever somebody asks for it.

import type { Clock } from '../../contracts/clock.ts';
import { FailReason, JobKind } from '../../contracts/printing.ts';
import type { DesktopRequest } from '../../contracts/requests.ts';
import type { PrintQueue } from '../../core/printing/printQueue.ts';
import {
  missingFiguresText,
  printedAtText,
  shiftReportDocOf,
  shiftReportEscPos,
  shiftReportHtml,
} from '../../core/printing/slips/shiftReport.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import { isRecord } from '../../rules/values.ts';
import type { PrintingDeps } from '../mainPrinting.ts';
import type { Payload } from './printJob.ts';
import type { InForce } from './settingsInForce.ts';

export interface ShiftSlipsDeps {
  readonly queue: Pick<PrintQueue<Payload>, 'enqueue'>;
  readonly effective: () => InForce;
  readonly rpcCall: PrintingDeps['rpcCall'] | null;
  readonly clock: Pick<Clock, 'now'>;
}

export type QueuedOrRefused = { readonly ok: true; readonly jobId: number } | { readonly ok: false; readonly message: string };

export interface ShiftSlips {
  /** `closeBody`: the request that closed the shift. Null when the detail shows no shift. */
  printShift(detail: unknown, closeBody?: unknown): number | null;
  shiftReportNow(): Promise<QueuedOrRefused>;
}

export const SHIFT_DETAIL_REQ: DesktopRequest = Object.freeze({ method: 'GET', url: '/v3/Shift/GetActiveDetail' });
/** The same request for the figures stored on this computer. It is always answered before the next request is read. */
export const STORED_SHIFT_REQ: DesktopRequest = Object.freeze({ ...SHIFT_DETAIL_REQ, params: { storedOnly: true } });

function zoneOf(detail: unknown): string | null {
  if (!isRecord(detail)) return null;
  const zone = (isRecord(detail.shift) ? detail.shift.desktopTimeZone : null) ?? detail.desktopTimeZone;
  return typeof zone === 'string' ? zone : null;
}

export function createShiftSlips({ queue, effective, rpcCall, clock }: ShiftSlipsDeps): ShiftSlips {
  function printShift(detail: unknown, closeBody?: unknown): number | null {
    const printedAt = printedAtText(clock.now(), zoneOf(detail));
    const document = shiftReportDocOf(detail, { closeBody, printedAt, closedAt: printedAt }); // printed at the close
    if (!document) return null;
    const { paper, endLines, cut } = effective();
    const escpos = shiftReportEscPos(document, { paper, endLines, cut });
    return queue.enqueue(JobKind.Shift, { type: 'html', title: 'Shift report', html: shiftReportHtml(document), escpos });
  }

  return Object.freeze<ShiftSlips>({
    printShift,
    async shiftReportNow() {
      if (!rpcCall) return { ok: false, message: PrintText[FailReason.NotConfigured] };
      const reply = await rpcCall(SHIFT_DETAIL_REQ).catch(() => null);
      const detail = reply?.ok ? reply.data : null;
      const jobId = printShift(detail);
      return jobId === null ? { ok: false, message: missingFiguresText(detail) ?? PrintText.noOpenShift } : { ok: true, jobId };
    },
  });
}
