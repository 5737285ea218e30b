import { ShoppingCart } from 'lucide-react';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** A bill that hasn't begun. */
export function EmptyCartView() {
  const { t } = useLanguage();
  return <EmptyState compact icon={<ShoppingCart />} title={t('billing.cartEmpty')} hint={t('billing.cartEmptyHint')} />;
}
