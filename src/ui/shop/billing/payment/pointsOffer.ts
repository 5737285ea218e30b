// Points on a bill: whether the server is asked for them at all, whether the cashier is offered to take them, and what they are called.

import { isLoyaltyPaymentType, type PaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import { canOfferRedeem } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import type { LoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';

export interface Redeemer {
  readonly loyalty: LoyaltyConfig;
  readonly mayRedeem: boolean;
  /** 0: nobody, or one whom the server doesn't know yet. */
  readonly customerServerId: number;
  /** He came with an online order, and nobody has looked yet whether it is he. */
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

/** As the shop calls them, on whatever is printed of the bill later, too; empty where it has no word for them. */
export const pointsNameOf = (types: readonly PaymentType[]): string =>
  types.find(({ id }) => isLoyaltyPaymentType(id))?.name ?? '';
