// How a weight is typed. Whoever reads it off a scale thinks in kilograms or in grams, so the text can be either; the bill gets the large unit.

import { roundQuantity } from '../../../../rules/rounding.ts';
import { type KeypadKey, keyedText } from '../../../kit/fields/typing/keypadText.ts';

/** The large or the small unit of the product; for liquids these are litres and millilitres. */
export type WeightUnit = 'kg' | 'g';

export interface WeightEntry {
  readonly text: string;
  readonly unit: WeightUnit;
  /** More digits were entered than a weight has: a product was scanned while the dialog waited for the weight. */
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

/** In the large unit; 0 until a weight is typed. */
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
