// The shop's books as a careful owner would keep them by hand: every deed is entered once, at the moment the counter was told that
// it is saved. Whatever the till and the cloud say is compared with them.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { type JsonRecord, numberOf, recordsOf } from '../../../src/rules/values.ts';

export const PaidBy = Object.freeze({ Credit: 1, Cash: 2, Upi: 11 });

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
  sold(bill: JsonRecord, times?: 1 | -1): void;
  refunded(refund: JsonRecord): void;
  movedCash(type: number, amount: number): void;
  figures(): RegisterFigures;
}

/** Somebody at work in one of the businesses. */
export interface Place {
  readonly email: string;
  readonly userId: number;
  readonly businessId: number;
  readonly books: ShopBooks;
  shift: ShiftBook | null;
  /** What he sold and hasn't changed since: it may be refunded. */
  sold: JsonRecord[];
}

export interface CustomerBook {
  readonly uuid: string;
  readonly displayName: string;
  /** Null = as much credit as he likes. */
  readonly limit: number | null;
  /** Below 0 when he owes. */
  balance: number;
}

/** Of one business; two cashiers share its customers and shelves. */
export interface ShopBooks {
  readonly customers: CustomerBook[];
  /** By the product's uuid. */
  readonly stock: Map<string, number>;
  /** Amounts of all bills and refunds by uuid. */
  readonly bills: Map<string, number>;
}

export const clean = (amount: number) => roundMoney(amount, 3);

export function paidWith(bill: JsonRecord, type: number): number {
  const payments = recordsOf(bill.listOrderPayments).filter(({ paymentTypeId }) => Number(paymentTypeId) === type);
  return clean(payments.reduce((sum, { paymentTotal }) => sum + Math.abs(numberOf(paymentTotal)), 0));
}

export function openShiftBook(uuid: string, cashOnStart: number): ShiftBook {
  const sums = { net: 0, refund: 0, cashPaid: 0, cashRefunded: 0, cashIn: 0, cashOut: 0 };
  const add = (name: keyof typeof sums, amount: number) => {
    sums[name] = clean(sums[name] + amount);
  };
  return {
    uuid,
    sold(bill, times = 1) {
      add('net', times * numberOf(bill.netPrice));
      add('cashPaid', times * paidWith(bill, PaidBy.Cash));
    },
    refunded(refund) {
      add('refund', Math.abs(numberOf(refund.netPrice)));
      add('cashRefunded', paidWith(refund, PaidBy.Cash));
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
}

/** The lines of a bill leave the shelf, or come back to it. */
export function moveStock({ stock }: ShopBooks, bill: JsonRecord, direction: 1 | -1): void {
  for (const { productUUID, quantity } of recordsOf(bill.listOrderItems)) {
    const uuid = String(productUUID);
    stock.set(uuid, clean((stock.get(uuid) ?? 0) + direction * numberOf(quantity)));
  }
}
