// What a number field makes of what is typed or pasted. The browser's own number field answers with an empty text to what it can't
// read, counts up under a turning mouse wheel and shows no grouped amounts; this one takes a price as it stands in any message. What a
// mark means is often known only three digits later, so what is typed sign by sign is read as a whole each time, as if it were pasted.

import type { AmountStyle } from '../../base/amountStyle.ts';
import { plainDigits } from '../../base/plainDigits.ts';

/**
 * `count`: pieces, days. `weight`: at the counter, `stock`: what lies on the shelves, up to tons.
 * `measure`: percentages, millimetres.
 */
export type NumberKind = 'money' | 'count' | 'weight' | 'stock' | 'measure';

export interface NumberRules {
  /** What is typed behind them counts for nothing: 2.7 pieces are 2, and without their point they were 27. */
  readonly decimals?: number;
  /** Nobody has a thousand of these: any mark is the point. */
  readonly isSmall?: boolean;
  readonly point?: AmountStyle['point'];
}

/** A number that is being typed. */
export interface Typing {
  /** As it stands in the field: digits and one point. */
  readonly number: string;
  /** As it was typed: "2," stands there as "2.", and becomes 2000. */
  readonly signs: string;
}

const WEIGHT_DECIMALS = 3; // to the gram
const GROUPED = /^[1-9]\d*(?:[.,]\d{2,3})*[.,]\d{3}$/;

/** The point that means nothing else: on Arabic keyboards, and here for each that is known to be one. */
export const SURE_POINT = '\u066b';

export const NOTHING_TYPED: Typing = Object.freeze({ number: '', signs: '' });

export function rulesOf(kind: NumberKind, { decimals, point }: AmountStyle): NumberRules {
  if (kind === 'money') return { decimals, point };
  if (kind === 'count') return { decimals: 0 };
  if (kind === 'stock') return { decimals: WEIGHT_DECIMALS, point };
  return kind === 'weight' ? { decimals: WEIGHT_DECIMALS, isSmall: true } : { isSmall: true };
}

/** The number as digits and one point, as far as it is typed ("12."), or null: not a number, the field keeps what it had. */
export function typedNumber(typed: string, rules: NumberRules = {}): string | null {
  const text = plainDigits(typed)
    .replace(/[\u2066-\u2069\u200e\u200f]/g, '')
    .trim();
  const marks = text.replace(/[^0-9.,\u066b]/g, '');
  const at = pointIn(marks, rules);
  if (marks === '' && !/^[-−]?$/.test(text)) return null;
  const number =
    at < 0 ? digitsIn(marks) : `${digitsIn(marks.slice(0, at))}.${digitsIn(marks.slice(at)).slice(0, rules.decimals)}`;
  return /^[-−]/.test(text) ? `-${number}` : number;
}

const digitsIn = (marks: string) => marks.replace(/\D/g, '');

/** Where the decimals begin; -1 when all marks only group the digits. */
function pointIn(marks: string, rules: NumberRules): number {
  const sure = marks.indexOf(SURE_POINT);
  const first = marks.search(/[.,]/);
  if (sure >= 0 || first < 0 || rules.isSmall) return sure >= 0 ? sure : first;
  const last = marks.search(/[.,]\d*$/);
  const isOther = marks[last] !== marks[first];
  if (isOther && GROUPED.test(marks.slice(0, last))) return last; // "1.250,50"
  return GROUPED.test(marks) && (first < last || mayGroup(marks[first]!, rules)) ? -1 : first;
}

/** Whether a mark before three digits groups them. Money of two decimals never has three, so there the comma of all screens does. */
export function mayGroup(mark: string, { decimals, point = '.' }: NumberRules): boolean {
  if (decimals === 0) return true;
  return decimals === 3 ? mark !== point : mark === ',' || point === ',';
}

/** A number that nobody types has its point where it belongs. */
export const standing = (number: string): Typing => ({ number, signs: number.replace('.', SURE_POINT) });

/** `text`: the number as it stood there, with what was typed behind it or changed in it. Null when it is none any more. */
export function typedOn(before: Typing, text: string, rules: NumberRules): Typing | null {
  const { number: stood } = before;
  const signs = text.startsWith(stood) ? before.signs + text.slice(stood.length) : text.replace('.', pointOf(before));
  const number = typedNumber(signs, rules);
  if (number === null) return null;
  return number.includes('.') ? { number, signs } : standing(number);
}

/** As it was typed, if that is known. */
function pointOf({ number, signs }: Typing): string {
  if (!number.includes('.')) return '.';
  return (signs.length === number.length && signs[number.indexOf('.')]) || SURE_POINT;
}

export interface Steps {
  readonly step: number;
  readonly min?: number | undefined;
  readonly max?: number | undefined;
}

/** One step up (1) or down (-1), within the bounds, without the crumbs of binary fractions. */
export function stepped(text: string, by: 1 | -1, { step, min = -Infinity, max = Infinity }: Steps): string {
  const now = Number(text) || 0;
  const decimals = Math.max(decimalsOf(String(now)), decimalsOf(String(step)));
  return String(Math.min(max, Math.max(min, Number((now + by * step).toFixed(decimals)))));
}

const decimalsOf = (number: string) => number.split('.')[1]?.length ?? 0;
