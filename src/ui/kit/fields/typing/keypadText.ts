// How the buttons of the keypad change the number above them. A PIN is not a number: a leading 0 counts there.

import type { AmountStyle } from '../../base/amountStyle.ts';
import { plainDigits } from '../../base/plainDigits.ts';
import { mayGroup, NOTHING_TYPED, SURE_POINT, standing, typedOn } from './typedNumber.ts';

export type KeypadKey = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9' | '.' | 'back' | 'clear';

const TYPED: Readonly<Record<string, KeypadKey>> = { Backspace: 'back', ',': '.', '\u066b': '.' };

const MOST_DIGITS = 12;

const isKeypadKey = (key: string): key is KeypadKey => /^[0-9.]$/.test(key);

/** The button that a key of the keyboard stands for; in many countries one of them is a comma. Null when the keypad has no such button. */
export function keypadKeyOf(key: string): KeypadKey | null {
  const plain = TYPED[key] ?? plainDigits(key);
  return plain === 'back' || isKeypadKey(plain) ? plain : null;
}

/** A comma typed on the keyboard may only separate groups of digits; the keypad's own point is always a decimal point. */
export type AmountKey = KeypadKey | ',';

/** Like `keypadKeyOf`, for money: points and commas are read as the currency and the cashier's language use them. */
export function amountKeyOf(key: string, style: AmountStyle): AmountKey | null {
  const onPad = keypadKeyOf(key);
  return onPad === '.' && key !== SURE_POINT && mayGroup(key, style) ? ',' : onPad;
}

export interface KeypadRules {
  /** The allowed decimals: those of the money, or 3 for a weight. Further digits are ignored. */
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
  /**
   * The keys as they were typed. Null for an amount that was filled in by the program, which the first digit then replaces: otherwise
   * typing 500 after "Cash" would extend the amount.
   */
  readonly signs: string | null;
}

/** The keypad reads amounts in the same way as a field. */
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
