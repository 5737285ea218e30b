// How a weight is typed. Whoever reads it off a scale thinks in kilograms or in grams, so the text can be either; the bill gets the large unit.

import { roundQuantity } from '../../../../rules/rounding.ts';
import { type KeypadKey, keyedText } from '../../../kit/fields/typing/keypadText.ts';

/** In litres and millilitres too: the unit that is written beside it, or a thousandth of that. */
export type WeightUnit = 'kg' | 'g';

export interface WeightEntry {
  readonly text: string;
  readonly unit: WeightUnit;
  /** More digits came than any weight has: somebody scanned the next thing while the scale was still waited for. */
  readonly isCode?: boolean;
}

export const NO_WEIGHT: WeightEntry = Object.freeze({ text: '', unit: 'kg' });

/** In the large unit. */
export const WEIGHT_QUICK_ADDS = Object.freeze([0.1, 0.25, 0.5, 1]);

const WEIGHT_DECIMALS = 3;
const DIGITS = 7;
const GRAMS = 1000;

const written = (quantity: number, unit: WeightUnit) => String(unit === 'g' ? Math.round(quantity * GRAMS) : quantity);

export function editWeightText({ text, unit, isCode = false }: WeightEntry, key: KeypadKey): WeightEntry {
  const isFull = text.replace('.', '').length === DIGITS;
  return {
    text: keyedText(text, key, { decimals: unit === 'g' ? 0 : WEIGHT_DECIMALS, digits: DIGITS }),
    unit,
    isCode: /\d/.test(key) ? isCode || isFull : false,
  };
}

/** In the large unit; 0 as long as nothing is to be weighed. */
export function weightTextToQuantity({ text, unit }: WeightEntry): number {
  const number = Number(text);
  return number > 0 ? roundQuantity(unit === 'g' ? number / GRAMS : number) : 0;
}

export const addToWeightText = (entry: WeightEntry, quantity: number): WeightEntry => ({
  text: written(roundQuantity(weightTextToQuantity(entry) + quantity), entry.unit),
  unit: entry.unit,
});

export function convertWeightText(entry: WeightEntry, unit: WeightUnit): WeightEntry {
  if (unit === entry.unit) return entry;
  const quantity = weightTextToQuantity(entry);
  return { text: quantity > 0 ? written(quantity, unit) : '', unit };
}
