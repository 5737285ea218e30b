// Computes what is still owed on each bill once the server has received everything that was done on this computer. Amounts are
// added up in thousandths, the smallest unit of any currency.

import type { Fields, Settlement } from '../../../../contracts/records.ts';
import { wholeMinor } from '../../../../rules/rounding.ts';
import { oldestFirst } from '../../../../rules/shop/customers/autoSettlement.ts';
import { numberOf, text } from '../../../../rules/values.ts';

/** An open bill as the server lists it. Some answers call the uuid `orderUUId` and the open amount `balance`. */
export type OwedBill = Fields<
  'uuid' | 'orderUUId' | 'salesOrderId' | 'receiptNumber' | 'orderedDate' | 'netPrice' | 'pendingAmount' | 'balance'
>;

export type AccountMove =
  | { readonly kind: 'sale'; readonly bill: OwedBill }
  | { readonly kind: 'refund'; readonly billUuid: string; readonly amount: number }
  /** With `settlements` null, the money pays the bills that are the oldest when the payment is uploaded. */
  | { readonly kind: 'payment'; readonly amount: number; readonly settlements: readonly Settlement[] | null }
  /** A deleted payment: the bills that it paid are owed again. */
  | { readonly kind: 'deleted'; readonly settlements: readonly Settlement[] };

const THOUSANDTHS = 1000;
const unitsOf = (amount: unknown) => wholeMinor(numberOf(amount) * THOUSANDTHS);
const uuidOf = (bill: OwedBill) => text(bill.uuid ?? bill.orderUUId);
const owedOn = (bill: OwedBill) => unitsOf(bill.pendingAmount ?? bill.balance);

const namedIn = (moves: readonly AccountMove[]) =>
  moves.flatMap((move) => (move.kind === 'payment' ? (move.settlements ?? []) : []));

/** The bills that are still owed after the `moves`, which must be in upload order. */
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
 * Merges an answer of which it is unknown whether it contains the `moves` made here. `certain` is the last list without that
 * doubt, and `now` is that list after the moves. Bills that the moves changed are taken from `now`, all others from the answer,
 * since other tills take payments too.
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
    return named.has(uuid) || before?.get(uuid) !== after?.get(uuid); // a payment may name no bill
  };
  return [...now.filter(isMoved), ...answer.filter((bill) => !isMoved(bill))];
}
