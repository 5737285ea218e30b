import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { productOfCode } from '../../../../rules/shop/products/productSearch.ts';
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

/** What is scanned wherever the focus is, while the lists are read, a question stands over the bill or the till is locked. */
export function useGoodsToCome(
  desk: Pick<Picking, 'wait' | 'forgetWaiting' | 'waitingCodes'>,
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
    const names = desk.waitingCodes().map((code) => productOfCode(lists.products, code)?.title ?? code);
    if (names.length > 0) showToast('warning', paymentText(t, 'notOnBill', { name: names.join(', ') }));
  });
  useEffect(() => () => leave(), []); // what still waits goes with the screen
}
