import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { paymentText } from '../../../locales/features/payment.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { usePinLock } from '../../../session/lock/PinLockProvider.tsx';
import { useStrayGoods } from '../scan/useStrayGoods.tsx';
import type { ShopDataView } from '../shopData/shopData.ts';
import type { Picking } from './picking.ts';

export interface GoodsToCome {
  readonly lists: ShopDataView;
  readonly isAsking: boolean;
  readonly search: RefObject<HTMLInputElement | null>;
}

/**
 * Queues products that are scanned outside the search field while the lists are read or a question is open. They are forgotten when the till is
 * locked, and named in a warning when the screen closes before they are on the bill.
 */
export function useGoodsToCome(
  desk: Pick<Picking, 'wait' | 'forgetWaiting' | 'waitingNames'>,
  { lists, isAsking, search }: GoodsToCome,
): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  useStrayGoods({ lists, wait: isAsking || !lists.isLoaded ? desk.wait : null, search });
  const { locked } = usePinLock();
  useLayoutEffect(() => {
    if (locked) desk.forgetWaiting();
  }, [desk, locked]);

  const leave = useEffectEvent(() => {
    const names = desk.waitingNames();
    if (names.length > 0) showToast('warning', paymentText(t, 'notOnBill', { name: names.join(', ') }));
  });
  useEffect(() => () => leave(), []); // what still waits is lost with the screen
}
