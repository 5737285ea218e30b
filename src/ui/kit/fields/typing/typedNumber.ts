// Reads the text that is typed or pasted into a number field. The browser's own number field returns an empty text for what it can't read,
// changes its value when the mouse wheel turns, and shows no digit groups; this one accepts a price as it stands in any message. Often only
// the digits after a comma tell what it means, so the whole text is read again after every key, as if it had been pasted.

import type { AmountStyle } from '../../base/amountStyle.ts';
import { plainDigits } from '../../base/plainDigits.ts';

/**
 * `count`: pieces, days. `weight`: at the counter, `stock`: what lies on the shelves, up to tons.
 * `measure`: percentages, millimetres.
 */
export type NumberKind = 'money' | 'count' | 'weight' | 'stock' | 'measure';

export interface NumberRules {
  /** Further decimals are ignored: 2.7 pieces become 2, while dropping only the point would make 27. */
  readonly decimals?: number;
  /** True for values that never reach a thousand, so that any point or comma is the decimal point. */
  readonly isSmall?: boolean;
  readonly point?: AmountStyle['point'];
}

/** A number that is being typed. */
export interface Typing {
  /** As the field shows it: digits and one decimal point. */
  readonly number: string;
  /** The text as it was typed: the field shows "2," as "2.", but three further digits make it 2000. */
  readonly signs: string;
}

const WEIGHT_DECIMALS = 3; // to the gram
const GROUPED = /^[1-9]\d*(?:[.,]\d{2,3})*[.,]\d{3}$/;

/** The decimal point of Arabic keyboards, which can mean nothing else. Also stands for any other point that is known to be decimal. */
export const SURE_POINT = '\u066b';

export const NOTHING_TYPED: Typing = Object.freeze({ number: '', signs: '' });

export function rulesOf(kind: NumberKind, { decimals, point }: AmountStyle): NumberRules {
  if (kind === 'money') return { decimals, point };
  if (kind === 'count') return { decimals: 0 };
  if (kind === 'stock') return { decimals: WEIGHT_DECIMALS, point };
  return kind === 'weight' ? { decimals: WEIGHT_DECIMALS, isSmall: true } : { isSmall: true };
}

/** The number as digits and one point, as far as it is typed ("12."). Null for other text; the field then keeps its old value. */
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

/** The position of the decimal point; -1 when all points and commas only separate groups of digits. */
function pointIn(marks: string, rules: NumberRules): number {
  const sure = marks.indexOf(SURE_POINT);
  const first = marks.search(/[.,]/);
  if (sure >= 0 || first < 0 || rules.isSmall) return sure >= 0 ? sure : first;
  const last = marks.search(/[.,]\d*$/);
  const isOther = marks[last] !== marks[first];
  if (isOther && GROUPED.test(marks.slice(0, last))) return last; // "1.250,50"
  return GROUPED.test(marks) && (first < last || mayGroup(marks[first]!, rules)) ? -1 : first;
}

/**
 * True when a mark before three digits may separate groups. Amounts in currencies with two decimals never have three, so there a comma
 * does, as on all screens.
 */
export function mayGroup(mark: string, { decimals, point = '.' }: NumberRules): boolean {
  if (decimals === 0) return true;
  return decimals === 3 ? mark !== point : mark === ',' || point === ',';
}

/** A number that was not typed: its point is always the decimal point. */
export const standing = (number: string): Typing => ({ number, signs: number.replace('.', SURE_POINT) });

/** `text` is the number as it was shown, with something typed after it or changed within it. Null when it is no longer a number. */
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

/** One step up (1) or down (-1), within the limits and without the rounding errors of binary fractions. */
export function stepped(text: string, by: 1 | -1, { step, min = -Infinity, max = Infinity }: Steps): string {
  const now = Number(text) || 0;
  const decimals = Math.max(decimalsOf(String(now)), decimalsOf(String(step)));
  return String(Math.min(max, Math.max(min, Number((now + by * step).toFixed(decimals)))));
}

const decimalsOf = (number: string) => number.split('.')[1]?.length ?? 0;
