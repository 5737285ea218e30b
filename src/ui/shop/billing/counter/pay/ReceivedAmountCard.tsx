import type { CounterPay } from './useCounterPay.tsx';

/** The card in the right panel. */
export function ReceivedAmountCard(_: { readonly pay: CounterPay }) {
  return null;
}
