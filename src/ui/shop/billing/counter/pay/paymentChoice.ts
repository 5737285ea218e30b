// How the counter's bill is going to be paid; without a choice, exactly in cash. Counted money holds only for the total that it was counted for. When
// the total changes, a single payment covers the new one in the same way, and of several parts those stay that still fit into it.

import { roundMoney } from '../../../../../rules/rounding.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import type { Payment } from '../../../../../rules/shop/billing/billTotals.ts';
import { sumOf } from '../../../../../rules/shop/billing/linePricing.ts';
import { type PaymentType, withoutLoyaltyPaymentType } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { CountedPayment } from '../../../../base/bills/storedBills.ts';

export interface CounterMethod {
  readonly id: number;
  /** As the shop named it. */
  readonly name: string;
}

export interface CounterPaymentSelection {
  readonly payments: readonly CountedPayment[];
  readonly tendered: number;
  readonly change: number;
}

export interface CounterPaying extends CounterPaymentSelection {
  /** What no part covers, because the bill has changed since it was paid in parts. */
  readonly open: number;
}

const CASH: CounterMethod = Object.freeze({ id: PAYMENT_TYPE_ID_CASH, name: 'Cash' });

const isCash = ({ id }: CounterMethod) => id === PAYMENT_TYPE_ID_CASH;

/** Cash first, the others in the shop's order. Payment types that are switched off are left out, and so are loyalty points. */
export function counterMethodsOf(types: readonly PaymentType[]): readonly CounterMethod[] {
  const methods = withoutLoyaltyPaymentType(types).filter(({ isActive }) => isActive);
  return [...methods.filter(isCash), ...methods.filter((method) => !isCash(method))];
}

/** Pays the whole bill with one payment type. */
export function allBy({ id, name }: CounterMethod, total: number): CounterPaymentSelection {
  return {
    payments: [{ method: name, paymentTypeId: id, amount: total, tendered: total, change: 0 }],
    tendered: total,
    change: 0,
  };
}

export const allInCash = (methods: readonly CounterMethod[], total: number): CounterPaymentSelection =>
  allBy(methods[0] ?? CASH, total);

export const inParts = (payments: readonly CountedPayment[], decimals: number): CounterPaymentSelection => ({
  payments,
  tendered: roundMoney(sumOf(payments.map(({ tendered }) => tendered)), decimals),
  change: roundMoney(sumOf(payments.map(({ change }) => change)), decimals),
});

export interface BillSum {
  readonly total: number;
  readonly decimals: number;
  /** Cash first, where the shop takes any. */
  readonly methods: readonly CounterMethod[];
}

export function payingOf(payBy: readonly CountedPayment[], { total, decimals, methods }: BillSum): CounterPaying {
  const leftBy = (payments: readonly CountedPayment[]) => {
    const { tendered, change } = inParts(payments, decimals);
    return roundMoney(total - (tendered - change), decimals);
  };
  const [first, ...others] = payBy;
  if (!first) return { ...allInCash(methods, total), open: 0 };
  if (leftBy(payBy) === 0) return { ...inParts(payBy, decimals), open: 0 };
  if (others.length === 0) return { ...allBy({ id: first.paymentTypeId, name: first.method }, total), open: 0 };
  const parts = payBy.filter((_, at) => leftBy(payBy.slice(0, at + 1)) >= 0);
  return { ...inParts(parts, decimals), open: leftBy(parts) };
}

/** The payments as the bill stores them; a bill of 0 has none. */
export const paymentsOf = ({ payments }: CounterPaymentSelection): readonly Required<Payment>[] =>
  payments
    .filter(({ tendered }) => tendered > 0)
    .map(({ paymentTypeId, tendered, change }) => ({
      paymentTypeId,
      paymentAmountTendered: tendered,
      paymentChange: change,
    }));

const isOnCredit = ({ paymentTypeId }: CountedPayment) => paymentTypeId === PAYMENT_TYPE_ID_CREDIT;

export const creditIn = ({ payments }: CounterPaymentSelection): number =>
  sumOf(payments.filter(isOnCredit).map(({ amount }) => amount));

export const hasCredit = ({ payments }: CounterPaymentSelection): boolean => payments.some(isOnCredit);
