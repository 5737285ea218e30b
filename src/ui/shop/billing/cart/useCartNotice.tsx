import { useEffect } from 'react';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from './CartProvider.tsx';

/** Tells why the cart has refused something. */
export function useCartNotice(): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { cartNotice, clearCartNotice } = useCart();
  useEffect(() => {
    if (!cartNotice) return;
    showToast('error', t(cartNotice.key, { name: cartNotice.name }));
    clearCartNotice();
  }, [cartNotice, clearCartNotice, showToast, t]);
}
