// Tells why an inbox is empty, and what can be done about it.

import type { OnlineOrderTab } from '../../../../rules/shop/online/orderStatus.ts';
import type { onlineOrders } from '../../../locales/features/onlineOrders.ts';
import { isOrderServerNotReady, type OrderServer } from '../intakeSettings.ts';

export interface InboxState extends OrderServer {
  readonly isOnline: boolean;
  readonly tab: OnlineOrderTab;
  /** The number of orders in the other tabs. */
  readonly otherCount: number;
  readonly paused: boolean;
  /** The end of the pause in the shop's time; empty when it lasts until somebody ends it. */
  readonly pausedUntil: string;
}

export interface EmptyInbox {
  readonly key: keyof typeof onlineOrders;
  readonly action?: 'retry' | 'openOnlineStore' | 'turnOn' | 'shareStoreLink';
  readonly offersTest?: boolean;
}

export function onlineOrdersEmptyState(state: InboxState): EmptyInbox {
  if (!state.isOnline) return { key: 'emptyOffline', action: 'retry' };
  if (state.tab === 'completed') return { key: 'emptyCompleted' };
  if (state.tab === 'cancelled') return { key: 'emptyCancelled' };
  if (state.published === false) return { key: 'emptyNotPublished', action: 'openOnlineStore', offersTest: true };
  if (isOrderServerNotReady(state)) return { key: 'emptyServerNotReady' };
  if (state.setUp === false) return { key: 'emptyNotSetUp', action: 'openOnlineStore', offersTest: true };
  if (state.paused) return { key: state.pausedUntil === '' ? 'emptyPausedManual' : 'emptyPaused', action: 'turnOn' };
  if (state.tab !== 'waiting') return { key: 'emptyTab' };
  return state.otherCount > 0 ? { key: 'emptyWaiting' } : { key: 'emptyNoOrders', action: 'shareStoreLink', offersTest: true };
}
