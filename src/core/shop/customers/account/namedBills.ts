// Remembers the numbers and dates of the open bills that were listed last, so that the voucher of a payment can name the bills it
// pays without waiting for the server. Customers often pay bills that are too old to be stored on this computer.

import type { Settlement } from '../../../../contracts/records.ts';
import type { OwedBill } from './owedBills.ts';

export interface NamedBills {
  /** Replaces the remembered bills with the open bills of the current customer. */
  note(bills: readonly OwedBill[]): void;
  named(settlement: Settlement): Settlement;
}

export function createNamedBills(): NamedBills {
  let listed: ReadonlyMap<unknown, OwedBill> = new Map();
  return Object.freeze<NamedBills>({
    note(bills) {
      listed = new Map(bills.map((bill) => [bill.uuid ?? bill.orderUUId, bill]));
    },
    named(settlement) {
      const bill = listed.get(settlement.orderUUId);
      if (!bill) return settlement;
      const { salesOrderId, receiptNumber, orderedDate, netPrice } = bill;
      return { salesOrderId, receiptNumber, orderedDate, netPrice, ...settlement };
    },
  });
}
