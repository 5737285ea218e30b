// How the keys of the pad change the number above it. A PIN is no number: there, the first 0 counts too.

import { plainDigits } from '../../base/plainDigits.ts';

export type KeypadKey = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9' | '.' | 'back' | 'clear';

const TYPED: Readonly<Record<string, KeypadKey>> = { Backspace: 'back', ',': '.', '\u066b': '.' };

const isKeypadKey = (key: string): key is KeypadKey => /^[0-9.]$/.test(key);

/** What a key of the keyboard is on the pad: in many countries the number block has a comma. Null when the pad has no such key. */
export function keypadKeyOf(key: string): KeypadKey | null {
  const plain = TYPED[key] ?? plainDigits(key);
  return plain === 'back' || isKeypadKey(plain) ? plain : null;
}

export interface KeypadRules {
  /** Behind the point: of the money, or 3 of a weight. With 0 there is no point. */
  readonly decimals: number;
  /** Digits in all. */
  readonly digits?: number;
}

export function keyedText(text: string, key: KeypadKey, { decimals, digits = 12 }: KeypadRules): string {
  if (key === 'clear') return '';
  if (key === 'back') return text.slice(0, -1);
  const hasPoint = text.includes('.');
  if (key === '.') return hasPoint || decimals === 0 ? text : `${text || '0'}.`;
  if (hasPoint && text.length - text.indexOf('.') > decimals) return text;
  const next = text === '0' ? key : text + key;
  return next.replace('.', '').length > digits ? text : next;
}
