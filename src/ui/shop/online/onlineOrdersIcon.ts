import type { OnlineOrderCounts } from '../../base/status/onlineOrderCounts.ts';

export interface OnlineOrdersIconState {
  readonly visible: boolean;
  /** 0 while nobody watches for orders. */
  readonly waiting: number;
  /** Empty when no order waits. */
  readonly badge: string;
  readonly pulse: boolean;
  readonly paused: boolean;
}

type KnownCounts = Pick<OnlineOrderCounts, 'waiting' | 'open' | 'setUp' | 'published' | 'active' | 'paused'>;

const MOST_SHOWN = 99;

const countOf = (value: number): number => (Number.isFinite(value) ? Math.max(0, Math.trunc(value)) : 0);

export function badgeCount(value: number): string {
  const count = countOf(value);
  if (count === 0) return '';
  return count > MOST_SHOWN ? `${MOST_SHOWN}+` : String(count);
}

/** The icon is shown to a shop that has an online store, or still has orders from one. */
export function onlineOrdersIconState(canView: boolean, state: KnownCounts): OnlineOrdersIconState {
  const hasOrders = countOf(state.waiting) > 0 || countOf(state.open) > 0;
  const visible = canView && (hasOrders || (state.setUp === true && state.published !== false));
  const active = visible && state.active;
  const waiting = active ? countOf(state.waiting) : 0;
  return { visible, waiting, badge: badgeCount(waiting), pulse: waiting > 0, paused: active && state.paused };
}
