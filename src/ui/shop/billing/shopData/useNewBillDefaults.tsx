import { useEffect } from 'react';
import { usualDiningOption } from '../../../../rules/shop/online/cartOrder.ts';
import { useCart } from '../cart/CartProvider.tsx';
import { cartChargeOf } from '../cart/cartBill.ts';
import type { ShopLists } from './shopLists.ts';

/** What a new bill begins with: the charges that the shop always adds, and its first dining option, or that of the online order. */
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
