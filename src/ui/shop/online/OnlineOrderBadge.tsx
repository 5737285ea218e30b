import { ShoppingBag } from 'lucide-react';
import { isOnlineOrderCode, type OrderCode } from '../../../rules/shop/online/cartOrder.ts';
import { onlineOrdersText } from '../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import './watcher/watcher.css';

/** Says on a bill that it belongs to an order of the online store; nothing on any other. */
export function OnlineOrderBadge({ orderCode }: { readonly orderCode: OrderCode | null }) {
  const { t } = useLanguage();
  return (
    isOnlineOrderCode(orderCode) && (
      <span className="tag orderTag">
        <span className="tx">🛍 </span>
        <ShoppingBag />
        {onlineOrdersText(t, 'onBillBadge', { orderNo: orderCode?.orderNo ?? '' })}
      </span>
    )
  );
}
