import type { CounterPay } from './useCounterPay.tsx';

/** What opens over the screen, and the receipt beside it. */
export function CounterPayDialogs(_: { readonly pay: CounterPay }) {
  return null;
}
