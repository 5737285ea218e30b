// The shop's books as an owner would keep them by hand: each step of the random shop day is entered once, as soon as the till has
// reported it as saved. What the tills and the cloud show is compared with them.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { type JsonRecord, numberOf, recordsOf } from '../../../src/rules/values.ts';
import type { WorkerTill } from '../workerTill.ts';

export const PaidBy = Object.freeze({ Credit: 1, Cash: 2, Upi: 11, Points: 100 });

/** What the register has to show. */
export interface RegisterFigures {
  readonly cashOnStart: number;
  readonly totalNetSale: number;
  readonly totalRefund: number;
  readonly totalCashPayment: number;
  readonly totalCashRefund: number;
  readonly totalCashIn: number;
  readonly totalCashOut: number;
  readonly totalExpectedCashAmount: number;
}

export interface ShiftBook {
  readonly uuid: string;
  /** The till has read this shift from the server. */
  isKnown: boolean;
  /** Set when another device has closed this shift; `next` is the shift that it has opened instead, if any. */
  closedElsewhere: { readonly next: ShiftBook | null } | null;
  sold(bill: JsonRecord, times?: 1 | -1): void;
  refunded(refund: JsonRecord): void;
  movedCash(type: number, amount: number): void;
  figures(): RegisterFigures;
}

/** A user at work in one of the businesses, at either till. */
export interface Place {
  readonly email: string;
  readonly userId: number;
  readonly businessId: number;
  readonly books: ShopBooks;
  till: WorkerTill;
  shift: ShiftBook | null;
  lastCustomer: CustomerBook | null;
}

export interface CustomerBook {
  /** Changes when the customer is deleted and created again; his name stays. */
  uuid: string;
  readonly displayName: string;
  /** Null = unlimited credit. */
  limit: number | null;
  readonly hasPoints?: boolean;
  /** Below 0 when he owes. */
  balance: number;
  /** Some of his money may belong to no bill: he paid more than he owed, or returned goods that he had paid. */
  hasPaidAhead: boolean;
  /** Another device has deleted him. Records of his that wait to upload, or are still made before the till knows, create him again. */
  isDeleted: boolean;
  isMissed: boolean;
}

export interface SoldBill {
  readonly body: JsonRecord;
  /** Who sold it, and at which till; null when it was sold on another device or saved by the server. */
  readonly seller: Place | null;
  readonly till: WorkerTill | null;
  readonly shift: ShiftBook | null;
  readonly customer: CustomerBook | null;
  /** Pieces that are not refunded, by the uuid of their line. */
  readonly left: Map<string, number>;
  readonly refunds: JsonRecord[];
  /** Until all tills agree again, only this counter may refund the bill: two would not know of each other's refunds. */
  returnedAt: Place | null;
}

/** A payment on a customer's account. */
export interface PaymentBook {
  readonly uuid: string;
  readonly customer: CustomerBook;
  readonly amount: number;
  readonly shift: ShiftBook | null;
  comment: string;
  isDeleted: boolean;
}

/** The books of one business; its cashiers share customers and stock. */
export interface ShopBooks {
  readonly customers: CustomerBook[];
  /** By the product's uuid. */
  readonly stock: Map<string, number>;
  /** Amounts of all bills and refunds by uuid. */
  readonly bills: Map<string, number>;
  readonly sold: SoldBill[];
  readonly payments: PaymentBook[];
  /** All shifts, also the closed ones. */
  readonly shifts: ShiftBook[];
}

export const openShopBooks = (): ShopBooks => ({
  customers: [],
  stock: new Map(),
  bills: new Map(),
  sold: [],
  payments: [],
  shifts: [],
});

export const clean = (amount: number) => roundMoney(amount, 3);

const amountOf = (bill: JsonRecord) => Math.abs(numberOf(bill.netPrice));

