import { Bike } from 'lucide-react';
import type { OnlineOrder } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** "Dine-in · Table 4". A delivery is coloured, because it has to leave the shop in time. */
export function OrderKind({ order: { orderType, table } }: { readonly order: OnlineOrder }) {
  const { t } = useLanguage();
  const words = onlineOrdersText(t, orderType);
  if (orderType === 'delivery') {
    return (
      <span className="state blue">
        <Bike />
        {words}
      </span>
    );
  }
  return orderType === 'dineIn' && table ? `${words} · ${onlineOrdersText(t, 'table', { table })}` : words;
}
