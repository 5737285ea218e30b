// Recognises the refusals for which we can say what to do next, by the server's own words, which were stored with the upload row.

import type { OpenConflict, OutboxRow } from '../../../contracts/outbox.ts';
import { UploadReason } from '../../../contracts/syncProblems.ts';
import { isRecord, parse, parseRecord } from '../../../rules/values.ts';

export interface FoundReason {
  readonly reason: UploadReason;
  readonly orderNo: string | null;
}

/** How a sentence about an online order begins. */
export const orderWords = (orderNo?: string | null) => (orderNo ? `Online order #${orderNo} ` : 'Online order ');

/** The number of the online order may be missing. */
export const ReasonText: Readonly<Record<UploadReason, (orderNo?: string | null) => string>> = Object.freeze({
  [UploadReason.OnlineOrderClosed]: (orderNo) => `${orderWords(orderNo)}was cancelled – bill saved without the order link`,
  [UploadReason.OnlineOrderBilled]: (orderNo) => `${orderWords(orderNo)}was already billed – bill saved without the order link`,
  [UploadReason.PhoneCode]: () => 'Customer phone code was not accepted – click Retry to upload it again',
  [UploadReason.ShiftOpenElsewhere]: () =>
    'An older shift of this user is still open on the server. Close this shift, open Cash Register again and close the old ' +
    'shift it shows, then click Retry. The bills are safe on this computer.',
  [UploadReason.CustomerDeleted]: () =>
    'The customer was deleted on another device – click Retry to add the customer again and upload it',
  [UploadReason.CustomerRefused]: () =>
    'The server refused the customer, who was then discarded here – bring the customer back, then correct the details',
});

/** Tried in this order. */
const WORDS: readonly (readonly [RegExp, UploadReason])[] = [
  [/\bonlineOrderClosed\b/i, UploadReason.OnlineOrderClosed],
  [/\bonlineOrderBilled\b/i, UploadReason.OnlineOrderBilled],
  [/mobileNumberCountryCode|phone code|country code/i, UploadReason.PhoneCode],
  [/already has a shift open/i, UploadReason.ShiftOpenElsewhere],
];

/** Finds the number in "orderNo: 5512" and "order #5512". It must contain a digit, or "order not found" would give order "t". */
const NUMBER_IN_TEXT = /order(?:no| no\.?| #)\W{0,3}(?=\w*\d)(\w+)/i;
const NUMBER_IN_NOTE = /^\s*Online #(\d+)/;

interface Read {
  readonly word: string;
  readonly orderNo: string | null;
}

/** A stored text is the server's message, or its whole reply as JSON. */
function read(stored: string): Read {
  const reply = /^\s*[{[]/.test(stored) ? parse(stored) : null;
  if (!isRecord(reply)) return { word: stored, orderNo: null };
  const orderNo = (isRecord(reply.data) ? reply.data.orderNo : null) ?? reply.orderNo;
  return { word: reply.reason ? String(reply.reason) : stored, orderNo: orderNo == null ? null : String(orderNo) };
}

function noteNumberOf({ payloadJson }: Pick<OutboxRow, 'payloadJson'>): string | null {
  const payload = parseRecord(payloadJson);
  const notes = [payload, payload.salesOrder, payload.order].map((part) => (isRecord(part) ? part.note : null));
  return NUMBER_IN_NOTE.exec(String(notes.find((note) => note != null) ?? ''))?.[1] ?? null;
}

export function uploadReasonOf(
  row: Pick<OutboxRow, 'lastError' | 'payloadJson'>,
  problem: Pick<OpenConflict, 'message'> | null,
): FoundReason | null {
  const texts = [problem?.message, row.lastError].filter((stored) => typeof stored === 'string' && stored !== '') as string[];
  const replies = texts.map(read);
  const reason = replies.map(({ word }) => WORDS.find(([pattern]) => pattern.test(word))?.[1]).find((found) => found);
  if (!reason) return null;
  const told = replies.find(({ orderNo }) => orderNo !== null)?.orderNo ?? null;
  const isOnlineOrder = reason === UploadReason.OnlineOrderClosed || reason === UploadReason.OnlineOrderBilled;
  if (told !== null || !isOnlineOrder) return { reason, orderNo: told };
  return { reason, orderNo: NUMBER_IN_TEXT.exec(texts.join(' '))?.[1] ?? noteNumberOf(row) };
}
