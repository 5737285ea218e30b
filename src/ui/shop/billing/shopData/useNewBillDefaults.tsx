import { useEffect } from 'react';
import { usualDiningOption } from '../../../../rules/shop/online/cartOrder.ts';
import { useCart } from '../cart/CartProvider.tsx';
import { cartChargeOf } from '../cart/cartBill.ts';
import type { ShopLists } from './shopLists.ts';

/** What a new bill begins with: the shop's own charges, and its first way to dine, or that of its online order. */
export function useNewBillDefaults({ charges, diningOptions }: Pick<ShopLists, 'charges' | 'diningOptions'>): void {
  const { setDefaultCharges, setDiningOption, diningOption, orderCode } = useCart();
  useEffect(() => {
    setDefaultCharges(charges.filter(({ defaultAddToBill }) => defaultAddToBill).map(cartChargeOf));
  }, [charges, setDefaultCharges]);
  useEffect(() => {
    const usual = usualDiningOption(diningOptions, orderCode);
    if (usual && diningOption === null) setDiningOption(usual);
  }, [diningOptions, diningOption, orderCode, setDiningOption]);
}
