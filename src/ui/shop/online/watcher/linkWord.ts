import type { onlineOrders } from '../../../locales/features/onlineOrders.ts';

const WORDS = new Map<string | null, keyof typeof onlineOrders>([
  ['alreadyBilled', 'linkAlreadyBilled'],
  ['alreadyClosed', 'linkAlreadyClosed'],
  ['noPermission', 'linkNoPermission'],
  ['notFound', 'linkNotFound'],
]);

/** Why a saved bill doesn't belong to its online order; null when it does. */
export const onlineOrderLinkWordKey = (link: string | null) => WORDS.get(link) ?? null;
