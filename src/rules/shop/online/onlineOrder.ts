// The online order that a bill belongs to. Its code is typed and pasted by people, and older bills name the order in their note only.

import type { BillBody } from '../../../contracts/records.ts';
import { isRecord, type JsonRecord, text } from '../../values.ts';

/** The words after "Online order #N" end the refusal: the cashier must know that nothing was saved. */
const ALREADY_BILLED = ' is already billed. This bill was NOT saved. Clear the cart to start a new bill.';
const NOTE_TAG = /^\s*Online #(\d{1,9})(?=$|\s|·)/;

const positiveInteger = (value: unknown): number | null => {
  const number = Number(value);
  return Number.isInteger(number) && number > 0 ? number : null;
};

/** Codes of online orders are read out, typed and pasted: letter case, blanks and dashes don't count. */
export function normalizeOrderCode(code: unknown): string {
  return String(code ?? '')
    .toUpperCase()
    .replace(/[\s\-–—_]+/g, '');
}

export function onlineOrderIdOf(bill: BillBody): number | null {
  return positiveInteger(bill.onlineOrderId);
}

/** The order number that the online-order screen writes at the start of the note. */
export function noteOrderNoOf(bill: BillBody): number | null {
  return positiveInteger(NOTE_TAG.exec(String(bill.note ?? ''))?.[1]);
}

/** What became of the online order that a saved bill names. */
export const OnlineOrderLink = Object.freeze({
  Linked: 'linked',
  AlreadyBilled: 'alreadyBilled',
  AlreadyClosed: 'alreadyClosed',
  NoPermission: 'noPermission',
  NotFound: 'notFound',
});
export type OnlineOrderLink = (typeof OnlineOrderLink)[keyof typeof OnlineOrderLink];

/** As the server answers it with the bill; null when it says nothing of it. */
export function onlineOrderLinkIn(reply: JsonRecord): OnlineOrderLink | null {
  const { data, salesOrder } = reply;
  const [inData, inOrder] = [data, salesOrder].map((part) => (isRecord(part) ? part.onlineOrderLink : null));
  const link = text(reply.onlineOrderLink ?? inData ?? inOrder);
  return Object.values(OnlineOrderLink).find((known) => known === link) ?? null;
}

export function alreadyBilledText(orderNo: number | null): string {
  const order = orderNo !== null && orderNo > 0 ? `Online order #${orderNo}` : 'This online order';
  return order + ALREADY_BILLED;
}
