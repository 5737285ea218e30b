import { type MouseEvent, useLayoutEffect, useRef } from 'react';
import { deliveryText } from '../../../../rules/shop/online/delivery.ts';
import type { OnlineOrder } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { Money } from '../../../kit/data/Money.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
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

const SETTLED_MS = 400; // ms; a hand that is already moving can't be stopped in less

export function InboxRow({ order, secondsLeft, steps, isPicked, isBusy, onPick, onStep }: InboxRowProps) {
  const { t } = useLanguage();
  const row = useRef<HTMLLIElement>(null);
  const place = useRef({ top: -1, since: 0 });
  useLayoutEffect(() => {
    const top = row.current?.offsetTop ?? 0;
    if (top !== place.current.top) place.current = { top, since: performance.now() };
  });
  /** The list has just moved under the hand, so the press was meant for another order. */
  const dropStray = (event: MouseEvent) => {
    if (event.detail > 0 && performance.now() - place.current.since < SETTLED_MS) event.stopPropagation();
  };
  const { itemCount: count, itemsTotalDisplay: amount, placedAtLocal: time } = order;
  const address = deliveryText(order.delivery);
  const answers = steps.filter((step) => step === 'accept' || step === 'reject');
  return (
    <li className={isPicked ? 'on' : undefined} ref={row}>
      <button type="button" className="hd" aria-current={isPicked || undefined} onClick={onPick}>
        <b className="num">#{order.orderNo}</b>
        <span className="cut" dir="auto">
          {order.customerName}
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
        {order.notBilled && <span className="tag">{onlineOrdersText(t, 'notBilled')}</span>}
      </p>
      {address && (
        <p className="adr">
          <span className="cut" dir="auto">
            {address}
          </span>
        </p>
      )}
      {answers.length > 0 && (
        <div className="do" onClickCapture={dropStray}>
          <OnlineOrderActionButtons compact steps={answers} isBusy={isBusy} onStep={onStep} />
        </div>
      )}
    </li>
  );
}
