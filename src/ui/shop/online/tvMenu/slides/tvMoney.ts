// Prices on the television. The shop's own number of decimals is not known there, so it is taken from the currency.

const THREE_DECIMALS = new Set([
  ...['BHD', 'KWD', 'OMR', 'JOD', 'IQD', 'LYD', 'TND', 'BD', 'KD'],
  ...['د.ب', 'د.ب.', 'د.ك', 'ر.ع.', 'ر.ع'],
]);

export const tvMoneyDecimals = (currency: string): 2 | 3 => (THREE_DECIMALS.has(currency.trim().toUpperCase()) ? 3 : 2);

export const tvAmount = (amount: number, currency: string): string =>
  (Number.isFinite(amount) ? amount : 0).toFixed(tvMoneyDecimals(currency));

export const formatTvMoney = (amount: number, currency: string): string => `${currency} ${tvAmount(amount, currency)}`;
