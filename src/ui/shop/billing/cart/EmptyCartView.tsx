import { ShoppingCart } from 'lucide-react';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** Shown instead of the lines while the bill has none. */
export function EmptyCartView() {
  const { t } = useLanguage();
  return <EmptyState compact icon={<ShoppingCart />} title={t('billing.cartEmpty')} hint={t('billing.cartEmptyHint')} />;
}