/** The sums paid for these bills, by payment method. */
export function waysOf(...bills: readonly JsonRecord[]): Readonly<Record<string, number>> {
  const ways: Record<string, number> = {};
  for (const { paymentTypeId, paymentTotal } of bills.flatMap(({ listOrderPayments }) => recordsOf(listOrderPayments))) {
    const way = String(paymentTypeId);
    ways[way] = clean((ways[way] ?? 0) + Math.abs(numberOf(paymentTotal)));
  }
  return ways;
}

export const paidWith = (bill: JsonRecord, type: number): number => waysOf(bill)[type] ?? 0;

export function openShiftBook({ shifts }: ShopBooks, uuid: string, cashOnStart: number): ShiftBook {
  const sums = { net: 0, refund: 0, cashPaid: 0, cashRefunded: 0, cashIn: 0, cashOut: 0 };
  const add = (name: keyof typeof sums, amount: number) => {
    sums[name] = clean(sums[name] + amount);
  };
  const shift: ShiftBook = {
    uuid,
    isKnown: false,
    closedElsewhere: null,
    sold(bill, times = 1) {
      add('net', times * amountOf(bill));
      add('cashPaid', times * paidWith(bill, PaidBy.Cash));
    },
    /** A refund is paid out in full: what no other payment method returns is taken out of the drawer. */
    refunded(refund) {
      const { [PaidBy.Cash]: _cash, ...otherWays } = waysOf(refund);
      add('refund', amountOf(refund));
      add('cashRefunded', amountOf(refund) - Object.values(otherWays).reduce((sum, amount) => sum + amount, 0));
    },
    movedCash: (type, amount) => add(type === 1 ? 'cashIn' : 'cashOut', amount),
    figures: () => ({
      cashOnStart,
      totalNetSale: sums.net,
      totalRefund: sums.refund,
      totalCashPayment: sums.cashPaid,
      totalCashRefund: sums.cashRefunded,
      totalCashIn: sums.cashIn,
      totalCashOut: sums.cashOut,
      totalExpectedCashAmount: clean(cashOnStart + sums.cashPaid + sums.cashIn - sums.cashRefunded - sums.cashOut),
    }),
  };
  shifts.push(shift);
  return shift;
}

/** Takes the goods of a bill off the stock, or puts them back. */
export function moveStock({ stock }: ShopBooks, bill: JsonRecord, direction: 1 | -1): void {
  for (const { productUUID, quantity } of recordsOf(bill.listOrderItems)) {
    const uuid = String(productUUID);
    stock.set(uuid, clean((stock.get(uuid) ?? 0) + direction * numberOf(quantity)));
  }
}

export function enterBill(at: Pick<Place, 'books' | 'shift'>, body: JsonRecord, from: Partial<SoldBill> = {}): void {
  const { books, shift } = at;
  const { customer = null } = from;
  books.bills.set(String(body.uuid), amountOf(body));
  shift?.sold(body);
  moveStock(books, body, -1);
  if (customer) customer.balance = clean(customer.balance - paidWith(body, PaidBy.Credit));
  const left = new Map(recordsOf(body.listOrderItems).map(({ uuid, quantity }) => [String(uuid), numberOf(quantity)]));
  books.sold.push({ body, seller: null, till: null, shift, customer, left, refunds: [], returnedAt: null, ...from });
}

/** Enters the refund of one piece. */
export function enterRefund(at: Place, sale: SoldBill, lineUuid: string, refund: JsonRecord): void {
  const { books, shift } = at;
  books.bills.set(String(refund.uuid), amountOf(refund));
  shift?.refunded(refund);
  const line = recordsOf(sale.body.listOrderItems).find(({ uuid }) => uuid === lineUuid);
  moveStock(books, { listOrderItems: [{ ...line, quantity: 1 }] }, 1);
  sale.left.set(lineUuid, (sale.left.get(lineUuid) ?? 0) - 1);
  sale.refunds.push(refund);
  sale.returnedAt = at;
  const credit = paidWith(refund, PaidBy.Credit);
  if (!sale.customer || credit === 0) return;
  sale.customer.balance = clean(sale.customer.balance + credit);
  sale.customer.hasPaidAhead = true;
}
