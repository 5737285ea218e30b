import { ShoppingCart } from 'lucide-react';
import { useDates } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useOnlineOrderCounts } from '../../base/useOnlineOrderCounts.tsx';
import { classNames } from '../../kit/base/classNames.ts';
import { Button } from '../../kit/buttons/Button.tsx';
import { Tooltip } from '../../kit/buttons/Tooltip.tsx';
import { Count } from '../../kit/says/Count.tsx';
import { onlineOrdersText } from '../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { type OnlineOrdersIconState, onlineOrdersIconState } from './onlineOrdersIcon.ts';
import { onlineOrderRightsOf } from './orderRights.ts';

export function useOnlineOrdersIcon(): OnlineOrdersIconState {
  const { canView } = onlineOrderRightsOf(useAuth().hasPermission);
  return onlineOrdersIconState(canView, useOnlineOrderCounts());
}

/** The dashboard's button for the orders of the online store, with the number of those that wait. */
export function OnlineOrdersHomeIcon({ onNavigate }: { readonly onNavigate: OnNavigate }) {
  const { t } = useLanguage();
  const { formatTime } = useDates();
  const { pausedUntilUtc } = useOnlineOrderCounts();
  const { visible, waiting, badge, pulse, paused } = useOnlineOrdersIcon();
  if (!visible) return null;

  const until = formatTime(pausedUntilUtc);
  const name = waiting > 0 ? onlineOrdersText(t, 'iconNew', { count: waiting }) : onlineOrdersText(t, 'menuItem');
  const rest = until === '' ? onlineOrdersText(t, 'emptyPausedManual') : onlineOrdersText(t, 'emptyPaused', { time: until });
  const label = paused ? `${name}. ${rest}` : name;
  return (
    <Tooltip text={label}>
      <Button
        kind="text"
        aria-label={label}
        className={classNames('online-home', pulse && 'waits')}
        onClick={() => onNavigate(ScreenId.ONLINE_ORDERS)}
      >
        <ShoppingCart />
        <Count red count={waiting} text={badge} />
      </Button>
    </Tooltip>
  );
}
