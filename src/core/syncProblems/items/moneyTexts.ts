// Amounts as the shop writes them: "₹12,34,567.89", "BHD 1.925".

import type { ShopMoney } from '../../../contracts/syncProblems.ts';
import { roundMoney } from '../../../rules/rounding.ts';

const DEFAULT_CURRENCY_SYMBOL = '₹';

const USUAL_DECIMALS = 2;

const decimalsOf = (value: number) => (Number.isInteger(value) && value >= 0 && value <= 3 ? value : USUAL_DECIMALS);

/** The setting holds an ISO code or the symbol itself. */
export function currencySymbolOf(saved: string | null | undefined): string {
  const value = (saved ?? '').trim();
  if (value === '') return DEFAULT_CURRENCY_SYMBOL;
  if (!/^[A-Za-z]{3}$/.test(value)) return value;
  const currency = value.toUpperCase();
  const format = new Intl.NumberFormat('en', { style: 'currency', currency, currencyDisplay: 'narrowSymbol' });
  return format.formatToParts(0).find(({ type }) => type === 'currency')?.value ?? currency;
}

/** Returns a function for many amounts of one shop, since a number format is slow to make. */
export function moneyWriter({ symbol, decimals }: ShopMoney): (amount: number | null) => string {
  const digits = decimalsOf(decimals);
  const isRupee = symbol === DEFAULT_CURRENCY_SYMBOL || symbol.toUpperCase() === 'INR';
  const format = new Intl.NumberFormat(isRupee ? 'en-IN' : 'en', {
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
  });
  const before = symbol.length > 1 ? `${symbol} ` : symbol;
  return (amount) => {
    if (amount === null || !Number.isFinite(amount)) return '';
    const rounded = roundMoney(amount, digits);
    return `${rounded < 0 ? '-' : ''}${before}${format.format(Math.abs(rounded))}`;
  };
}

export function moneyText(amount: number | null, shop: ShopMoney): string {
  return moneyWriter(shop)(amount);
}

/** Without symbol and grouping. */
export function moneyDiffText(difference: number, decimals: number): string {
  const digits = decimalsOf(decimals);
  return roundMoney(difference, digits).toFixed(digits);
}
