import { Bell, Check, CheckCheck, CookingPot, Timer, TimerOff, X } from 'lucide-react';
import type { ReactElement } from 'react';
import type { OnlineOrder } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { OnlineOrderStatus } from '../../../../rules/shop/online/orderStatus.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { minutesSecondsText } from '../acceptCountdown.ts';
import { onlineStatusLook, type StatusTone } from '../orderLists.ts';

const ICONS: Readonly<Record<OnlineOrderStatus, ReactElement>> = {
  waiting: <Timer />,
  accepted: <Check />,
  preparing: <CookingPot />,
  ready: <Bell />,
  completed: <CheckCheck />,
  rejected: <X />,
  expired: <TimerOff />,
  cancelled: <X />,
  closed: <X />,
};
const TONES: Readonly<Record<StatusTone, string>> = {
  warning: 'amber',
  success: 'good',
  info: 'blue',
  muted: 'off',
  danger: 'bad',
};

export interface OnlineOrderStatusChipProps {
  readonly order: OnlineOrder;
  /** The time left to accept the order; null without a countdown. */
  readonly secondsLeft: number | null;
}

/** An order whose time has run out is shown as expired, even before the server says so. */
export function OnlineOrderStatusChip({ order, secondsLeft }: OnlineOrderStatusChipProps) {
  const { t } = useLanguage();
  const isWaiting = order.status === OnlineOrderStatus.WAITING;
  const status = isWaiting && secondsLeft === 0 ? OnlineOrderStatus.EXPIRED : order.status;
  const { wordKey, tone, reasonKey } = onlineStatusLook({ status, reasonCode: order.reasonCode });
  const reason = reasonKey && onlineOrdersText(t, reasonKey);
  return (
    <span className={classNames('state', TONES[tone])}>
      {ICONS[status]}
      {onlineOrdersText(t, wordKey, reason ? { reason } : undefined)}
      {isWaiting && secondsLeft !== null && secondsLeft > 0 && <b className="num">{minutesSecondsText(secondsLeft)}</b>}
    </span>
  );
}
