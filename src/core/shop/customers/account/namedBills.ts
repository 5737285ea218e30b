// A customer often pays bills that are older than those which this computer keeps. It knows their numbers and days from the list that the money
// was put on, and a payment takes them along: its voucher names them at once, and not when the server has answered.

import type { Settlement } from '../../../../contracts/records.ts';
import type { OwedBill } from './owedBills.ts';

export interface NamedBills {
  /** Those of the customer who is asked for now. */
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
