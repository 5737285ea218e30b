// Points on a bill: whether the server is asked for them at all, whether the cashier is offered to take them, and what they are called.

import { isLoyaltyPaymentType, type PaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import { canOfferRedeem } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import type { LoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';

export interface Redeemer {
  readonly loyalty: LoyaltyConfig;
  readonly mayRedeem: boolean;
  /** 0 without a customer, or when the server doesn't know him yet. */
  readonly customerServerId: number;
  /** The customer came with an online order, and no cashier has confirmed him yet. */
  readonly isCustomerUnchecked: boolean;
  readonly isOnline: boolean;
}

/** Whose points to ask for; null when they could not be spent anyway. */
export function whosePoints({ loyalty, mayRedeem, customerServerId, isCustomerUnchecked, isOnline }: Redeemer): number | null {
  const isWorthIt = loyalty.ready && loyalty.earnPercent > 0 && mayRedeem && isOnline && !isCustomerUnchecked;
  return isWorthIt && customerServerId > 0 ? customerServerId : null;
}

export function offersPoints(
  { loyalty, mayRedeem, isCustomerUnchecked }: Redeemer,
  lines: readonly PaymentLine[],
  remaining: number,
  points: number | null,
): boolean {
  if (remaining <= 0 || isCustomerUnchecked || lines.some(({ methodId }) => isLoyaltyPaymentType(methodId))) return false;
  return canOfferRedeem({
    ...loyalty,
    balance: points ?? 0,
    hasPermission: mayRedeem,
    online: points !== null,
    hasCustomer: true,
  });
}

/** The shop's own name for points, which also stands on what is printed of the bill later; empty when the shop has none. */
export const pointsNameOf = (types: readonly PaymentType[]): string =>
  types.find(({ id }) => isLoyaltyPaymentType(id))?.name ?? '';
