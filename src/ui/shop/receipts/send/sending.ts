// What both ways to send a receipt share. The cloud can only send a bill that it has, so one that waits is uploaded first; when that fails,
// the user is told so.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { OrderCalls } from '../../../base/api/orders.ts';
import { isUnanswered } from '../../../base/api/refusal.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { findCloudId, type SentBill } from './cloudBill.ts';

export interface SendingDeps {
  readonly orders: OrderCalls;
  /** Uploads everything at once: uploads pause while somebody types, and an address was just typed. */
  readonly uploadNow: () => Promise<unknown>;
  readonly timers: Pick<Timers, 'setTimeout'>;
  readonly log: Log;
}

export interface SendingOf<Reply> {
  readonly bill: SentBill;
  readonly send: (salesOrderId: number) => Promise<Reply>;
  /** The text for a refusal without words of its own. */
  readonly failed: TextKey;
}

export type Sent<Reply> = { readonly reply: Reply } | { readonly problem: Said };

const UPLOAD_WAIT_MS = 10_000; // all waiting bills are uploaded with it, and after a day without internet there are hundreds

export async function sendReceipt<Reply>(
  { orders, uploadNow, timers, log }: SendingDeps,
  { bill, send, failed }: SendingOf<Reply>,
): Promise<Sent<Reply>> {
  try {
    const find = () => findCloudId(bill, orders.getSalesOrder);
    const uploaded = () =>
      Promise.race([uploadNow(), new Promise((done) => timers.setTimeout(() => done(null), UPLOAD_WAIT_MS))]);
    const salesOrderId = (await find()) ?? (await uploaded().then(find));
    if (salesOrderId === null) return { problem: 'desktop.chipNotUploadedYet' };
    return { reply: await send(salesOrderId) };
  } catch (error) {
    log('receipt.notSent', { error: String(error) });
    return { problem: isUnanswered(error) ? 'payment.receiptMaybeSent' : saidBy(error, failed) };
  }
}
