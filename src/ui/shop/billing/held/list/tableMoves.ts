// Guests change tables, and two tables pay together. A held bill sits where its title says, so a move is a new title; bills that join become one,
// under the name of the one that was chosen first.

import { cleanSum } from '../../../../../rules/rounding.ts';
import type { OrderDiscount } from '../../../../../rules/shop/billing/linePricing.ts';
import { isOnlineOrderCode } from '../../../../../rules/shop/online/cartOrder.ts';
import {
  type CartCharge,
  type HeldBill,
  type HeldLink,
  type ItemInputs,
  readHeldBill,
  type Table,
} from '../../../../base/bills/storedBills.ts';
import { dropHeldBill, isHeldAs } from '../heldBill.ts';
import { tableOfBill } from '../tables.ts';

export const billsAtTable = (table: Table, bills: readonly HeldBill[]): readonly HeldBill[] =>
  bills.filter((bill) => tableOfBill(bill, [table]) !== null);

export const freeTablesOf = (tables: readonly Table[], bills: readonly HeldBill[]): readonly Table[] =>
  tables.filter((table) => billsAtTable(table, bills).length === 0);

export interface MergeCandidate {
  readonly bill: HeldBill;
  readonly table: Table;
}

/** Every other bill that sits at a table. A bill closes one online order: of two, the other would stay open, and be billed again. */
export function mergeCandidatesOf(
  tables: readonly Table[],
  bills: readonly HeldBill[],
  holdId: HeldLink['holdId'],
): readonly MergeCandidate[] {
  const hasOrder = isOnlineOrderCode(bills.find(isHeldAs(holdId))?.orderCode ?? null);
  return dropHeldBill(bills, holdId).flatMap((bill) => {
    const table = tableOfBill(bill, tables);
    return table && !(hasOrder && isOnlineOrderCode(bill.orderCode)) ? [{ bill, table }] : [];
  });
}

/** The same list when somebody sits there by now. */
export function moveHeldBillToTable(bills: readonly HeldBill[], holdId: HeldLink['holdId'], table: Table): readonly HeldBill[] {
  const isMoved = isHeldAs(holdId);
  if (!bills.some(isMoved) || billsAtTable(table, dropHeldBill(bills, holdId)).length > 0) return bills;
  return bills.map((bill) => {
    if (!isMoved(bill)) return bill;
    const { splitGroup, billLetter, autoTitle, ...rest } = bill.record;
    return readHeldBill({ ...rest, title: table.name });
  });
}

const chargeKeyOf = ({ uuid, name }: CartCharge) => uuid ?? (name ?? '').trim().toLowerCase();

function appendLinesWithNewIds(source: readonly ItemInputs[], target: readonly ItemInputs[], now: number): readonly ItemInputs[] {
  const first = Math.max(now, ...source.map(({ id }) => id)) + 1;
  return [...source, ...target.map((line, at) => ({ ...line, id: first + at }))];
}

export interface MergeTools {
  /** Epoch ms. */
  readonly now: number;
  readonly totalOf: (bill: HeldBill) => number;
  /** What its discount comes to. */
  readonly discountOf: (bill: HeldBill) => number;
  readonly decimals: number;
}

/** Each table gets off what it would have got alone: nobody has given one's percentage on the other's goods. */
function joinedDiscount(source: HeldBill, target: HeldBill, { discountOf, decimals }: MergeTools): OrderDiscount | null {
  const [own, other] = [source.orderDiscount, target.orderDiscount];
  if (own?.type === 'percentage' && other?.type === 'percentage' && own.value === other.value) return own;
  const value = cleanSum(discountOf(source) + discountOf(target), decimals);
  return value > 0 ? { type: 'fixed', value } : null;
}

/** `holdId` keeps its name and its number; the other bill's lines come to it, and its table is free. */
export function mergeHeldBills(
  bills: readonly HeldBill[],
  holdId: HeldLink['holdId'],
  otherId: HeldLink['holdId'],
  tools: MergeTools,
): readonly HeldBill[] {
  const source = bills.find(isHeldAs(holdId));
  const target = bills.find(isHeldAs(otherId));
  if (!source || !target || source === target) return bills;

  const known = new Set(source.extraCharges.map(chargeKeyOf));
  const merged = {
    ...source.record,
    items: appendLinesWithNewIds(source.items, target.items, tools.now),
    extraCharges: [...source.extraCharges, ...target.extraCharges.filter((charge) => !known.has(chargeKeyOf(charge)))],
    orderDiscount: joinedDiscount(source, target, tools),
    customer: (source.customer ?? target.customer)?.record ?? null,
    customerName: source.customerName || target.customerName,
    diningOption: source.record.diningOption || target.record.diningOption || null, // older versions kept its name alone
    orderNote: source.orderNote.trim() || target.orderNote.trim(),
    // An online order whose code got lost would stay open, and be billed again.
    orderCode: source.orderCode ?? target.orderCode,
    sentAs: source.sentAs ?? target.sentAs,
  };
  const joined = readHeldBill({ ...merged, total: tools.totalOf(readHeldBill(merged)) });
  return dropHeldBill(bills, target.holdId).map((bill) => (bill === source ? joined : bill));
}

/** A new title takes a bill out of its table's group; blanks around it make none. */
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
