// The bills that came from one, put together again: a table with its guests' bills in the order of their letters.

import type { HeldBill } from '../../../../base/bills/storedBills.ts';
import { billLetterIndex, tableBillNameOf } from '../tableBills.ts';

export interface TableBill {
  readonly bill: HeldBill;
  /** "5-A"; empty for a bill without a title. */
  readonly name: string;
}

export interface BillGroup {
  readonly key: string;
  readonly title: string;
  readonly bills: readonly TableBill[];
}

const keyOf = ({ splitGroup, holdId }: HeldBill) => splitGroup ?? `hold:${holdId}`;

function placeOf({ billLetter }: HeldBill): number {
  const place = billLetterIndex(billLetter);
  return place < 0 ? Number.POSITIVE_INFINITY : place;
}

const byLetter = (one: HeldBill, other: HeldBill) =>
  placeOf(one) === placeOf(other) ? (one.holdId ?? 0) - (other.holdId ?? 0) : placeOf(one) - placeOf(other);

/** In the order in which the first of each was held. */
export const groupHeldBills = (bills: readonly HeldBill[]): readonly BillGroup[] =>
  [...Map.groupBy(bills, keyOf)].map(([key, members]) => {
    const sorted = members.toSorted(byLetter);
    return {
      key,
      title: sorted[0]!.title.trim(),
      bills: sorted.map((bill) => ({ bill, name: tableBillNameOf(bill.title, bill.billLetter) })),
    };
  });
