import { type RefObject, useLayoutEffect } from 'react';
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
export function useGoodsToCome(desk: Pick<Picking, 'wait' | 'forgetWaiting'>, { lists, isAsking, search }: GoodsToCome): void {
  useStrayGoods({ lists, wait: isAsking || !lists.isLoaded ? desk.wait : null, search });
  const { locked } = usePinLock();
  useLayoutEffect(() => {
    if (locked) desk.forgetWaiting();
  }, [desk, locked]);
}
