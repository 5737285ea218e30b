// In what a product is sold. Shops name their units as they like, so kilograms are known by their words; a weighed product that is said to be
// counted, as every new one is, goes by the kilogram too.

export interface WeightUnitNames {
  /** Named by the screen's own language. */
  readonly isKg: boolean;
  readonly big: string;
  /** A thousandth of it; null when nobody weighs in that. */
  readonly small: string | null;
}

const KILOGRAMS = new Set(['kg', 'kgs', 'kilogram', 'kilograms', 'kilo', 'pcs', 'pc', 'item', 'items', 'nos', 'each']);
const LITRES = new Set(['l', 'lt', 'ltr', 'ltrs', 'litre', 'litres', 'liter', 'liters']);
const PIECE_UNIT_WORDS = new Set(['item', 'items', 'pcs', 'pc', 'piece', 'pieces', 'nos', 'no', 'each', 'unit', 'units']);

const wordOf = (unitName: string | null) => unitName?.trim().toLowerCase() ?? '';

export function weightUnitOf(unitName: string | null): WeightUnitNames {
  const word = wordOf(unitName);
  if (word === '' || KILOGRAMS.has(word)) return { isKg: true, big: 'kg', small: 'g' };
  if (LITRES.has(word)) return { isKg: false, big: 'L', small: 'ml' };
  return { isKg: false, big: unitName?.trim() ?? '', small: null };
}

/** Whether the unit only says that the goods are counted, in English words. */
export const isPieceUnit = (unitName: string): boolean => PIECE_UNIT_WORDS.has(wordOf(unitName));
