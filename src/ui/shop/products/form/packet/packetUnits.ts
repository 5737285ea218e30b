// Packets and shops each write units in their own way. A unit is found by its code, else by any word that means the same.

import type { Unit } from '../../../../../rules/shop/products/optionRecords.ts';

const UNIT_SYNONYMS: readonly ReadonlySet<string>[] = [
  'g gm gms gram grams grm gr',
  'kg kgs kilogram kilograms kilo',
  'mg milligram milligrams',
  'ml millilitre milliliter millilitres milliliters',
  'l ltr ltrs litre liter litres liters lt',
  'pcs pc piece pieces nos no each item unit units',
].map((words) => new Set(words.split(' ')));

const SIZE = /^\s*\d+(?:[.,]\d+)?\s*([A-Za-z]+)\s*\.?\s*$/;

const plain = (word: string) => word.trim().toLowerCase();

/** "g" of "500 g"; empty for "2 x 100g". */
export const unitWordOf = (sizeText: string): string => SIZE.exec(sizeText)?.[1] ?? '';

/** The unit's id as text; empty when the shop has no such unit. */
export function matchPhotoUnit(word: string, units: readonly Unit[]): string {
  const wanted = plain(word);
  if (wanted === '') return '';
  const same = UNIT_SYNONYMS.find((words) => words.has(wanted.replace(/\.$/, '')));
  const isSame = (other: string) => same?.has(plain(other)) === true;
  const found =
    units.find(({ code }) => plain(code) === wanted) ??
    units.find(({ code }) => isSame(code)) ??
    units.find(({ name }) => isSame(name));
  return String(found?.id ?? '');
}
