// Every rounding of the shop, in one place, because two that look alike differ by a cent: the till, the server and the other
// devices must come to the same amount. Which one serves what:
//
//   roundMoney        an amount that somebody typed, or a product of price and quantity: a tie goes away from zero
//   moneyInMinor      the same, as whole minor units (paise, cents, fils), in which bills are added up
//   wholeMinor        a share in minor units that came out of a division: a tie goes up
//   cleanSum          a sum of amounts that are rounded already: takes off the tail of binary fractions and nothing else
//   roundRefundShare  the part of a bill's amount that goes back with a refund, as the server rounds it: a tie goes to even
//   roundQuantity     stock and weighed quantities, to the gram

import { numberOf } from './values.ts';

/** The number of decimals that money has here: 2 when unknown, else 0 to 3. */
export function clampDecimals(value: unknown): number {
  if (value == null || (typeof value === 'string' && value.trim() === '')) return 2;
  const number = Number(value);
  if (!Number.isFinite(number)) return 2;
  return Math.min(3, Math.max(0, Math.trunc(number)));
}

/** Decimals of a percentage, whatever the currency. */
export const PERCENT_DECIMALS = 2;

/** How many minor units one currency unit has. */
export function minorUnitsOf(decimals: unknown): number {
  return 10 ** clampDecimals(decimals);
}

/** 15 significant digits remove the tail of binary fractions: 1.005 gives 1.01. */
export function roundMoney(value: unknown, decimals: unknown): number {
  const number = Number(value);
  if (!Number.isFinite(number)) return 0;
  const factor = minorUnitsOf(decimals);
  const scaled = Number((Math.abs(number) * factor).toPrecision(15));
  const rounded = Math.floor(scaled + 0.5) / factor;
  return number < 0 && rounded !== 0 ? -rounded : rounded;
}

export function moneyInMinor(value: unknown, decimals: unknown): number {
  return wholeMinor(roundMoney(value, decimals) * minorUnitsOf(decimals));
}

/** Never negative zero. */
export function wholeMinor(share: number): number {
  return Math.round(share) + 0;
}

export function cleanSum(value: unknown, decimals: unknown): number {
  const units = minorUnitsOf(decimals);
  return wholeMinor(numberOf(value) * units) / units;
}

const TOLERANCE = 1e-9; // in minor units; covers binary rounding errors
const HALF_TOLERANCE = 1e-7; // of a minor unit: 2.675 × 100 falls just short of 267.5

export function roundRefundShare(value: number, decimals: unknown): number {
  const unit = minorUnitsOf(decimals);
  const scaled = Math.abs(value) * unit;
  const below = Math.floor(scaled + TOLERANCE);
  const isTie = Math.abs(scaled - below - 0.5) <= HALF_TOLERANCE;
  const rounded = isTie ? below + (below % 2) : Math.round(scaled);
  return (Math.sign(value) * rounded) / unit + 0;
}

const QUANTITY_DECIMALS = 3; // to the gram; 0.1 + 0.2 must give 0.3

export function roundQuantity(quantity: number): number {
  return cleanSum(quantity, QUANTITY_DECIMALS);
}
