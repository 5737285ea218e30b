import { X } from 'lucide-react';
import { useState } from 'react';
import type { OrderCode } from '../../../../rules/shop/online/cartOrder.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useIsOnline } from '../../../base/useIsOnline.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { onlineOrderRightsOf } from '../orderRights.ts';
import { onlineOrderRefusal, type ReasonBody } from '../orderSteps.ts';
import { OnlineOrderReasonDialog } from './OnlineOrderReasonDialog.tsx';

export interface CancelOnlineOrderButtonProps {
  readonly orderCode: OrderCode | null;
  /** The order is cancelled, so its bill has to be removed. By now, another bill may be on the screen. */
  readonly onCancelled: (order: OrderCode) => void;
}

/** Shown beside the bill of an online order, and left out beside any other. */
export function CancelOnlineOrderButton({ orderCode, onCancelled }: CancelOnlineOrderButtonProps) {
  const { t } = useLanguage();
  const { calls, events } = useShop();
  const { hasPermission } = useAuth();
  const { showToast } = useToast();
  const say = useSaid();
  const isOnline = useIsOnline();
  const [isAsked, setIsAsked] = useState(false);
  const id = orderCode?.onlineOrderId;
  if (!id || !onlineOrderRightsOf(hasPermission).canCancel) return null;

  const { orderNo = null } = orderCode;
  const cancel = async (reason: ReasonBody) => {
    try {
      await calls.onlineOrders.cancelOnlineOrder(id, reason);
    } catch (error) {
      setIsAsked(false);
      showToast('error', say(onlineOrderRefusal(error, calls.onlineOrders.serverNow())));
      return;
    }
    setIsAsked(false);
    events.emit('zelmar:online-orders-poke', { settings: false });
    showToast('success', onlineOrdersText(t, 'orderCancelled', { orderNo: orderNo ?? '' }));
    onCancelled(orderCode);
  };
  const text = onlineOrdersText(t, 'cancelOrder');
  const needs = onlineOrdersText(t, 'needsInternet');
  return (
    <>
      <Button
        kind="text"
        size="row"
        danger
        className="cancelOrder"
        disabled={!isOnline}
        title={isOnline ? text : needs}
        onClick={() => setIsAsked(true)}
      >
        <X />
        {isOnline ? text : `${text} · ${needs}`}
      </Button>
      {isAsked && (
        <OnlineOrderReasonDialog kind="cancel" order={{ orderNo }} onSubmit={cancel} onClose={() => setIsAsked(false)} />
      )}
    </>
  );
}
