import { useEffect } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../base/screenData.ts';
import { renewBalance } from './balanceOnBill.ts';
import { useCart } from './CartProvider.tsx';

/** Puts the customer who was chosen on the customer screen into the cart, and renews his balance. */
export function useChosenCustomer({ selectedCustomer }: ScreenData<'billing'>): void {
  const { customer, setCustomer, view } = useCart();
  const customerId = customer?.serverId;
  const { calls, log } = useShop();
  useEffect(() => {
    if (selectedCustomer) setCustomer(selectedCustomer);
  }, [selectedCustomer, setCustomer]);

  useEffect(() => {
    if (customerId) void renewBalance({ view, setCustomer }, calls.customers, log);
  }, [customerId, view, setCustomer, calls, log]);
}
