import type { CounterPay } from './useCounterPay.tsx';

/** The change of the last bill, between the top bar and the tabs. */
export function ChangeDueBanner(_: { readonly pay: CounterPay }) {
  return null;
}
