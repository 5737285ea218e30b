// Where new orders are announced: on billing screens in their bar, where they cover nothing, elsewhere in a notice that floats over the page.
// The inbox itself lists them.

import { ScreenId } from '../../../base/screenId.ts';
import type { OrderWatchView } from './orderWatch.ts';

export interface NewOrderNotice {
  readonly where: 'bar' | 'floating';
  readonly showOrders: boolean;
  readonly showSound: boolean;
}

const WITH_A_BAR: readonly string[] = [ScreenId.BILLING, ScreenId.COUNTER_BILLING, ScreenId.PAYMENT];

/** Null when there is nothing to tell. */
export function newOrderNoticeOf(screen: string, { count, soundBlocked }: OrderWatchView): NewOrderNotice | null {
  const showOrders = count > 0 && screen !== ScreenId.ONLINE_ORDERS;
  const showSound = count > 0 && soundBlocked;
  if (!showOrders && !showSound) return null;
  return { where: WITH_A_BAR.includes(screen) ? 'bar' : 'floating', showOrders, showSound };
}

/** "(3) Zelmar POS": the number is then seen in the system's list of windows too. */
export function withCountPrefix(title: string, count: number): string {
  const plain = title.replace(/^\(\d+\) /, '');
  return count > 0 ? `(${count}) ${plain}` : plain;
}
