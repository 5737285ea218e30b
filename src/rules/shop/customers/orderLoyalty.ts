// The loyalty points of one bill: spent on it, earned by it, and left after it. Receipts, the screen after a payment and the
// bill's own page all show these figures.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { isUnpaid } from '../billing/awaitingInvoice.ts';
import { PAYMENT_TYPE_ID_LOYALTY, STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { sumOf } from '../billing/linePricing.ts';
import { roundPoints } from './loyaltyRedeem.ts';
import { isLoyaltyOn, type LoyaltySettingKey } from './loyaltySettings.ts';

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

interface PaidLine {
  readonly typeId: number | null;
  readonly amount: number;
}

const pointsIn = (lines: readonly PaidLine[]) =>
  sumOf(lines.filter(({ typeId }) => typeId === PAYMENT_TYPE_ID_LOYALTY).map(({ amount }) => roundPoints(amount)));

/** Null when the bill neither earned nor spent points. `paidNow`: the payments of a bill that the server hasn't answered yet. */
export function loyaltyOfOrder(order: BillRecord, paidNow: readonly PaidLine[] = []): OrderLoyalty | null {
  const used = roundPoints(order.loyaltyPointUsed ?? pointsIn(paidNow));
  const earned = roundPoints(order.loyaltyPointEarned);
  const { loyaltyBalance: balance = null } = order;
  return used > 0 || earned > 0 ? { used, earned, balance: balance === null ? null : roundPoints(balance) } : null;
}

/** True for a sale that isn't paid in full; it earns its points once it is. */
export const isAwaitingPayment = ({ status, paymentStatus }: BillRecord): boolean =>
  Number(status || STATUS_SALE) === STATUS_SALE && isUnpaid(paymentStatus);

export interface EarningBill {
  readonly hasCustomer: boolean;
  readonly earnPercent: number;
  readonly awaitingPayment?: boolean;
}

export function showsPointsEarned(loyalty: OrderLoyalty | null, bill: EarningBill): boolean {
  const { hasCustomer, earnPercent, awaitingPayment = false } = bill;
  return loyalty !== null && (loyalty.earned > 0 || (!awaitingPayment && hasCustomer && earnPercent > 0));
}

/** The points on the page of a stored bill; null values are not shown. */
export function orderLoyaltySummary(order: BillRecord, earnPercent: number) {
  const loyalty = Number(order.status) === STATUS_REFUND ? null : loyaltyOfOrder(order);
  if (loyalty === null) return null;
  const hasCustomer = Boolean(order.customerId) || loyalty.used > 0;
  const isShown = showsPointsEarned(loyalty, { hasCustomer, earnPercent, awaitingPayment: isAwaitingPayment(order) });
  return {
    used: loyalty.used > 0 ? loyalty.used : null,
    earned: isShown ? loyalty.earned : null,
    balance: loyalty.balance,
  };
}

export const loyaltyEarnInfo = (points: number | null, settings: Fields<LoyaltySettingKey>): number | null =>
  points !== null && isLoyaltyOn(settings) ? roundPoints(points) : null;

/** A refund returns spent points and takes earned ones away; both numbers are below 0 then. */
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
