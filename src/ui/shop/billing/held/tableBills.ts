// The bills of one table that was split between guests: 5-A, 5-B and so on. A letter is never given twice as long as its bill is there, so that
// a waiter who carries 5-B to the table brings the right one.

import type { HeldLink } from '../../../base/bills/storedBills.ts';

const BILL_LETTER_COUNT = 26;
const FIRST_LETTER = 'A'.charCodeAt(0);
const TABLE_WORD = /^table\b\s*/i; // a shop that names its tables "Table 5" reads "5-A"

/** From 0: "A" to "Z", then "27". */
export const billLetterAt = (index: number): string =>
  index < BILL_LETTER_COUNT ? String.fromCharCode(FIRST_LETTER + index) : String(index + 1);

/** -1 for a bill without one. */
export function billLetterIndex(letter: string | null): number {
  if (letter === null) return -1;
  if (/^[A-Z]$/.test(letter)) return letter.charCodeAt(0) - FIRST_LETTER;
  const number = Number.parseInt(letter, 10);
  return Number.isNaN(number) ? -1 : number - 1;
}

export function tableBillNameOf(title: string, letter: string | null): string {
  const name = title.trim();
  return letter ? `${name.replace(TABLE_WORD, '') || name}-${letter}` : name;
}

export interface BillLetters {
  /** Of the bill that is being split. */
  readonly kept: string;
  readonly added: readonly string[];
}

/** `others`: the letters of the table's other bills. */
export function allocateBillLetters(own: string | null, others: readonly (string | null)[], newBills: number): BillLetters {
  const free = Math.max(-1, ...others.map(billLetterIndex)) + 1;
  const kept = own || billLetterAt(free);
  const next = Math.max(free, billLetterIndex(kept) + 1);
  return { kept, added: Array.from({ length: newBills }, (_, at) => billLetterAt(next + at)) };
}

export const newSplitGroupId = (now: number, newUuid: () => string): string => `split-${now}-${newUuid().slice(0, 6)}`;

/** `offset`: the index among several bills that are held at once. */
export const nextHoldId = (bills: readonly Pick<HeldLink, 'holdId'>[], now: number, offset = 0): number =>
  Math.max(now, ...bills.map(({ holdId }) => (holdId ?? 0) + 1)) + offset;
