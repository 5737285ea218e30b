// The cart actions that need a right. Taking goods off a bill is how cash is stolen from a drawer, so removals and price changes are checked. A
// refused action leaves the bill as it was and reports the code of the missing right.

import { BillPermission, type BillRights, isQuantityDecrease } from '../../../../rules/session/billRights.ts';
import type { CartCharge, ItemChoices } from '../../../base/bills/storedBills.ts';
import type { Cart, CartActions } from './cart.ts';
import { chargeKeyOf } from './cartBill.ts';
import type { CartItem } from './cartItem.ts';

type LineRights = Pick<BillRights, 'canDiscount' | 'canEditPrice' | 'canRemoveLine'>;

type Guarded = 'removeItem' | 'updateItemQuantity' | 'updateItemPrice' | 'updateItemBulk' | 'setOrderDiscount';

/** Each action returns false when it was refused. */
export type GuardedCart = {
  readonly [Action in Guarded]: (...given: Parameters<CartActions[Action]>) => boolean;
} & {
  /** `clear` may ask the cashier first. */
  clearCartByUser(clear?: () => void): boolean;
  setExtraChargesByUser(charges: readonly CartCharge[]): boolean;
  /** `ask` opens the discount dialog. A cashier who may give no discount is told so before it opens. */
  askDiscount(ask: () => void): boolean;
};

export interface AllowedChanges {
  readonly updates: Partial<ItemChoices>;
  /** The missing rights, in the order in which the cashier is told of them. */
  readonly denied: readonly BillPermission[];
}

export function filterLineUpdateByRights(
  item: CartItem | undefined,
  changes: Partial<ItemChoices>,
  { canRemoveLine, canDiscount, canEditPrice }: LineRights,
): AllowedChanges {
  if (!item) return { updates: changes, denied: [] };
  const { quantity, discountPercent, discountUUID, sellingPrice, ...free } = changes;
  const isLess = quantity !== undefined && isQuantityDecrease(item.quantity, quantity);
  const changesDiscount =
    (discountPercent !== undefined && discountPercent !== item.discountPercent) ||
    (discountUUID !== undefined && discountUUID !== item.discountUUID);
  const changesPrice = sellingPrice !== undefined && sellingPrice !== item.sellingPrice;

  const keepsQuantity = isLess && !canRemoveLine;
  const keepsDiscount = changesDiscount && !canDiscount;
  const keepsPrice = changesPrice && !canEditPrice;
  return {
    updates: {
      ...free,
      ...(quantity !== undefined && !keepsQuantity && { quantity }),
      ...(discountPercent !== undefined && !keepsDiscount && { discountPercent }),
      ...(discountUUID !== undefined && !keepsDiscount && { discountUUID }),
      ...(sellingPrice !== undefined && !keepsPrice && { sellingPrice }),
    },
    denied: [
      ...(keepsQuantity ? [BillPermission.ITEM_REMOVE] : []),
      ...(keepsDiscount ? [BillPermission.DISCOUNT] : []),
      ...(keepsPrice ? [BillPermission.PRICE_EDIT] : []),
    ],
  };
}

export function guardCart(cart: Cart, rights: LineRights, onDenied: (code: BillPermission) => void): GuardedCart {
  function guarded(isAllowed: boolean, code: BillPermission, act: () => void): boolean {
    if (isAllowed) act();
    else onDenied(code);
    return isAllowed;
  }
  const removes = (isRemoval: boolean, act: () => void) =>
    guarded(rights.canRemoveLine || !isRemoval, BillPermission.ITEM_REMOVE, act);
  const itemOf = (id: number) => cart.view().items.find((item) => item.id === id);

  return Object.freeze<GuardedCart>({
    removeItem: (id) => removes(true, () => cart.removeItem(id)),
    clearCartByUser: (clear = cart.clearCart) => removes(cart.view().items.length > 0, clear),
    updateItemQuantity(id, quantity) {
      const item = itemOf(id);
      const isLess = item !== undefined && isQuantityDecrease(item.quantity, quantity);
      return removes(isLess, () => cart.updateItemQuantity(id, quantity));
    },
    updateItemPrice: (id, price) =>
      guarded(rights.canEditPrice, BillPermission.PRICE_EDIT, () => cart.updateItemPrice(id, price)),
    updateItemBulk(id, changes) {
      const { updates, denied } = filterLineUpdateByRights(itemOf(id), changes, rights);
      for (const code of denied) onDenied(code);
      cart.updateItemBulk(id, updates);
      return denied.length === 0;
    },
    setOrderDiscount: (discount) => guarded(rights.canDiscount, BillPermission.DISCOUNT, () => cart.setOrderDiscount(discount)),
    askDiscount: (ask) => guarded(rights.canDiscount, BillPermission.DISCOUNT, ask),
    setExtraChargesByUser(charges) {
      const kept = new Set(charges.map(chargeKeyOf));
      const isRemoval = cart.view().extraCharges.some((charge) => !kept.has(chargeKeyOf(charge)));
      return removes(isRemoval, () => cart.setExtraCharges(charges));
    },
  });
}
