// What a cashier may do to a bill, by the rights of his role. Removing a line after taking the customer's money is the oldest way
// to steal from a drawer, so it needs a right, and lowering a quantity counts as removing.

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
  /** Includes clearing the bill and lowering a quantity. */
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

/** The line's new quantity, and whether the change was denied because the cashier lacks the right. */
export function checkQuantityChange(to: number, from: number, canRemoveLine: boolean) {
  const denied = !canRemoveLine && isQuantityDecrease(from, to);
  return { quantity: denied ? from : to, denied };
}
