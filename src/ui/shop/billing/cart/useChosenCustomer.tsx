import { useEffect } from 'react';
import { isRecord, type JsonRecord, numberOf } from '../../../../rules/values.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { renewBalance } from './balanceOnBill.ts';
import { useCart } from './CartProvider.tsx';

/** The screen on which a customer was looked up hands him over. */
export function useChosenCustomer({ selectedCustomer }: Readonly<JsonRecord>): void {
  const { customer, setCustomer, view } = useCart();
  const { calls, log } = useShop();
  useEffect(() => {
    if (isRecord(selectedCustomer)) setCustomer(selectedCustomer);
  }, [selectedCustomer, setCustomer]);

  const customerId = numberOf(customer?.serverId);
  useEffect(() => {
    if (customerId !== 0) void renewBalance({ view, setCustomer }, calls.customers, log);
  }, [customerId, view, setCustomer, calls, log]);
}
