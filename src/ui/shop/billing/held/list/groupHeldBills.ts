// The bills that came from one, put together again: a table with its guests' bills in the order of their letters.

import { numberOf } from '../../../../../rules/values.ts';
import type { HeldBill } from '../../../../base/bills/heldBills.ts';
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

const titleOf = ({ title }: HeldBill) => String(title ?? '').trim();
const keyOf = ({ splitGroup, holdId }: HeldBill) => (splitGroup ? String(splitGroup) : `hold:${holdId}`);

function placeOf({ billLetter }: HeldBill): number {
  const place = billLetterIndex(billLetter);
  return place < 0 ? Number.POSITIVE_INFINITY : place;
}

const byLetter = (one: HeldBill, other: HeldBill) =>
  placeOf(one) === placeOf(other) ? numberOf(one.holdId) - numberOf(other.holdId) : placeOf(one) - placeOf(other);

/** In the order in which the first of each was held. */
export const groupHeldBills = (bills: readonly HeldBill[]): readonly BillGroup[] =>
  [...Map.groupBy(bills, keyOf)].map(([key, members]) => {
    const sorted = members.toSorted(byLetter);
    return {
      key,
      title: titleOf(sorted[0] ?? {}),
      bills: sorted.map((bill) => ({
        bill,
        name: tableBillNameOf(titleOf(bill), bill.billLetter ? String(bill.billLetter) : null),
      })),
    };
  });
