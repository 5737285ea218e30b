// What comes onto the bill, on tiles and at the counter alike. A product that is tapped, scanned or typed may first have to be weighed or made to
// order; and what comes while nothing can be taken waits its turn, or it would leave unpaid.

import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { productOfCode } from '../../../../rules/shop/products/productSearch.ts';
import type { ItemModifier } from '../../../base/bills/storedBills.ts';
import type { Shop } from '../../../base/shop.ts';
import type { Cart } from '../cart/cart.ts';
import type { CartView } from '../cart/cartBill.ts';
import type { CartItem, ProductToSell } from '../cart/cartItem.ts';
import { type ModifierGroup, productModifierGroups } from '../dialogs/modifierGroups.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import type { ShopDataView } from '../shopData/shopData.ts';

/** What a product needs before it is on the bill. */
export type ProductQuestion =
  | { readonly kind: 'modifiers'; readonly product: ProductToSell; readonly groups: readonly ModifierGroup[] }
  | { readonly kind: 'weight'; readonly product: ProductToSell };

export interface PickingDeps {
  readonly cart: Pick<Cart, 'addProduct'> & { view(): Pick<CartView, 'items' | 'selectedLineId' | 'isSaving'> };
  readonly lists: () => Pick<ShopDataView, 'products' | 'modifiers' | 'taxes' | 'discounts' | 'units' | 'isLoaded'>;
  readonly log: Shop['log'];
  /** The question that lies over the bill, also one of the screen's own: there is one at a time. */
  readonly asked: () => unknown;
  readonly ask: (question: ProductQuestion | null) => void;
  /** Scanned, and on no bill. */
  readonly onMissing: (code: string) => void;
  /** `grown`: the line that has one piece more; what is new on the bill has a line of its own. */
  readonly onAdded?: (grown: CartItem | undefined) => void;
}

export interface Picking {
  /** Onto the bill, or first to the question that the product needs. True when it is on the bill. */
  pick(product: Product): boolean;
  /** The lists that a sale needs are read, and no bill is on its way into the books. */
  takesGoods(): boolean;
  /**
   * Picks the product whose barcode or SKU is exactly `text`, or else the end of it that was `scanned`, or the one that is `meant`. False when there is
   * none; while nothing can be taken it waits.
   */
  enter(text: string, scanned: string, meant?: () => Product | undefined): boolean;
  /** Scanned over a question, or before this screen came. */
  wait(code: string): void;
  isWaiting(): boolean;
  /** As they were entered. */
  waitingCodes(): readonly string[];
  /**
   * Picks what has waited, in its order, up to the first thing that has a question. Gives what nobody knows, for the search field; after a save that was
   * refused that is also what was scanned meanwhile: it may be the next customer's.
   */
  pickWaiting(isRefused?: boolean): string;
  /** The till was locked: whoever opens it may serve another customer. With a question the bill is still there that they belong to. */
  forgetWaiting(): void;
  takeModifiers(chosen: readonly ItemModifier[]): void;
  /** The question stays open when the bill refuses so much. */
  takeWeight(quantity: number): void;
  /** A product waits to be weighed or made to order, or for the answer to another question: a bill that is paid now leaves without it. */
  isPicking(): boolean;
}

interface Entered {
  readonly text: string;
  readonly scanned: string;
  /** It came while the last bill was being saved. */
  readonly isForNext: boolean;
}

export function createPicking({ cart, lists, log, asked, ask, onMissing, onAdded }: PickingDeps): Picking {
  let question: ProductQuestion | null = null; // the last one; open as long as it is what is asked
  let waiting: readonly Entered[] = [];

  const takesGoods = () => lists().isLoaded && !cart.view().isSaving;
  const openQuestion = () => (question === asked() ? question : null);

  function askFor(next: ProductQuestion): false {
    question = next;
    ask(next);
    return false;
  }

  function add(product: ProductToSell, modifiers: readonly ItemModifier[] = [], weight?: number): boolean {
    const { items } = cart.view();
    if (!cart.addProduct(product, modifiers, weight)) return false;
    onAdded?.(items.find(({ id }) => id === cart.view().selectedLineId));
    return true;
  }

  function pick(product: Product): boolean {
    const { taxes, modifiers } = lists();
    if (taxes.size === 0 && product.taxes.length > 0) log('billing.taxesNotLoaded', { product: product.uuid });
    const prepared = prepareProduct(product, lists());
    const groups = productModifierGroups(product, modifiers);
    if (groups.length > 0) return askFor({ kind: 'modifiers', product: prepared, groups });
    return isSoldByWeight(product) ? askFor({ kind: 'weight', product: prepared }) : add(prepared);
  }

  function ofCode({ text, scanned }: Pick<Entered, 'text' | 'scanned'>): Product | undefined {
    const { products } = lists();
    return productOfCode(products, text) ?? productOfCode(products, scanned);
  }

  return Object.freeze<Picking>({
    pick,
    takesGoods,
    enter(text, scanned, meant) {
      if (!takesGoods()) {
        if (text.trim() !== '') waiting = [...waiting, { text, scanned, isForNext: cart.view().isSaving }];
        return true;
      }
      const product = ofCode({ text, scanned }) ?? meant?.();
      if (product) pick(product);
      else if (scanned !== '') onMissing(scanned); // the next scan takes its place in the field
      return product !== undefined;
    },
    wait(code) {
      waiting = [...waiting, { text: code, scanned: code, isForNext: false }];
    },
    isWaiting: () => waiting.length > 0,
    waitingCodes: () => waiting.map(({ text }) => text),
    pickWaiting(isRefused = false) {
      const unknown: string[] = [];
      while (waiting[0] && takesGoods() && asked() === null) {
        const [next, ...rest] = waiting;
        waiting = rest;
        const product = next.isForNext && isRefused ? undefined : ofCode(next);
        if (product) pick(product);
        else unknown.push(next.text);
      }
      if (unknown.length > 0) onMissing(unknown.join(' '));
      return unknown.join(' ');
    },
    forgetWaiting() {
      if (asked() === null) waiting = [];
    },
    takeModifiers(chosen) {
      const open = openQuestion();
      if (open?.kind !== 'modifiers') return;
      ask(null);
      add(open.product, chosen);
    },
    takeWeight(quantity) {
      const open = openQuestion();
      if (open?.kind === 'weight' && add(open.product, [], quantity)) ask(null);
    },
    isPicking: () => asked() !== null && (waiting.length > 0 || openQuestion() !== null),
  });
}
