// The keypad for the quantity of a line. It opens with the line's quantity, and the first digit replaces that: to turn 1 into 5, a cashier presses 5.

import { roundQuantity } from '../../../../rules/rounding.ts';
import { type KeypadKey, keyedText } from '../../../kit/fields/typing/keypadText.ts';

export interface QuantityPad {
  readonly text: string;
  /** False as long as the text is the line's own quantity. */
  readonly isTyped: boolean;
}

export const QUICK_QUANTITIES = Object.freeze([1, 2, 5, 10, 25]);

const DECIMALS = 3;

export const padWith = (quantity: number): QuantityPad => ({ text: String(roundQuantity(quantity)), isTyped: false });

export const quickQuantity = (quantity: number): QuantityPad => ({ text: String(quantity), isTyped: true });

export function keyedQuantity({ text, isTyped }: QuantityPad, key: KeypadKey, byWeight: boolean): QuantityPad {
  const before = isTyped || key === 'back' ? text : '';
  if (key === '.' && before === '') return { text: '.', isTyped: true };
  return { text: keyedText(before, key, { decimals: byWeight ? DECIMALS : 0, digits: Infinity }), isTyped: true };
}

/** Null when the quantity stays as it was. */
export function typedQuantity({ text, isTyped }: QuantityPad, byWeight: boolean): number | null {
  const quantity = Number(text);
  if (!isTyped || !(quantity > 0)) return null;
  return byWeight ? roundQuantity(quantity) : Math.round(quantity);
}
