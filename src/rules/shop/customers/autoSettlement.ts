// Which credit bills a payment pays when the cashier named none: the oldest first, as the customer would expect. What is left
// stays as an advance.

import type { Settlement as NamedSettlement } from '../../../contracts/records.ts';
import { isRecord, text, textOf } from '../../values.ts';
import { MAX_SETTLEMENTS } from './settlements.ts';

export interface Settlement {
  /** Of the bill, as the server's list gave it. */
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
 * `decimals` is how exactly the shop's money counts. Every sum is made in whole units, so no cent is paid twice. `spokenFor`: what payments that
 * are still to come give to bills by name; the server refuses a payment for a debt that is no more.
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
