// What a number field makes of what is typed or pasted. The browser's own number field answers with an empty text to what it can't
// read, counts up under a turning mouse wheel and shows no grouped amounts; this one takes a price as it stands in any message.

import { plainDigits } from '../../base/plainDigits.ts';

export interface NumberRules {
  /** Pieces, days, money without decimals: a point can't be typed. */
  readonly whole?: boolean | undefined;
  /** Nobody weighs a thousand kilograms at a counter: any mark is the point. */
  readonly weight?: boolean | undefined;
}

export interface NumberTyping {
  /** What stands there now is a number, whatever was typed before. */
  begin(): void;
  /** As `typedNumber`, for a text that grows sign by sign. */
  read(typed: string, rules?: NumberRules): string | null;
}

const GROUPED = /^[1-9]\d{0,2}(?:[.,]\d{3})+$/;

/** The number as digits and one point, as far as it is typed ("12."), or null: not a number, the field keeps what it had. */
export function typedNumber(typed: string, { whole = false, weight = false }: NumberRules = {}): string | null {
  const text = plainDigits(typed)
    .replace(/[\u2066-\u2069\u200e\u200f]/g, '')
    .replace(/\u066b/g, '.')
    .trim();
  const marks = text.replace(/[^0-9.,]/g, '');
  const isGrouped = whole && GROUPED.test(marks);
  const number = weight ? firstPointOnly(marks.replaceAll(',', '.')) : withPoint(isGrouped ? marks.replace(/[.,]/g, '') : marks);
  if (number === '' ? text !== '' && text !== '-' : whole && number.includes('.')) return null;
  return /^[-−]/.test(text) ? `-${number}` : number;
}

/** "2," stands there as "2.", and may still become 2,000. */
export function createNumberTyping(): NumberTyping {
  let isComma = false;
  return Object.freeze<NumberTyping>({
    begin() {
      isComma = false;
    },
    read(typed, rules) {
      const text = isComma ? typed.replace('.', ',') : typed;
      const number = typedNumber(text, rules);
      if (number !== null) isComma = number.includes('.') && !text.includes('.');
      return number;
    },
  });
}

/** Takes out what only groups the digits. Of two kinds of marks the later one is the decimal point. */
function withPoint(marks: string): string {
  const comma = marks.lastIndexOf(',');
  const point = marks.lastIndexOf('.');
  if (comma >= 0 && point >= 0) {
    const at = Math.max(comma, point);
    return `${marks.slice(0, at).replace(/[.,]/g, '')}.${marks.slice(at + 1)}`;
  }
  if (comma >= 0) {
    const grouped = /^[1-9]\d{0,2}(,\d{2,3})*,\d{3}$/.test(marks);
    return grouped ? marks.replaceAll(',', '') : firstPointOnly(marks.replaceAll(',', '.')); // some keyboards have no other point
  }
  return /^[1-9]\d{0,2}(\.\d{3}){2,}$/.test(marks) ? marks.replaceAll('.', '') : firstPointOnly(marks);
}

const firstPointOnly = (text: string) => text.replace(/(?<=\..*)\./g, '');

export interface Steps extends NumberRules {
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
