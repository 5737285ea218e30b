// How the bill on the counter's screen is going to be paid. Without a choice it is paid in cash, to the last paisa.

import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import type { Payment } from '../../../../../rules/shop/billing/billTotals.ts';
import { sumOf } from '../../../../../rules/shop/billing/linePricing.ts';
import { type PaymentType, withoutLoyaltyPaymentType } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { CartView } from '../../cart/cartBill.ts';

export interface CounterMethod {
  readonly id: number;
  /** As the shop named it. */
  readonly name: string;
}

export interface CounterPaymentLine {
  readonly method: string;
  readonly paymentTypeId: number;
  /** What the card shows: the cash received, or the part of the bill that is paid so. */
  readonly amount: number;
  readonly tendered: number;
  readonly change: number;
}

export interface CounterPaymentSelection {
  readonly payments: readonly CounterPaymentLine[];
  readonly tendered: number;
  readonly change: number;
}

const CASH: CounterMethod = Object.freeze({ id: PAYMENT_TYPE_ID_CASH, name: 'Cash' });

const isCash = ({ id }: CounterMethod) => id === PAYMENT_TYPE_ID_CASH;

/** Cash first, the others as the shop has put them; none that it has switched off. */
export function counterMethodsOf(types: readonly PaymentType[]): readonly CounterMethod[] {
  const methods = withoutLoyaltyPaymentType(types).filter(({ isActive }) => isActive);
  return [...methods.filter(isCash), ...methods.filter((method) => !isCash(method))];
}

/** The whole bill by one way to pay. */
export function allBy({ id, name }: CounterMethod, total: number): CounterPaymentSelection {
  return {
    payments: [{ method: name, paymentTypeId: id, amount: total, tendered: total, change: 0 }],
    tendered: total,
    change: 0,
  };
}

export const allInCash = (methods: readonly CounterMethod[], total: number): CounterPaymentSelection =>
  allBy(methods[0] ?? CASH, total);

/** How a bill is paid for which nobody has counted money yet. Its parts would have to add up, so that they are asked anew. */
export function uncounted({ payBy, totals }: Pick<CartView, 'payBy' | 'totals'>): CounterPaymentSelection | null {
  const [way, ...others] = payBy;
  return way && others.length === 0 ? allBy(way, totals.netPrice) : null;
}

/** As the bill keeps them; a bill of nothing has none. */
export const paymentsOf = ({ payments }: CounterPaymentSelection): readonly Required<Payment>[] =>
  payments
    .filter(({ tendered }) => tendered > 0)
    .map(({ paymentTypeId, tendered, change }) => ({
      paymentTypeId,
      paymentAmountTendered: tendered,
      paymentChange: change,
    }));

const isOnCredit = ({ paymentTypeId }: CounterPaymentLine) => paymentTypeId === PAYMENT_TYPE_ID_CREDIT;

export const creditIn = ({ payments }: CounterPaymentSelection): number =>
  sumOf(payments.filter(isOnCredit).map(({ amount }) => amount));

export const hasCredit = ({ payments }: CounterPaymentSelection): boolean => payments.some(isOnCredit);
