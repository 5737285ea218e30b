// The unit in which a product is sold. Shops name their units freely, so kilograms are recognised by common words. A weighed
// product whose unit says that it is counted, as every new product's does, is sold by the kilogram too.

export interface WeightUnitNames {
  /** True when the screen shows its own translations of "kg" and "g". */
  readonly isKg: boolean;
  readonly big: string;
  /** The name of a thousandth of the unit; null when it has none. */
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

/** Whether the unit only says that the goods are counted; knows English words only. */
export const isPieceUnit = (unitName: string): boolean => PIECE_UNIT_WORDS.has(wordOf(unitName));
