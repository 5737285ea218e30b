import { OnlineOrderLink } from '../../../../rules/shop/online/onlineOrder.ts';
import type { onlineOrders } from '../../../locales/features/onlineOrders.ts';

const WORDS: Readonly<Record<OnlineOrderLink, keyof typeof onlineOrders | null>> = Object.freeze({
  [OnlineOrderLink.Linked]: null,
  [OnlineOrderLink.AlreadyBilled]: 'linkAlreadyBilled',
  [OnlineOrderLink.AlreadyClosed]: 'linkAlreadyClosed',
  [OnlineOrderLink.NoPermission]: 'linkNoPermission',
  [OnlineOrderLink.NotFound]: 'linkNotFound',
});

/** Why a saved bill doesn't belong to its online order; null when it does. */
export const onlineOrderLinkWordKey = (link: OnlineOrderLink | null) => (link === null ? null : WORDS[link]);
