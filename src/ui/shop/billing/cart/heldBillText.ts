// What a held bill is called, and by which words it is found again.

import type { HeldBill, HeldLink } from '../../../base/bills/storedBills.ts';

const HELD_TITLE_MAX = 64; // characters

export function heldBillMatches({ holdId, title, customerName, items }: HeldBill, searched: string): boolean {
  const wanted = searched.trim().toLowerCase();
  const words = [String(holdId ?? ''), title, customerName, ...items.map(({ name }) => name)];
  return words.some((word) => word.toLowerCase().includes(wanted));
}

/** The title that a held bill keeps in the cart. Empty when it was made automatically: it only said at what time the bill was put aside. */
export const customHeldTitle = ({ title = '', autoTitle }: Partial<HeldLink>): string =>
  autoTitle ? '' : title.trim().slice(0, HELD_TITLE_MAX);
