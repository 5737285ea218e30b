// Decides who may print a receipt. Right after a sale everybody may, because a torn or second copy is daily work. Later it is a
// reprint, which can be used to take money out of the till, so the signed-in person needs a right. When the right can't be
// checked, the answer is no.

import type { Clock } from '../../contracts/clock.ts';
import { type JobKind, SkipReason } from '../../contracts/printing.ts';
import type { DesktopRequest } from '../../contracts/requests.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import { isRecord } from '../../rules/values.ts';
import type { PrintingDeps } from '../mainPrinting.ts';
import type { PrintNews } from './printNews.ts';

export interface ReceiptPermissionDeps {
  /** Null: every receipt may be printed. */
  readonly rpcCall: PrintingDeps['rpcCall'] | null;
  readonly news: Pick<PrintNews, 'skipped'>;
  readonly clock: Pick<Clock, 'elapsed'>;
}

export interface Refusal {
  readonly ok: false;
  readonly code: string;
  readonly message: string;
}

export interface ReceiptPermission {
  /** Called when a bill was saved on this computer. */
  billSaved(): void;
  /** Null when the receipt may be printed. A refusal is also reported to the page. */
  refusalOf(kind: JobKind): Promise<Refusal | null>;
}

export const FRESH_BILL_MS = 60 * 60_000;
export const REPRINT_CHECK_REQ: DesktopRequest = Object.freeze({ method: 'GET', url: '/v1/Desktop/Permission/BillReprint' });

export function createReceiptPermission({ rpcCall, news, clock }: ReceiptPermissionDeps): ReceiptPermission {
  let lastBillAt = Number.NEGATIVE_INFINITY; // after a restart, no bill counts as new

  async function mayReprint(): Promise<boolean> {
    if (!rpcCall) return true;
    const reply = await rpcCall(REPRINT_CHECK_REQ).catch(() => null);
    return reply?.ok === true && isRecord(reply.data) && reply.data.allowed === true;
  }

  return Object.freeze<ReceiptPermission>({
    billSaved() {
      lastBillAt = clock.elapsed();
    },
    async refusalOf(kind) {
      if (clock.elapsed() - lastBillAt <= FRESH_BILL_MS || (await mayReprint())) return null;
      news.skipped(kind, SkipReason.NoPermission);
      return { ok: false, code: 'NO_PERMISSION', message: PrintText.noReprint };
    },
  });
}
