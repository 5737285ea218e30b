// The symbols of currencies, taken from the browser's own tables.

/** "$" for "USD"; empty when the code is not a currency. */
export function currencySymbolOf(code: string): string {
  try {
    const format = new Intl.NumberFormat('en', { style: 'currency', currency: code, currencyDisplay: 'narrowSymbol' });
    return format.formatToParts(0).find(({ type }) => type === 'currency')?.value ?? '';
  } catch {
    return '';
  }
}

/** The symbol for a saved setting: a currency code is turned into its symbol, anything else stays as it is. */
export function shownSymbolOf(setting: unknown): string {
  const saved = String(setting ?? '').trim();
  return (/^[A-Za-z]{3}$/.test(saved) && currencySymbolOf(saved.toUpperCase())) || saved;
}

/** Adds a space after a symbol of several letters: "Rs 12.50", but "₹12.50". */
export const symbolPrefix = (symbol: string | null): string => (symbol && symbol.length > 1 ? `${symbol} ` : (symbol ?? ''));
