// Moves a held bill to another table, and merges the bills of two tables. A bill belongs to the table that its title names, so a move changes the
// title. A merged bill keeps the name of the one that was chosen first.

import { isSameCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { confirmOnlineCustomer, linesWithoutOrder } from '../../../../../rules/shop/online/cartOrder.ts';
import {
  type BillTerms,
  type HeldBill,
  type HeldLink,
  type ItemInputs,
  readHeldBill,
  type Table,
} from '../../../../base/bills/storedBills.ts';
import { keptTermsOf, UNSENT } from '../../cart/keptBill.ts';
import { dropHeldBill, isHeldAs } from '../heldBill.ts';
import { tableOfBill } from '../tables.ts';
import { type BillParts, joinBills, type Pricing } from './joinBills.ts';

export const billsAtTable = (table: Table, bills: readonly HeldBill[]): readonly HeldBill[] =>
  bills.filter((bill) => tableOfBill(bill, [table]) !== null);

export const freeTablesOf = (tables: readonly Table[], bills: readonly HeldBill[]): readonly Table[] =>
  tables.filter((table) => billsAtTable(table, bills).length === 0);

export interface MergeCandidate {
  readonly bill: HeldBill;
  readonly table: Table;
}

/**
 * A bill can close only one online order, and is only one sale to the server. When both bills have an order, or both were sent already, the second
 * one would stay open and be billed again.
 */
const mayBecomeOne = (one: HeldBill, other: HeldBill) => !(one.orderCode && other.orderCode) && !(one.sentAs && other.sentAs);

/** All other bills at tables that can be merged with this one. */
export function mergeCandidatesOf(
  tables: readonly Table[],
  bills: readonly HeldBill[],
  holdId: HeldLink['holdId'],
): readonly MergeCandidate[] {
  const source = bills.find(isHeldAs(holdId));
  return dropHeldBill(bills, holdId).flatMap((bill) => {
    const table = tableOfBill(bill, tables);
    return table && source && mayBecomeOne(source, bill) ? [{ bill, table }] : [];
  });
}

/** Returns the same list when the table has a bill by now. */
export function moveHeldBillToTable(bills: readonly HeldBill[], holdId: HeldLink['holdId'], table: Table): readonly HeldBill[] {
  const isMoved = isHeldAs(holdId);
  if (!bills.some(isMoved) || billsAtTable(table, dropHeldBill(bills, holdId)).length > 0) return bills;
  return bills.map((bill) => {
    if (!isMoved(bill)) return bill;
    const { splitGroup, billLetter, autoTitle, ...rest } = bill.record;
    return readHeldBill({ ...rest, title: table.name });
  });
}

function appendLinesWithNewIds(source: readonly ItemInputs[], target: readonly ItemInputs[], now: number): readonly ItemInputs[] {
  const first = Math.max(now, ...source.map(({ id }) => id)) + 1;
  return [...source, ...target.map((line, at) => ({ ...line, id: first + at }))];
}

export interface MergeTools extends Pricing {
  /** Epoch ms. */
  readonly now: number;
}

type Part = BillParts & BillTerms;

const joinParts = (one: Part, other: Part, items: Part['items'], tools: MergeTools): Part => ({
  ...joinBills(one, other, items, tools),
  customer: one.customer ?? other.customer,
  diningOption: one.diningOption ?? other.diningOption,
  orderNote: one.orderNote.trim() || other.orderNote.trim(),
});

/** What would be left of both bills if their online order were cancelled. */
function partWithoutOrder(bills: readonly HeldBill[], items: Part['items'], tools: MergeTools): Part | null {
  const [one, other] = bills
    .map((bill): Part => ({ ...bill, ...bill.withoutOrder, items: linesWithoutOrder(bill.items, bill.orderCode) }))
    .filter((part) => part.items.length > 0);
  return one && other ? joinParts(one, other, items, tools) : (one ?? null);
}

/** Adds the lines of bill `otherId` to bill `holdId`, which keeps its name and its number. The other bill is removed, and its table is free. */
export function mergeHeldBills(
  bills: readonly HeldBill[],
  holdId: HeldLink['holdId'],
  otherId: HeldLink['holdId'],
  tools: MergeTools,
): readonly HeldBill[] {
  const source = bills.find(isHeldAs(holdId));
  const target = bills.find(isHeldAs(otherId));
  if (!source || !target || source === target || !mayBecomeOne(source, target)) return bills;

  const items = appendLinesWithNewIds(source.items, target.items, tools.now);
  const parts = joinParts(source, target, items, tools);
  const orderOf = ({ orderCode, items: own }: HeldBill, ids: readonly number[], { customer: chosen }: HeldBill) =>
    orderCode && {
      ...(chosen && isSameCustomer(chosen, parts.customer) ? confirmOnlineCustomer(orderCode) : orderCode),
      lineIds: ids.filter((_, at) => !orderCode.lineIds || orderCode.lineIds.includes(own[at]!.id)),
    };
  const ids = items.map(({ id }) => id);
  // An online order whose code got lost would stay open, and be billed again.
  const orderCode =
    orderOf(source, ids.slice(0, source.items.length), target) ?? orderOf(target, ids.slice(source.items.length), source);
  const others = orderCode && partWithoutOrder([source, target], linesWithoutOrder(items, orderCode), tools);
  const joined = readHeldBill({
    ...source.record,
    ...UNSENT,
    ...keptTermsOf(parts),
    items,
    total: tools.totalsOf(parts).netPrice,
    customerName: source.customerName || target.customerName,
    diningOption: source.record.diningOption || target.record.diningOption || null, // older versions kept its name alone
    orderCode,
    withoutOrder: others && keptTermsOf(others),
    sentAs: source.sentAs ?? target.sentAs,
  });
  return dropHeldBill(bills, target.holdId).map((bill) => (bill === source ? joined : bill));
}

/** A new title takes the bill out of its table's group. Spaces around the old title don't make it a new one. */
export function renameHeldBill(bills: readonly HeldBill[], holdId: HeldLink['holdId'], typed: string): readonly HeldBill[] {
  const title = typed.trim();
  const isRenamed = isHeldAs(holdId);
  return bills.map((bill) => {
    if (!isRenamed(bill)) return bill;
    if (title === bill.title.trim()) return readHeldBill({ ...bill.record, title });
    const { splitGroup, billLetter, autoTitle, ...rest } = bill.record;
    return readHeldBill({ ...rest, title, ...(title === '' && bill.autoTitle && { autoTitle }) });
  });
}
