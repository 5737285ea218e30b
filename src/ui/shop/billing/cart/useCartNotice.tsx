import { useEffect } from 'react';
import { useSaid } from '../../../base/useSaid.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useCart } from './CartProvider.tsx';
import { outOfStockSaid } from './outOfStock.ts';

/** Shows a toast when the cart refused a product or took off a bill that was sold already. */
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
