// What both ways to send a receipt have in common: one send at a time, and a bill that only this computer has is not sent but named as such.

import type { Log } from '../../../../contracts/log.ts';
import type { OrderCalls } from '../../../base/api/orders.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { findCloudId, type SentBill } from './cloudBill.ts';

/** Why nothing was sent: a text of the screens, or the words of whoever refused. */
export type SendProblem = TextKey | 'desktop.chipNotUploadedYet' | { readonly words: string };

export interface SendingDeps {
  readonly orders: OrderCalls;
  readonly log: Log;
}

export interface SendingOf<Reply> {
  readonly bill: SentBill;
  readonly send: (salesOrderId: number) => Promise<Reply>;
  /** Where the refusal has no words. */
  readonly failed: TextKey;
}

export type Sent<Reply> = { readonly reply: Reply } | { readonly problem: SendProblem };

export async function sendReceipt<Reply>(
  { orders, log }: SendingDeps,
  { bill, send, failed }: SendingOf<Reply>,
): Promise<Sent<Reply>> {
  try {
    const salesOrderId = await findCloudId(bill, orders.getSalesOrder);
    if (salesOrderId === null) return { problem: 'desktop.chipNotUploadedYet' };
    return { reply: await send(salesOrderId) };
  } catch (error) {
    log('receipt.notSent', { error: String(error) });
    const words = error instanceof Error ? error.message : '';
    return { problem: words === '' ? failed : { words } };
  }
}
