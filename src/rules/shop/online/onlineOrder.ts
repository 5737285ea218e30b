// Finds the online order that a bill belongs to. Order codes are typed and pasted by people, and older bills name their order
// only in the note.

import type { BillBody } from '../../../contracts/records.ts';
import { isRecord, type JsonRecord, text } from '../../values.ts';

/** Ends the refusal after "Online order #N". It must say that nothing was saved. */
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

/** The server's result for the online order that a saved bill names. */
export const OnlineOrderLink = Object.freeze({
  Linked: 'linked',
  AlreadyBilled: 'alreadyBilled',
  AlreadyClosed: 'alreadyClosed',
  NoPermission: 'noPermission',
  NotFound: 'notFound',
});
export type OnlineOrderLink = (typeof OnlineOrderLink)[keyof typeof OnlineOrderLink];

/** Read from the server's answer to the bill; null when the answer doesn't mention the order. */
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
