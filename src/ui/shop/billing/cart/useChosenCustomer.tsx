import { useEffect } from 'react';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { useCart } from './CartProvider.tsx';

/** The screen on which a customer was looked up hands him over. */
export function useChosenCustomer({ selectedCustomer }: Readonly<JsonRecord>): void {
  const { setCustomer } = useCart();
  useEffect(() => {
    if (isRecord(selectedCustomer)) setCustomer(selectedCustomer);
  }, [selectedCustomer, setCustomer]);
}
