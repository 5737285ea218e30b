// A shop that lacks small coins may round what the customer pays. The bill shows the difference separately; it is no discount and
// changes no tax.

import { cleanSum, minorUnitsOf, moneyInMinor, roundMoney, wholeMinor } from '../../rounding.ts';
import { numberOf } from '../../values.ts';

/** The business setting "GENERAL.ROUNDOFF". */
export const RoundOffMode = Object.freeze({ OFF: 0, NEAREST_1: 1, NEAREST_050: 2, DOWN_1: 3, UP_1: 4 });
export type RoundOffMode = (typeof RoundOffMode)[keyof typeof RoundOffMode];

export interface RoundedBill {
  readonly total: number;
  readonly roundOff: number;
  readonly beforeRoundOff: number;
}

export function roundOffModeOf(value: unknown): RoundOffMode {
  const digits = String(value ?? '').trim();
  const mode = /^\d+$/.test(digits) ? Number(digits) : RoundOffMode.OFF;
  return Object.values(RoundOffMode).find((known) => known === mode) ?? RoundOffMode.OFF;
}

/** `unit` is one currency unit in minor units. */
const ROUND: Readonly<Record<RoundOffMode, (paise: number, unit: number) => number>> = {
  [RoundOffMode.OFF]: (paise) => paise,
  [RoundOffMode.NEAREST_1]: (paise, unit) => Math.floor((paise + unit / 2) / unit) * unit,
  [RoundOffMode.NEAREST_050]: (paise, unit) => Math.floor((paise + unit / 4) / (unit / 2)) * (unit / 2),
  [RoundOffMode.DOWN_1]: (paise, unit) => Math.floor(paise / unit) * unit,
  [RoundOffMode.UP_1]: (paise, unit) => Math.ceil(paise / unit) * unit,
};

export const roundPaise = (paise: number, mode: RoundOffMode, unit: number): number => ROUND[mode](paise, unit);

/** Rounds the absolute amount and restores the sign: for a refund, "up" means away from zero. */
export function applyRoundOff(amount: unknown, mode: unknown, decimals: unknown): RoundedBill {
  const unit = minorUnitsOf(decimals);
  const value = numberOf(amount);
  const sign = value < 0 ? -1 : 1;
  const before = wholeMinor(Math.abs(value) * unit);
  const after = roundPaise(before, roundOffModeOf(mode), unit);
  const signed = (paise: number) => (sign * paise) / unit + 0;
  return { total: signed(after), roundOff: signed(after - before), beforeRoundOff: signed(before) };
}

/** Total and round-off of a fully paid bill. With `takePaid`, the cashier accepts the money given so far as full payment. */
export function tenderedRoundOff(
  total: unknown,
  paid: unknown,
  takePaid: boolean,
  mode: unknown,
  decimals: unknown,
): Pick<RoundedBill, 'total' | 'roundOff'> {
  const unit = minorUnitsOf(decimals);
  const minorOf = (amount: unknown) => Math.max(0, moneyInMinor(amount, decimals));
  const [due, given] = [minorOf(total), minorOf(paid)];
  const taken = takePaid ? given : Math.min(roundPaise(due, roundOffModeOf(mode), unit), given);
  return { total: taken / unit, roundOff: (taken - due) / unit };
}

/** An example bill, shown where the mode is chosen. Its amounts have the shop's decimals, so that the figures shown add up. */
export function roundOffPreview(mode: unknown, decimals: unknown) {
  const [itemsTotal, tax] = [roundMoney(1234.56, decimals), roundMoney(61.73, decimals)];
  const { total, roundOff } = applyRoundOff(cleanSum(itemsTotal + tax, decimals), mode, decimals);
  return { itemsTotal, tax, roundOff, total };
}
