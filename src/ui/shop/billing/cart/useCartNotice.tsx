import { useEffect } from 'react';
import { useSaid } from '../../../base/useSaid.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useCart } from './CartProvider.tsx';
import { outOfStockSaid } from './outOfStock.ts';

/** Tells what the cart has refused, or done by itself. */
export function useCartNotice(): void {
  const say = useSaid();
  const { showToast } = useToast();
  const { cartNotice, clearCartNotice } = useCart();
  useEffect(() => {
    if (!cartNotice) return;
    if (cartNotice.key === 'counter.billSaved')
      showToast('success', say({ key: cartNotice.key, values: { number: cartNotice.number } }));
    else showToast('error', say(outOfStockSaid(cartNotice)));
    clearCartNotice();
  }, [cartNotice, clearCartNotice, showToast, say]);
}
