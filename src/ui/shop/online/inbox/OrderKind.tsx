import { Bike } from 'lucide-react';
import { text } from '../../../../rules/values.ts';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type OnlineOrder, onlineOrderTypeOf } from '../orderLists.ts';

/** "Dine-in · Table 4". A delivery stands out: it has to leave the shop in time. */
export function OrderKind({ order }: { readonly order: OnlineOrder }) {
  const { t } = useLanguage();
  const kind = onlineOrderTypeOf(order);
  const words = onlineOrdersText(t, kind);
  if (kind === 'delivery') {
    return (
      <span className="state blue">
        <Bike />
        {words}
      </span>
    );
  }
  const table = kind === 'dineIn' ? text(order.table) : null;
  return table === null ? words : `${words} · ${onlineOrdersText(t, 'table', { table })}`;
}
