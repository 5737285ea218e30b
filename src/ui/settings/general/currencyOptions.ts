// The list of currencies, which can be searched by country, name or code.

import type { Country } from '../../base/api/account.ts';
import { currencySymbolOf } from '../../base/numbers/currency.ts';
import type { Option } from '../../kit/choices/lists/searchList.ts';

/** In English; empty for a code that has none. */
function currencyNameOf(code: string): string {
  try {
    return new Intl.DisplayNames('en', { type: 'currency', fallback: 'none' }).of(code) ?? '';
  } catch {
    return '';
  }
}

function optionOf(code: string, [first, ...others]: readonly Country[]): Option {
  const words = [currencyNameOf(code), first?.currencyName, ...others.map(({ name }) => name)];
  return { value: code, label: `${code} — ${first?.name}`, keywords: words.filter(Boolean).join(' ') };
}

/**
 * One option per currency. `symbolLabel` names a symbol that an older version saved instead of a code, together with the currency that it
 * stands for.
 */
export function currencyOptions(
  countries: readonly Country[],
  chosen: string,
  symbolLabel: (symbol: string, currency: string) => string,
): readonly Option[] {
  const sharing = Map.groupBy(countries, ({ currencyCode }) => currencyCode);
  sharing.delete('');
  const options = [...sharing].map(([code, users]) => optionOf(code, users));
  if (chosen === '' || sharing.has(chosen)) return options;
  const meant = options.find(({ value }) => currencySymbolOf(value) === chosen);
  const saved = meant
    ? { value: chosen, label: symbolLabel(chosen, meant.label), keywords: `${meant.value} ${meant.keywords}` }
    : { value: chosen, label: chosen };
  return [saved, ...options];
}
