// A product on its way to the bill, and the question that is open over the counter. The bill is the cart's, and the other customers' bills
// wait in their tabs.

import type { Timers } from '../../../../contracts/clock.ts';
import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ItemModifier } from '../../../base/bills/storedBills.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Cart } from '../cart/cart.ts';
import type { ProductToSell } from '../cart/cartItem.ts';
import { type ModifierGroup, productModifierGroups } from '../dialogs/modifierGroups.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import type { ShopData } from '../shopData/shopData.ts';
import type { LinePart } from './lines/typedLine.ts';

export type Asked =
  | { readonly kind: 'discount' | 'charges' }
  /** `forCredit`: the part of the payment for which credit was chosen, and nobody yet to owe it. */
  | { readonly kind: 'customer'; readonly forCredit?: number | undefined }
  | { readonly kind: LinePart; readonly id: number }
  | { readonly kind: 'modifiers'; readonly product: ProductToSell; readonly groups: readonly ModifierGroup[] }
  | { readonly kind: 'weight'; readonly product: ProductToSell };

export interface CounterView {
  /** One at a time. */
  readonly asked: Asked | null;
  /** The line that has just got one more, for a moment. */
  readonly flashingLine: number | null;
}

export interface CounterDesk extends Desk<CounterView> {
  /** Onto the bill, or first to the question that the product needs. */
  pickProduct(product: Product): void;
  takeModifiers(chosen: readonly ItemModifier[]): void;
  /** The question stays open when the bill refuses so much. */
  takeWeight(quantity: number): void;
  /** Nothing is asked while a save runs. */
  ask(asked: Asked): void;
  answered(): void;
  /**
   * False while something is asked about the bill: it would be paid without what was typed there. Another customer may well be left unchosen, but not
   * the one who is to owe it.
   */
  mayLeaveBill(): boolean;
}

export interface CounterDeskDeps {
  readonly cart: Cart;
  readonly shopData: Pick<ShopData, 'view'>;
  readonly timers: Timers;
  readonly isBusy: () => boolean;
  /** A product is on the bill. */
  readonly onAdded: () => void;
}

const FLASH_MS = 600;

export function createCounterDesk({ cart, shopData, timers, isBusy, onAdded }: CounterDeskDeps): CounterDesk {
  const { view, subscribe, change } = createView<CounterView>({ asked: null, flashingLine: null });
  let flash: unknown;

  function flashLine(id: number): void {
    timers.clearTimeout(flash);
    change({ flashingLine: id });
    flash = timers.setTimeout(() => change({ flashingLine: null }), FLASH_MS);
  }

  function add(product: ProductToSell, modifiers: readonly ItemModifier[] = []): void {
    const { items } = cart.view();
    if (!cart.addProduct(product, modifiers)) return;
    onAdded();
    const grown = items.find(({ id }) => id === cart.view().selectedLineId);
    if (grown) flashLine(grown.id);
  }

  return Object.freeze<CounterDesk>({
    view,
    subscribe,
    open: () => () => timers.clearTimeout(flash),
    pickProduct(product) {
      const lists = shopData.view();
      const prepared = prepareProduct(product, lists);
      const groups = productModifierGroups(product, lists.modifiers);
      if (groups.length > 0) change({ asked: { kind: 'modifiers', product: prepared, groups } });
      else if (isSoldByWeight(product)) change({ asked: { kind: 'weight', product: prepared } });
      else add(prepared);
    },
    takeModifiers(chosen) {
      const { asked } = view();
      if (asked?.kind !== 'modifiers') return;
      change({ asked: null });
      add(asked.product, chosen);
    },
    takeWeight(quantity) {
      const { asked } = view();
      if (asked?.kind !== 'weight' || !cart.addProduct(asked.product, [], quantity)) return;
      change({ asked: null });
      onAdded();
    },
    ask(asked) {
      if (!isBusy()) change({ asked });
    },
    answered: () => change({ asked: null }),
    mayLeaveBill() {
      const { asked } = view();
      const isOver = asked !== null && 'id' in asked && !cart.view().items.some(({ id }) => id === asked.id); // its line is gone
      const isLeftOpen = asked?.kind === 'customer' && asked.forCredit === undefined;
      if (asked && !isLeftOpen && !isOver) return false;
      change({ asked: null });
      return true;
    },
  });
}
