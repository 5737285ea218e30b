// Groups the held bills that were split from one bill, in the order of their letters.

import type { HeldBill, Table } from '../../../../base/bills/storedBills.ts';
import { billLetterIndex, tableBillNameOf } from '../tableBills.ts';
import { billsAtTable } from './tableMoves.ts';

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

const namedByLetter = (bills: readonly HeldBill[]): readonly TableBill[] =>
  bills.toSorted(byLetter).map((bill) => ({ bill, name: tableBillNameOf(bill.title, bill.billLetter) }));

/** The groups come in the order in which their first bills were held. */
export const groupHeldBills = (bills: readonly HeldBill[]): readonly BillGroup[] =>
  [...Map.groupBy(bills, keyOf)].map(([key, members]) => {
    const sorted = namedByLetter(members);
    return { key, title: sorted[0]!.bill.title.trim(), bills: sorted };
  });

/** All bills of a table: its guests may have a second one, held beside the first. */
export const groupAtTable = (table: Table, bills: readonly HeldBill[]): BillGroup => ({
  key: `table:${table.id}`,
  title: table.name,
  bills: namedByLetter(billsAtTable(table, bills)),
});
