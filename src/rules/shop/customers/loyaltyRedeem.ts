// Checks payments with loyalty points, so that a cashier doesn't enter one that the server would refuse. The server decides: only
// it knows a customer's points, and several counters may spend them at once.

import { clampDecimals, cleanSum } from '../../rounding.ts';
import { DEFAULT_MAX_REDEEM_PERCENT, type LoyaltyConfig } from './loyaltySettings.ts';

export const LoyaltyRedeemError = Object.freeze({
  NOT_POSITIVE: 'payment.loyaltyNotPositive',
  BELOW_MINIMUM: 'payment.loyaltyBelowMinimum',
  ABOVE_BALANCE: 'payment.loyaltyAboveBalance',
  ABOVE_TO_PAY: 'payment.loyaltyAboveToPay',
  ABOVE_CAP: 'payment.loyaltyAboveCap',
});
/** The key of the text that explains the error. */
export type LoyaltyRedeemError = (typeof LoyaltyRedeemError)[keyof typeof LoyaltyRedeemError];

type Limits = Partial<Pick<LoyaltyConfig, 'minRedeem' | 'maxRedeemPercent'>>;

export interface RedeemState extends Limits {
  /** The customer's points. */
  readonly balance: number;
  /** The part of the bill that the other payments leave open. */
  readonly amountToPay: number;
  readonly billTotal: number;
}

export interface RedeemOffer extends Pick<LoyaltyConfig, 'minRedeem' | 'ready' | 'earnPercent'> {
  readonly balance: number;
  readonly hasPermission: boolean;
  /** The balance was read from the server just now. */
  readonly online: boolean;
  readonly hasCustomer: boolean;
}

const POINT_DECIMALS = 2;
const LOYALTY_TOLERANCE = 0.005; // half of 0.01 points
const FLOOR_TOLERANCE = 1e-9; // 0.29 × 100 falls just short of 29

export const roundPoints = (points: unknown): number => cleanSum(points, POINT_DECIMALS);

/** Without a minimum of the shop's own, one point: a mere fraction can't be spent. */
const minimumRedeemBalance = (minRedeem = 0) => (minRedeem > 0 ? minRedeem : 1);

const isBelowMinimum = (balance: number, minRedeem?: number) => roundPoints(balance) < minimumRedeemBalance(minRedeem);

export function canOfferRedeem(offer: RedeemOffer): boolean {
  const { balance, minRedeem, hasPermission, online, hasCustomer, ready, earnPercent } = offer;
  return earnPercent > 0 && ready && hasPermission && online && hasCustomer && !isBelowMinimum(balance, minRedeem);
}

function redeemCap(billTotal: number, percent = DEFAULT_MAX_REDEEM_PERCENT): number {
  const share = percent > 0 && percent <= 100 ? percent : 100;
  return roundPoints((Math.max(0, billTotal) * share) / 100);
}

/** Rounds down unless money has two decimals like the points: rounded up, the amount could exceed what the customer has. */
function roundRedeemAmount(amount: number, decimals: unknown): number {
  const places = clampDecimals(decimals);
  if (places === POINT_DECIMALS) return roundPoints(amount);
  const units = 10 ** Math.min(places, POINT_DECIMALS);
  return Math.floor(amount * units + FLOOR_TOLERANCE) / units;
}

export function maxRedeemAmount(state: RedeemState, decimals: unknown): number {
  const { balance, amountToPay, billTotal, maxRedeemPercent } = state;
  const most = Math.min(balance, amountToPay, redeemCap(billTotal, maxRedeemPercent));
  return roundRedeemAmount(Math.max(0, most), decimals);
}

export function checkRedeemAmount(amount: number, state: RedeemState): LoyaltyRedeemError | null {
  const { balance, amountToPay, billTotal, minRedeem, maxRedeemPercent } = state;
  const isAbove = (limit: number) => amount > limit + LOYALTY_TOLERANCE;
  if (!(Number.isFinite(amount) && amount > 0)) return LoyaltyRedeemError.NOT_POSITIVE;
  if (isBelowMinimum(balance, minRedeem)) return LoyaltyRedeemError.BELOW_MINIMUM;
  if (isAbove(roundPoints(balance))) return LoyaltyRedeemError.ABOVE_BALANCE;
  if (isAbove(roundPoints(amountToPay))) return LoyaltyRedeemError.ABOVE_TO_PAY;
  return isAbove(redeemCap(billTotal, maxRedeemPercent)) ? LoyaltyRedeemError.ABOVE_CAP : null;
}
