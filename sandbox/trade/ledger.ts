// Payments from and to customers. A payment settles the credit bills that it names; the rest of it is an advance.

import { roundMoney } from '../../src/rules/rounding.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Business, LedgerEntry, Settlement, Stored } from '../state/records.ts';
import type { Author } from '../state/table.ts';
import { sum } from '../values.ts';
import { pendingOf, settledBill } from './bills.ts';

/** Returns what is wrong with these settlements, or null. */
export function settlementProblem(
  cloud: Cloud,
  businessId: number,
  amount: number,
  customerId: number,
  settlements: readonly Settlement[],
): string | null {
  for (const settlement of settlements) {
    const bill = cloud.tables.bill.byId(businessId, settlement.billId);
    if (!bill || bill.fields.customerId !== customerId) return 'A settled bill does not belong to this customer.';
    if (settlement.amount <= 0 || settlement.amount > pendingOf(bill.fields)) {
      return `More than is pending for bill ${bill.fields.receiptNumber}.`;
    }
  }
  const settled = roundMoney(sum(settlements.map((settlement) => settlement.amount)), 3);
  return settled > amount ? 'The settlements are more than the payment.' : null;
}

function settle(cloud: Cloud, business: Business, settlements: readonly Settlement[], direction: 1 | -1): void {
  for (const { billId, amount } of settlements) {
    const bill = cloud.tables.bill.byId(business.businessId, billId);
    if (!bill) continue;
    const creditSettled = roundMoney(bill.fields.creditSettled + direction * amount, 3);
    bill.fields = settledBill(business, { ...bill.fields, creditSettled });
  }
}

export function takeEntry(cloud: Cloud, business: Business, author: Author, uuid: string, fields: LedgerEntry): Stored<'ledger'> {
  settle(cloud, business, fields.settlements, 1);
  return cloud.tables.ledger.add({ id: cloud.nextId('ledger'), uuid, businessId: business.businessId, fields }, author);
}

/** Deletes an entry; what it had settled is owed again. */
export function dropEntry(cloud: Cloud, business: Business, author: Author, entry: Stored<'ledger'>): void {
  settle(cloud, business, entry.fields.settlements, -1);
  cloud.tables.ledger.remove(entry, author);
}
