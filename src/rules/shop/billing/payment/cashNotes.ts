// The banknotes that a customer is likely to pay with, so that one tap enters the amount.

import { currencyCodeOf } from '../../moneyDecimals.ts';

const CASH_DENOMINATIONS: Readonly<Record<string, readonly number[]>> = Object.freeze({
  INR: [50, 100, 200, 500, 1000, 2000],
  AED: [5, 10, 20, 50, 100, 200, 500, 1000],
  SAR: [5, 10, 50, 100, 200, 500],
  QAR: [5, 10, 50, 100, 200, 500],
  OMR: [1, 5, 10, 20, 50],
  KWD: [1, 5, 10, 20],
  BHD: [1, 5, 10, 20],
  USD: [5, 10, 20, 50, 100],
  EUR: [5, 10, 20, 50, 100, 200],
  GBP: [5, 10, 20, 50],
  SGD: [2, 5, 10, 50, 100],
  MYR: [5, 10, 20, 50, 100],
  LKR: [100, 500, 1000, 2000, 5000],
  NPR: [50, 100, 500, 1000],
  BDT: [50, 100, 200, 500, 1000],
  PKR: [100, 500, 1000, 5000],
});
const DEFAULT_DENOMINATIONS = Object.freeze([10, 20, 50, 100, 200, 500]);

/** `currency` is the shop's setting, a code or a symbol; when it is empty, rupees are assumed. */
export const denominationsFor = (currency: unknown): readonly number[] =>
  CASH_DENOMINATIONS[currencyCodeOf(currency) || 'INR'] ?? DEFAULT_DENOMINATIONS;
