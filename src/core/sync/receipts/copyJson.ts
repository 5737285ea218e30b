// Makes the stored copy of a bill that the server returned. The server spells some fields differently from the body that a
// counter sends; receipts, refunds and reports read the body's names, so the copy gets them beside the server's own.

import type { BillRecord, CloudBill, CloudBillLine, CloudBillTax, Fields } from '../../../contracts/records.ts';
import { isRecord, text } from '../../../rules/values.ts';
import { posInt } from '../pull/pullMap.ts';

/** Marks a bill that was not made here. */
export const COPY_MARKER = 'desktopCopy';

export function isCopy(bill: BillRecord & Fields<typeof COPY_MARKER>): boolean {
  return bill[COPY_MARKER] === 1 || bill[COPY_MARKER] === true;
}

/** Sets `name` to the first of the given members that holds a text; returns the record as it is when none does. */
function named<R extends object>(record: R, name: keyof R, ...members: readonly (keyof R)[]): R {
  const value = members.map((member) => text(record[member])).find((found) => found !== null);
  return value === undefined ? record : { ...record, [name]: value };
}

const taxOf = (tax: unknown) => (isRecord(tax) ? named<CloudBillTax>(tax, 'taxUUID', 'taxUUID', 'taxUUId') : tax);

function lineOf(line: unknown): unknown {
  if (!isRecord(line)) return line;
  const linked = named<CloudBillLine>(line, 'refundedOrderItemUUID', 'refundedOrderItemUUID', 'refundedSaleItemOrderUUID');
  const copy = named(linked, 'productUUID', 'productUUID', 'productUUId');
  const taxes = copy.listOrderItemTax;
  return Array.isArray(taxes) ? { ...copy, listOrderItemTax: taxes.map(taxOf) } : copy;
}

/** `customerUuidOf` finds the customer's uuid by the server's id. */
export function copyJsonOf(
  row: CloudBill & Fields<'shiftUuid'>,
  customerUuidOf: (serverId: number) => string | null,
): CloudBill & Fields<typeof COPY_MARKER> {
  // Leaves out the shift, which is another counter's: its cash must not be counted in this till's drawer.
  const { shiftUUID: _, shiftUuid: __, ...bill } = row;
  const userId = posInt(row.createdByUserId) ?? posInt(row.userId);
  const customerId = posInt(row.customerId);
  const customerUUID = text(row.customerUUID) ?? (customerId === null ? null : customerUuidOf(customerId));
  const lines = Array.isArray(row.listOrderItems) ? row.listOrderItems : [];
  return {
    ...named(bill, 'refundedOrderUUID', 'refundedOrderUUID', 'refundedSaleOrderUUID'),
    ...(userId !== null && { userId, createdByUserId: userId, employeeId: row.employeeId ?? userId }),
    ...(customerUUID !== null && { customerUUID }),
    listOrderItems: lines.map(lineOf),
    [COPY_MARKER]: 1,
  };
}
