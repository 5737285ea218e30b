import { useEffect } from 'react';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from './CartProvider.tsx';

/** Tells what the cart has refused, or done by itself. */
export function useCartNotice(): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { cartNotice, clearCartNotice } = useCart();
  useEffect(() => {
    if (!cartNotice) return;
    const { key, ...words } = cartNotice;
    showToast(key === 'counter.billSaved' ? 'success' : 'error', t(key, words));
    clearCartNotice();
  }, [cartNotice, clearCartNotice, showToast, t]);
}
