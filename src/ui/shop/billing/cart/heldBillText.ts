// What a held bill is called, and by which words it is found again.

import type { HeldBill, HeldLink } from '../../../base/bills/storedBills.ts';

const HELD_TITLE_MAX = 64; // characters

export function heldBillMatches({ holdId, title, customerName, items }: HeldBill, searched: string): boolean {
  const wanted = searched.trim().toLowerCase();
  const words = [String(holdId ?? ''), title, customerName, ...items.map(({ name }) => name)];
  return words.some((word) => word.toLowerCase().includes(wanted));
}

/** The title that a bill keeps when it is taken up again; one made of the time of day said only when it was put aside. */
export const customHeldTitle = ({ title = '', autoTitle }: Partial<HeldLink>): string =>
  autoTitle ? '' : title.trim().slice(0, HELD_TITLE_MAX);
