// The sign of a currency, from the tables that the browser itself writes amounts with.

/** "$" for "USD"; empty for a code that is none. */
export function currencySymbolOf(code: string): string {
  try {
    const format = new Intl.NumberFormat('en', { style: 'currency', currency: code, currencyDisplay: 'narrowSymbol' });
    return format.formatToParts(0).find(({ type }) => type === 'currency')?.value ?? '';
  } catch {
    return '';
  }
}

/** What is written before an amount: a saved code as its sign, a saved sign as it is. */
export function shownSymbolOf(setting: unknown): string {
  const saved = String(setting ?? '').trim();
  return (/^[A-Za-z]{3}$/.test(saved) && currencySymbolOf(saved.toUpperCase())) || saved;
}

/** With a blank behind a word: "Rs 12.50", but "₹12.50". */
export const symbolPrefix = (symbol: string | null): string => (symbol && symbol.length > 1 ? `${symbol} ` : (symbol ?? ''));
