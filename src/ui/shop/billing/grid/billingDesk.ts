// What lies on the billing screen beside the bill: the question that is open, and a product on its way to the bill that first wants to be
// weighed or made to order. The bill itself is the cart's.

import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { productOfCode } from '../../../../rules/shop/products/productSearch.ts';
import type { ItemModifier } from '../../../base/bills/storedBills.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import type { Cart } from '../cart/cart.ts';
import type { ProductToSell } from '../cart/cartItem.ts';
import { type ModifierGroup, productModifierGroups } from '../dialogs/modifierGroups.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import type { ShopData } from '../shopData/shopData.ts';

/** What is asked or told over the screen. */
export type Asked =
  | { readonly kind: 'customer' | 'discount' | 'charges' | 'shortcuts' | 'finishFirst' }
  | { readonly kind: 'line'; readonly id: number }
  | { readonly kind: 'modifiers'; readonly product: ProductToSell; readonly groups: readonly ModifierGroup[] }
  | { readonly kind: 'weight'; readonly product: ProductToSell };

export interface BillingView {
  /** One at a time. */
  readonly asked: Asked | null;
  readonly isMenuOpen: boolean;
  /** In a narrow window the bill lies beside it, and comes when it is called. */
  readonly isCartOpen: boolean;
  /** The customer waits to pay, and the shop's ways to pay are still being read. */
  readonly isPayWanted: boolean;
}

interface Entered {
  readonly text: string;
  readonly scanned: string;
}

export interface BillingDeskDeps {
  readonly cart: Cart;
  readonly shopData: ShopData;
  readonly log: Shop['log'];
}

export interface BillingDesk extends Desk<BillingView> {
  /** Onto the bill, or first to the question that the product needs. True when it is on the bill. */
  pick(product: Product): boolean;
  /**
   * Picks the product whose barcode or SKU is exactly `text`, or else the end of it that was `scanned`. False when there is none; before the
   * products are there it waits for them.
   */
  enter(text: string, scanned: string): boolean;
  /** A code that was scanned before this screen came waits too. */
  wait(code: string): void;
  /** Picks what has waited, in its order, up to the first thing that has a question. Gives the codes that no product has. */
  pickWaiting(): readonly string[];
  /** The till was locked: whoever opens it may serve another customer. */
  forgetWaiting(): void;
  takeModifiers(chosen: readonly ItemModifier[]): void;
  /** The question stays open when the bill refuses so much. */
  takeWeight(quantity: number): void;
  /** A product waits to be weighed or made to order, or for the answer to another question: a bill that is paid now leaves without it. */
  isPicking(): boolean;
  ask(asked: Asked): void;
  /** The question alone. */
  answered(): void;
  /** All that can be closed. */
  closeAll(): void;
  toggleMenu(): void;
  toggleCart(): void;
  /** To the line above or below; from the last one to the first. */
  moveSelection(by: 1 | -1): void;
  editLine(id: number): void;
  wantPay(wanted: boolean): void;
}

export function createBillingDesk({ cart, shopData, log }: BillingDeskDeps): BillingDesk {
  const { view, subscribe, change } = createView<BillingView>({
    asked: null,
    isMenuOpen: false,
    isCartOpen: false,
    isPayWanted: false,
  });
  let waiting: readonly Entered[] = [];

  function pick(product: Product): boolean {
    const lists = shopData.view();
    if (lists.taxes.size === 0 && product.taxes.length > 0) log('billing.taxesNotLoaded', { product: product.uuid });
    const prepared = prepareProduct(product, lists);
    const groups = productModifierGroups(product, lists.modifiers);
    if (groups.length > 0) change({ asked: { kind: 'modifiers', product: prepared, groups } });
    else if (isSoldByWeight(product)) change({ asked: { kind: 'weight', product: prepared } });
    else return cart.addProduct(prepared);
    return false;
  }

  function pickCode(code: string): boolean {
    const found = productOfCode(shopData.view().products, code);
    if (found) pick(found);
    return found !== undefined;
  }
  const pickEntered = ({ text, scanned }: Entered) => pickCode(text) || pickCode(scanned);

  return Object.freeze<BillingDesk>({
    view,
    subscribe,
    pick,
    enter(text, scanned) {
      if (shopData.view().isLoaded) return pickEntered({ text, scanned });
      if (text.trim() !== '') waiting = [...waiting, { text, scanned }];
      return true;
    },
    wait(code) {
      waiting = [...waiting, { text: code, scanned: code }];
    },
    pickWaiting() {
      const unknown: string[] = [];
      while (waiting[0] && view().asked === null) {
        const [next, ...rest] = waiting;
        waiting = rest;
        if (!pickEntered(next)) unknown.push(next.text);
      }
      return unknown;
    },
    forgetWaiting() {
      waiting = [];
    },
    takeModifiers(chosen) {
      const { asked } = view();
      if (asked?.kind !== 'modifiers') return;
      change({ asked: null });
      cart.addProduct(asked.product, chosen);
    },
    takeWeight(quantity) {
      const { asked } = view();
      if (asked?.kind === 'weight' && cart.addProduct(asked.product, [], quantity)) change({ asked: null });
    },

    isPicking() {
      const { asked } = view();
      return asked !== null && (waiting.length > 0 || ['weight', 'modifiers'].includes(asked.kind));
    },
    ask: (asked) => change({ asked }),
    answered: () => change({ asked: null }),
    closeAll: () => change({ asked: null, isMenuOpen: false, isCartOpen: false }),
    toggleMenu: () => change({ isMenuOpen: !view().isMenuOpen, isCartOpen: false }),
    toggleCart: () => change({ isCartOpen: !view().isCartOpen, isMenuOpen: false }),

    moveSelection(by) {
      const { items, selectedLineId } = cart.view();
      if (items.length === 0) return;
      const at = items.findIndex(({ id }) => id === selectedLineId);
      const next = at < 0 ? (by > 0 ? 0 : -1) : (at + by) % items.length;
      cart.selectLine(items.at(next)!.id);
      if (view().asked?.kind === 'line') change({ asked: null });
    },
    editLine(id) {
      cart.selectLine(id);
      change({ asked: { kind: 'line', id } });
    },
    wantPay: (isPayWanted) => change({ isPayWanted }),
  });
}
