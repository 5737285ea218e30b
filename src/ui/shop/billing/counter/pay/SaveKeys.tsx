import type { CounterPay } from './useCounterPay.tsx';

/** "Save & Print" and "Save Bill" at the foot of the right panel. */
export function SaveKeys(_: { readonly pay: CounterPay }) {
  return null;
}
