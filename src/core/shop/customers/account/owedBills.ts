// What is still owed on each bill once the server has all that this computer did. Sums are made in thousandths, the finest money that a shop
// counts in.

import type { Fields, Settlement } from '../../../../contracts/records.ts';
import { wholeMinor } from '../../../../rules/rounding.ts';
import { oldestFirst } from '../../../../rules/shop/customers/autoSettlement.ts';
import { numberOf, text } from '../../../../rules/values.ts';

/** As the server lists it; some answers name the bill or the amount otherwise. */
export type OwedBill = Fields<
  'uuid' | 'orderUUId' | 'salesOrderId' | 'receiptNumber' | 'orderedDate' | 'netPrice' | 'pendingAmount' | 'balance'
>;

export type AccountMove =
  | { readonly kind: 'sale'; readonly bill: OwedBill }
  | { readonly kind: 'refund'; readonly billUuid: string; readonly amount: number }
  /** Null pays the oldest bills, whichever these are when it goes up. */
  | { readonly kind: 'payment'; readonly amount: number; readonly settlements: readonly Settlement[] | null }
  /** Its bills are owed again. */
  | { readonly kind: 'deleted'; readonly settlements: readonly Settlement[] };

const THOUSANDTHS = 1000;
const unitsOf = (amount: unknown) => wholeMinor(numberOf(amount) * THOUSANDTHS);
const uuidOf = (bill: OwedBill) => text(bill.uuid ?? bill.orderUUId);
const owedOn = (bill: OwedBill) => unitsOf(bill.pendingAmount ?? bill.balance);

const namedIn = (moves: readonly AccountMove[]) =>
  moves.flatMap((move) => (move.kind === 'payment' ? (move.settlements ?? []) : []));

/** `moves` in the order in which the server gets them. */
export function owedAfter(listed: readonly OwedBill[], moves: readonly AccountMove[], decimals: number): OwedBill[] {
  const bills = new Map<string, { readonly bill: OwedBill; owed: number }>();
  const add = (bill: OwedBill) => {
    const uuid = uuidOf(bill);
    if (uuid !== null && !bills.has(uuid)) bills.set(uuid, { bill, owed: owedOn(bill) });
  };
  const pay = (uuid: unknown, amount: unknown) => {
    const known = bills.get(String(uuid));
    if (known) known.owed = Math.max(0, known.owed - unitsOf(amount));
  };
  const result = () =>
    [...bills.values()].filter(({ owed }) => owed > 0).map(({ bill, owed }) => ({ ...bill, pendingAmount: owed / THOUSANDTHS }));

  listed.forEach(add);
  for (const [at, move] of moves.entries()) {
    switch (move.kind) {
      case 'sale':
        add(move.bill);
        break;
      case 'refund':
        pay(move.billUuid, move.amount);
        break;
      case 'payment':
        for (const { orderUUId, amount } of move.settlements ?? []) pay(orderUUId, amount);
        if (move.settlements) break;
        for (const { orderUuid, amount } of oldestFirst(result(), move.amount, decimals, namedIn(moves.slice(at + 1)))) {
          pay(orderUuid, amount);
        }
        break;
      case 'deleted':
        for (const { orderUUId, amount, ...bill } of move.settlements) {
          const known = bills.get(String(orderUUId));
          if (known) known.owed += unitsOf(amount);
          else add({ ...bill, uuid: orderUUId, orderUUId, pendingAmount: amount });
        }
    }
  }
  return result();
}

function billsOf(move: AccountMove): readonly unknown[] {
  if (move.kind === 'sale') return [uuidOf(move.bill)];
  return move.kind === 'refund' ? [move.billUuid] : (move.settlements ?? []).map(({ orderUUId }) => orderUUId);
}

/**
 * For an answer that may or may not hold the moves made here since a list that was `certain`; `now` is what that list came to with them. Of the
 * bills that they left alone the answer knows better, since others take payments too.
 */
export function withAnswer(
  certain: readonly OwedBill[],
  moves: readonly AccountMove[],
  now: readonly OwedBill[],
  answer: readonly OwedBill[],
): OwedBill[] {
  const named = new Set(moves.flatMap(billsOf));
  const [before, after] = [certain, now].map((bills) => new Map(bills.map((bill) => [uuidOf(bill), owedOn(bill)])));
  const isMoved = (bill: OwedBill) => {
    const uuid = uuidOf(bill);
    return named.has(uuid) || before?.get(uuid) !== after?.get(uuid); // a payment may name none
  };
  return [...now.filter(isMoved), ...answer.filter((bill) => !isMoved(bill))];
}
