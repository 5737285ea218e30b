import { OnlineOrderLink } from '../../../../rules/shop/online/onlineOrder.ts';
import type { onlineOrders } from '../../../locales/features/onlineOrders.ts';

const WORDS: Readonly<Record<OnlineOrderLink, keyof typeof onlineOrders | null>> = Object.freeze({
  [OnlineOrderLink.Linked]: null,
  [OnlineOrderLink.AlreadyBilled]: 'linkAlreadyBilled',
  [OnlineOrderLink.AlreadyClosed]: 'linkAlreadyClosed',
  [OnlineOrderLink.NoPermission]: 'linkNoPermission',
  [OnlineOrderLink.NotFound]: 'linkNotFound',
});

/** The key of the text that says why a saved bill doesn't belong to its online order; null when it does. */
export const onlineOrderLinkWordKey = (link: OnlineOrderLink | null) => (link === null ? null : WORDS[link]);
