// What a cashier may do to a bill, by the codes of his role. To take a line off is the oldest way to empty a drawer: sell, take the money,
// remove the line. So a lower quantity counts as a removal.

import type { Right } from '../../contracts/rights.ts';
import { numberOf } from '../values.ts';

export const BillPermission = Object.freeze({
  DISCOUNT: 'ACCESS_BILL_DISCOUNT',
  PRICE_EDIT: 'ACCESS_BILL_PRICE_EDIT',
  ITEM_REMOVE: 'ACCESS_BILL_ITEM_REMOVE',
  VIEW_ALL: 'ACCESS_BILL_VIEW_ALL',
  COST_VIEW: 'ACCESS_PRODUCT_COST_VIEW',
  LOYALTY_REDEEM: 'ACCESS_LOYALTY_REDEEM',
  LOYALTY_SETTINGS_EDIT: 'ACCESS_LOYALTY_SETTINGS_EDIT',
} satisfies Record<string, Right>);
export type BillPermission = (typeof BillPermission)[keyof typeof BillPermission];

export interface BillRights {
  readonly canDiscount: boolean;
  readonly canEditPrice: boolean;
  /** Also to clear the bill and to lower a quantity. */
  readonly canRemoveLine: boolean;
  /** Bills and shifts of every user, not only his own. */
  readonly canViewAllBills: boolean;
  readonly canSeeCost: boolean;
  readonly canRedeemLoyalty: boolean;
  readonly canEditLoyaltySettings: boolean;
}

export function billRightsOf(hasPermission: (code: BillPermission) => boolean): BillRights {
  return {
    canDiscount: hasPermission(BillPermission.DISCOUNT),
    canEditPrice: hasPermission(BillPermission.PRICE_EDIT),
    canRemoveLine: hasPermission(BillPermission.ITEM_REMOVE),
    canViewAllBills: hasPermission(BillPermission.VIEW_ALL),
    canSeeCost: hasPermission(BillPermission.COST_VIEW),
    canRedeemLoyalty: hasPermission(BillPermission.LOYALTY_REDEEM),
    canEditLoyaltySettings: hasPermission(BillPermission.LOYALTY_SETTINGS_EDIT),
  };
}

export const isQuantityDecrease = (from: unknown, to: unknown): boolean => numberOf(to) < numberOf(from);

/** The quantity that the line gets, and whether the cashier is told that he may not. */
export function checkQuantityChange(to: number, from: number, canRemoveLine: boolean) {
  const denied = !canRemoveLine && isQuantityDecrease(from, to);
  return { quantity: denied ? from : to, denied };
}
