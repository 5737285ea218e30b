// The points of one bill: spent on it, earned by it, and left after it. Receipts, the screen after a payment and the bill's own page all say
// the same.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { isRecord, recordsOf } from '../../values.ts';
import { PAYMENT_TYPE_ID_LOYALTY, PaymentStatus, STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import { roundPoints } from './loyaltyRedeem.ts';
import { isLoyaltyOn, type LoyaltySettingKey } from './loyaltySettings.ts';

/** A stored bill, or the record of one that was just paid. */
export type BillWithPoints = BillRecord & Fields<'loyalty' | 'paymentLines'>;

export interface OrderLoyalty {
  readonly used: number;
  readonly earned: number;
  /** Null when the server did not say. */
  readonly balance: number | null;
}

export interface LoyaltyMovement {
  readonly key: 'earned' | 'used' | 'returned' | 'removed';
  /** Without a sign. */
  readonly points: string;
  readonly added: boolean;
}

const loyaltyPaidOf = (lines: unknown) =>
  roundPoints(
    sumOf(
      recordsOf(lines)
        .filter(({ methodId, paymentTypeId }) => Number(methodId ?? paymentTypeId) === PAYMENT_TYPE_ID_LOYALTY)
        .map(({ paymentTotal, amount }) => roundPoints(paymentTotal ?? amount)),
    ),
  );

/** Null when the bill moved no points. */
export function loyaltyOfOrder(order: BillWithPoints): OrderLoyalty | null {
  const stated = isRecord(order.loyalty) ? order.loyalty : {};
  const used = roundPoints(stated.used ?? order.loyaltyPointUsed ?? loyaltyPaidOf(order.paymentLines));
  const earned = roundPoints(stated.earned ?? order.loyaltyPointEarned);
  const balance = stated.balance ?? order.loyaltyBalance ?? null;
  return used > 0 || earned > 0 ? { used, earned, balance: balance === null ? null : roundPoints(balance) } : null;
}

/** A sale of which something is still owed: it earns its points when it is paid. */
export const isAwaitingPayment = ({ status, paymentStatus }: BillRecord): boolean =>
  Number(status || STATUS_SALE) === STATUS_SALE &&
  (Number(paymentStatus) === PaymentStatus.Pending || Number(paymentStatus) === PaymentStatus.PartiallyPaid);

export interface EarningBill {
  readonly hasCustomer: boolean;
  readonly earnPercent: number;
  readonly awaitingPayment?: boolean;
}

export function showsPointsEarned(loyalty: OrderLoyalty | null, bill: EarningBill): boolean {
  const { hasCustomer, earnPercent, awaitingPayment = false } = bill;
  return loyalty !== null && (loyalty.earned > 0 || (!awaitingPayment && hasCustomer && earnPercent > 0));
}

/** What the page of a stored bill shows; a null is not shown. */
export function orderLoyaltySummary(order: BillWithPoints | null, earnPercent: number) {
  const loyalty = order === null || Number(order.status) === STATUS_REFUND ? null : loyaltyOfOrder(order);
  if (order === null || loyalty === null) return null;
  const hasCustomer = Boolean(order.customerId) || loyalty.used > 0;
  const isShown = showsPointsEarned(loyalty, { hasCustomer, earnPercent, awaitingPayment: isAwaitingPayment(order) });
  return {
    used: loyalty.used > 0 ? loyalty.used : null,
    earned: isShown ? loyalty.earned : null,
    balance: loyalty.balance,
  };
}

/** Null until the server has told: it alone works them out. */
export function loyaltyPointsEarned(order: BillWithPoints): number | null {
  const earned = loyaltyOfOrder(order)?.earned ?? 0;
  return earned > 0 ? earned : null;
}

export const loyaltyEarnInfo = (points: number | null, settings: Fields<LoyaltySettingKey>): number | null =>
  points !== null && isLoyaltyOn(settings) ? roundPoints(points) : null;

/** A refund gives spent points back and takes earned ones away: both come as numbers below 0. */
export function loyaltyMovements(earnedPoints: number | null, usedPoints: number | null): readonly LoyaltyMovement[] {
  const [earned, used] = [roundPoints(earnedPoints), roundPoints(usedPoints)];
  const all = [
    { key: 'earned', isShown: earned > 0, points: earned, added: true },
    { key: 'used', isShown: used > 0, points: used, added: false },
    { key: 'returned', isShown: used < 0, points: used, added: true },
    { key: 'removed', isShown: earned < 0, points: earned, added: false },
  ] as const;
  return all.filter(({ isShown }) => isShown).map(({ key, points, added }) => ({ key, points: String(Math.abs(points)), added }));
}

export const loyaltyReversalChips = (earned: number | null, used: number | null): readonly LoyaltyMovement[] =>
  loyaltyMovements(earned, used).filter(({ key }) => key === 'returned' || key === 'removed');
