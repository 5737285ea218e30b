// All dictionaries write the round-off choices in rupees; this file puts the shop's own currency in.

import { symbolPrefix } from './currency.ts';
import { toFixed } from './digits.ts';

const RUPEE = '₹';
const HALF_RUPEE = /₹\s?0[.,]50?(?!\d)/g;
const ONE_RUPEE = /₹\s?1(?![\d.,]*\d)/g;

/** "Nearest ₹0.50" gives "Nearest KD 0.500". */
export function roundOffLabel(label: string, symbol: string | null, decimals: number): string {
  const prefix = symbolPrefix(symbol || RUPEE);
  const half = prefix + toFixed(0.5, Math.max(1, decimals)); // at least one decimal, also in currencies that have none
  return label.replace(HALF_RUPEE, () => half).replace(ONE_RUPEE, () => `${prefix}1`);
}
