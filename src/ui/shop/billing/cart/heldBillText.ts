// What a held bill is called, and by which words it is found again.

import { customerIn } from '../../../../rules/shop/customers/customerRecord.ts';
import { type JsonRecord, recordsOf, text } from '../../../../rules/values.ts';

const HELD_TITLE_MAX = 64; // characters

export const heldBillCustomerName = ({ customerName, customer }: JsonRecord): string =>
  text(customerName) ?? customerIn(customer)?.displayName ?? '';

export const cartLineName = ({ name, productName, itemName }: JsonRecord): string =>
  text(name) ?? text(productName) ?? text(itemName) ?? '';

export function heldBillMatches(bill: JsonRecord, searched: string): boolean {
  const wanted = searched.trim().toLowerCase();
  const words = [bill.holdId, bill.title, heldBillCustomerName(bill), ...recordsOf(bill.items).map(cartLineName)];
  return words.some((word) =>
    String(word ?? '')
      .toLowerCase()
      .includes(wanted),
  );
}

/** The title that a bill keeps when it is taken up again; one made of the time of day said only when it was put aside. */
export const customHeldTitle = (bill: JsonRecord | null): string =>
  !bill || bill.autoTitle ? '' : (text(bill.title) ?? '').slice(0, HELD_TITLE_MAX);
