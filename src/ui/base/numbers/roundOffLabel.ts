// The choices of round-off are written with the rupee in every dictionary; a shop reads them in its own currency.

import { symbolPrefix } from './currency.ts';
import { toFixed } from './digits.ts';

const RUPEE = '₹';
const HALF_RUPEE = /₹\s?0[.,]50?(?!\d)/g;
const ONE_RUPEE = /₹\s?1(?![\d.,]*\d)/g;

/** "Nearest ₹0.50" gives "Nearest KD 0.500". */
export function roundOffLabel(label: string, symbol: string | null, decimals: number): string {
  const prefix = symbolPrefix(symbol || RUPEE);
  const half = prefix + toFixed(0.5, Math.max(1, decimals)); // half a unit is half a unit, also where money has no decimals
  return label.replace(HALF_RUPEE, () => half).replace(ONE_RUPEE, () => `${prefix}1`);
}
