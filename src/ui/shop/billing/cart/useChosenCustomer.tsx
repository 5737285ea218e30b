import { useEffect } from 'react';
import { customerIn } from '../../../../rules/shop/customers/customerRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { renewBalance } from './balanceOnBill.ts';
import { useCart } from './CartProvider.tsx';

/** The screen on which a customer was looked up hands him over. */
export function useChosenCustomer({ selectedCustomer }: Readonly<JsonRecord>): void {
  const { customer, setCustomer, view } = useCart();
  const customerId = customer?.serverId;
  const { calls, log } = useShop();
  useEffect(() => {
    const chosen = customerIn(selectedCustomer);
    if (chosen) setCustomer(chosen);
  }, [selectedCustomer, setCustomer]);

  useEffect(() => {
    if (customerId) void renewBalance({ view, setCustomer }, calls.customers, log);
  }, [customerId, view, setCustomer, calls, log]);
}
