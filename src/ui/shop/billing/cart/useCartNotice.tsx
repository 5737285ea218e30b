import { useEffect } from 'react';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from './CartProvider.tsx';
import { outOfStockText } from './outOfStock.ts';

/** Tells what the cart has refused, or done by itself. */
export function useCartNotice(): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { cartNotice, clearCartNotice } = useCart();
  useEffect(() => {
    if (!cartNotice) return;
    if (cartNotice.key === 'counter.billSaved') showToast('success', t(cartNotice.key, { number: cartNotice.number }));
    else showToast('error', outOfStockText(t, cartNotice));
    clearCartNotice();
  }, [cartNotice, clearCartNotice, showToast, t]);
}
