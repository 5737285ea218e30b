// How the buttons of the pad change the number above it. A PIN is no number: there, the first 0 counts too.

import type { AmountStyle } from '../../base/amountStyle.ts';
import { plainDigits } from '../../base/plainDigits.ts';
import { mayGroup, NOTHING_TYPED, SURE_POINT, standing, typedOn } from './typedNumber.ts';

export type KeypadKey = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9' | '.' | 'back' | 'clear';

const TYPED: Readonly<Record<string, KeypadKey>> = { Backspace: 'back', ',': '.', '\u066b': '.' };

const MOST_DIGITS = 12;

const isKeypadKey = (key: string): key is KeypadKey => /^[0-9.]$/.test(key);

/** What a key of the keyboard is on the pad: in many countries the number block has a comma. Null when the pad has no such button. */
export function keypadKeyOf(key: string): KeypadKey | null {
  const plain = TYPED[key] ?? plainDigits(key);
  return plain === 'back' || isKeypadKey(plain) ? plain : null;
}

/** A comma of the keyboard may only group what follows; the pad's own point is one. */
export type AmountKey = KeypadKey | ',';

/** As `keypadKeyOf`, for money: an amount is typed as its currency and the cashier's language write it. */
export function amountKeyOf(key: string, style: AmountStyle): AmountKey | null {
  const onPad = keypadKeyOf(key);
  return onPad === '.' && key !== SURE_POINT && mayGroup(key, style) ? ',' : onPad;
}

export interface KeypadRules {
  /** Behind the point: of the money, or 3 of a weight. More are left out. */
  readonly decimals: number;
  /** Digits in all. */
  readonly digits?: number;
}

export function keyedText(text: string, key: KeypadKey, { decimals, digits = MOST_DIGITS }: KeypadRules): string {
  if (key === 'clear') return '';
  if (key === 'back') return text.slice(0, -1);
  const hasPoint = text.includes('.');
  if (key === '.') return hasPoint ? text : `${text || '0'}.`;
  if (hasPoint && text.length - text.indexOf('.') > decimals) return text;
  const next = text === '0' ? key : text + key;
  return next.replace('.', '').length > digits ? text : next;
}

/** An amount on the pad. */
export interface AmountEntry {
  readonly entry: string;
  /** As it was typed. Null for an amount that nobody typed, which the first digit replaces: who taps "Cash" and types 500 got 500. */
  readonly signs: string | null;
}

/** Money reads on the pad as it does in a field. */
export function keyedAmount(before: AmountEntry, key: AmountKey, { decimals }: Pick<KeypadRules, 'decimals'>): AmountEntry {
  const { entry, signs } = before;
  if (key === 'clear') return { entry: '', signs: '' };
  const stood = signs !== null ? { number: entry, signs } : key === 'back' ? standing(entry) : NOTHING_TYPED;
  const text = key === 'back' ? entry.slice(0, -1) : stood.number + key;
  const next = typedOn(stood, text, { decimals });
  if (next === null || next.number.replace('.', '').length > MOST_DIGITS) return { entry: stood.number, signs: stood.signs };
  const shown = next.number.replace(/^0+(?=\d)/, '').replace(/^\./, '0.');
  return { entry: shown, signs: shown.includes('.') ? next.signs : shown };
}
