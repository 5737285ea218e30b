// Formats amounts and times as in a shop. Creating a formatter takes longer than formatting a hundred texts, and half a year of
// online orders needs thousands, so each formatter is created once.

import type { Business } from './records.ts';

export interface Forms {
  amount(business: Business, decimals: number): (amount: number) => string;
  time(business: Business): (ms: number) => string;
}

function keep<T>(make: (...given: [string, number]) => T): (name: string, digits?: number) => T {
  const made = new Map<string, T>();
  return (name, digits = 0) => {
    const key = `${name} ${digits}`;
    const form = made.get(key) ?? make(name, digits);
    made.set(key, form);
    return form;
  };
}

export function createForms(): Forms {
  const amounts = keep(
    (currency, digits) =>
      new Intl.NumberFormat('en', {
        style: 'currency',
        currency,
        currencyDisplay: 'narrowSymbol',
        minimumFractionDigits: digits,
        maximumFractionDigits: digits,
        useGrouping: false,
      }),
  );
  const times = keep(
    (timeZone) =>
      new Intl.DateTimeFormat('en-GB', { timeZone, day: 'numeric', month: 'short', hour: '2-digit', minute: '2-digit' }),
  );
  return Object.freeze<Forms>({
    amount({ settings }, decimals) {
      const form = amounts(String(settings['GENERAL.CURRENCYSYMBOL'] ?? 'INR'), decimals);
      return (amount) => form.format(amount).replace('\u00a0', ' ');
    },
    time({ timeZone }) {
      const form = times(timeZone);
      return (ms) => form.format(ms);
    },
  });
}
