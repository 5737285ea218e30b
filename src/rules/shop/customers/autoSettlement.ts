// Decides which credit bills a payment settles when the cashier has named none: the oldest first, as the customer would expect.
// The rest of the payment stays as an advance.

import type { Settlement as NamedSettlement } from '../../../contracts/records.ts';
import { isRecord, text, textOf } from '../../values.ts';
import { MAX_SETTLEMENTS } from './settlements.ts';

export interface Settlement {
  /** The bill's uuid, as written in the server's list. */
  readonly orderUuid: string;
  readonly amount: number;
}

const HUNDREDTHS = 100;
const THOUSANDTHS = 1000;

interface OwedBill {
  readonly orderUuid: string;
  readonly owed: number;
  readonly orderedDate: string;
  readonly receiptNumber: string;
}

const byText = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

/**
 * `decimals`: those of the shop's currency; all sums are made in whole minor units, so that no cent is paid twice. `spokenFor`:
 * what payments that are not uploaded yet will settle on named bills; these amounts are left out, because the server refuses a
 * payment for a debt that is settled already.
 */
export function oldestFirst(
  bills: unknown,
  amount: unknown,
  decimals: number,
  spokenFor: readonly NamedSettlement[] = [],
): Settlement[] {
  const unit = decimals === 3 ? THOUSANDTHS : HUNDREDTHS;
  const unitsOf = (value: unknown) => {
    const units = Math.round(Number(value ?? 0) * unit);
    return Number.isFinite(units) ? units : 0;
  };

  const spoken = new Map<unknown, number>();
  for (const bill of spokenFor) spoken.set(bill.orderUUId, (spoken.get(bill.orderUUId) ?? 0) + unitsOf(bill.amount));

  const owedBills = new Map<string, OwedBill>();
  for (const bill of Array.isArray(bills) ? bills.filter(isRecord) : []) {
    const orderUuid = bill.orderUUId ?? bill.orderUuid ?? bill.uuid;
    const owed = unitsOf(bill.pendingAmount ?? bill.balance) - (spoken.get(orderUuid) ?? 0);
    if (typeof orderUuid !== 'string' || text(orderUuid) === null || owed <= 0 || owedBills.has(orderUuid)) continue;
    const { orderedDate, receiptNumber } = bill;
    owedBills.set(orderUuid, { orderUuid, owed, orderedDate: textOf(orderedDate), receiptNumber: textOf(receiptNumber) });
  }

  const settlements: Settlement[] = [];
  let left = unitsOf(amount);
  const inOrder = [...owedBills.values()].sort(
    (a, b) => byText(a.orderedDate, b.orderedDate) || byText(a.receiptNumber, b.receiptNumber),
  );
  for (const { orderUuid, owed } of inOrder) {
    if (left <= 0 || settlements.length === MAX_SETTLEMENTS) break;
    const taken = Math.min(left, owed);
    settlements.push({ orderUuid, amount: taken / unit });
    left -= taken;
  }
  return settlements;
}
