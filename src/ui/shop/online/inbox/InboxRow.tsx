import { deliveryText, onlineOrderDelivery } from '../../../../rules/shop/online/delivery.ts';
import { numberOf, text } from '../../../../rules/values.ts';
import { Money } from '../../../kit/data/Money.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { isNotBilled, type OnlineOrder } from '../orderLists.ts';
import type { OrderStep } from '../orderSteps.ts';
import { OnlineOrderActionButtons } from './OnlineOrderActionButtons.tsx';
import { OnlineOrderStatusChip } from './OnlineOrderStatusChip.tsx';
import { OrderKind } from './OrderKind.tsx';

export interface InboxRowProps {
  readonly order: OnlineOrder;
  readonly secondsLeft: number | null;
  readonly steps: readonly OrderStep[];
  readonly isPicked: boolean;
  readonly isBusy: boolean;
  readonly onPick: () => void;
  readonly onStep: (step: OrderStep) => void;
}

export function InboxRow({ order, secondsLeft, steps, isPicked, isBusy, onPick, onStep }: InboxRowProps) {
  const { t } = useLanguage();
  const count = numberOf(order.itemCount);
  const [amount, time] = [text(order.itemsTotalDisplay), text(order.placedAtLocal)];
  const address = deliveryText(onlineOrderDelivery(order));
  const answers = steps.filter((step) => step === 'accept' || step === 'reject');
  return (
    <li className={isPicked ? 'on' : undefined}>
      <button type="button" className="hd" aria-current={isPicked || undefined} onClick={onPick}>
        <b className="num">#{String(order.orderNo ?? '')}</b>
        <span className="cut" dir="auto">
          {text(order.customerName)}
        </span>
        <OnlineOrderStatusChip order={order} secondsLeft={secondsLeft} />
      </button>
      <p>
        <OrderKind order={order} />
        {' · '}
        {onlineOrdersText(t, count === 1 ? 'oneItem' : 'items', { count })}
        {amount && (
          <>
            {' · '}
            <Money amount={amount} />
          </>
        )}
        {time && (
          <>
            {' · '}
            <bdi>{time}</bdi>
          </>
        )}
        {isNotBilled(order) && <span className="tag">{onlineOrdersText(t, 'notBilled')}</span>}
      </p>
      {address && (
        <p className="adr">
          <span className="cut" dir="auto">
            {address}
          </span>
        </p>
      )}
      {answers.length > 0 && (
        <div className="do">
          <OnlineOrderActionButtons compact steps={answers} isBusy={isBusy} onStep={onStep} />
        </div>
      )}
    </li>
  );
}
