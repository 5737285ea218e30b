// How many decimals the shop's money has. Everything that rounds asks here at each use, so a changed setting holds from the
// next bill on. Shops that never saved the number are told by their currency, which some saved as a symbol.

import type { EntityRepo } from '../../../contracts/entities.ts';
import { settingValueOf } from '../../db/records/settings.ts';
import { noteLoss } from '../../quietly.ts';

export const DECIMAL_PLACES_SETTING = 'GENERAL.DECIMALPLACES';
export const CURRENCY_SETTING = 'GENERAL.CURRENCYSYMBOL';
const THREE_DECIMAL_CODES: ReadonlySet<string> = new Set(['BHD', 'KWD', 'OMR', 'JOD', 'IQD', 'LYD', 'TND']);

const MOST_DECIMALS = 3;
const USUAL_DECIMALS = 2;

const CODE_OF_SYMBOL: ReadonlyMap<string, string> = new Map([
  ['\u062f.\u0628', 'BHD'],
  ['\u062f.\u0628.', 'BHD'],
  ['BD', 'BHD'],
  ['\u062f.\u0643', 'KWD'],
  ['KD', 'KWD'],
  ['\u0631.\u0639.', 'OMR'],
  ['\u0631.\u0639', 'OMR'],
]);

const textOf = (value: unknown) => String(value ?? '').trim();

/** Null when nothing usable was saved. */
function savedDecimalsOf(value: unknown): number | null {
  const saved = textOf(value);
  return /^[0-9]+$/.test(saved) ? Math.min(MOST_DECIMALS, Number(saved)) : null;
}

function currencyCodeOf(value: unknown): string {
  const saved = textOf(value);
  return /^[A-Za-z]{3}$/.test(saved) ? saved.toUpperCase() : (CODE_OF_SYMBOL.get(saved) ?? saved);
}

export function moneyDecimalsOf(currency: unknown, saved: unknown): number {
  return savedDecimalsOf(saved) ?? (THREE_DECIMAL_CODES.has(currencyCodeOf(currency)) ? MOST_DECIMALS : USUAL_DECIMALS);
}

export function createMoneyDecimals(
  { entities }: { readonly entities: Pick<EntityRepo, 'getByUuid'> },
  businessId: () => number | null,
): () => number {
  const setting = (name: string) => settingValueOf(entities, businessId(), name);
  return () => {
    try {
      return moneyDecimalsOf(setting(CURRENCY_SETTING), setting(DECIMAL_PLACES_SETTING));
    } catch (error) {
      noteLoss(error);
      return USUAL_DECIMALS; // a sale goes on while the settings can't be read
    }
  };
}
