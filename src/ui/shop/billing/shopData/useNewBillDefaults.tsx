import { useEffect } from 'react';
import { useCart } from '../cart/CartProvider.tsx';
import { cartChargeOf } from '../cart/cartBill.ts';
import type { ShopLists } from './shopLists.ts';

/** What a new bill begins with: the shop's own charges, and its first way to dine. */
export function useNewBillDefaults({ charges, diningOptions }: Pick<ShopLists, 'charges' | 'diningOptions'>): void {
  const { setDefaultCharges, setDiningOption, diningOption } = useCart();
  useEffect(() => {
    setDefaultCharges(charges.filter(({ defaultAddToBill }) => defaultAddToBill).map(cartChargeOf));
  }, [charges, setDefaultCharges]);
  useEffect(() => {
    const [first] = diningOptions;
    if (first && diningOption === null) setDiningOption(first);
  }, [diningOptions, diningOption, setDiningOption]);
}
