// Puts products on the bill, for the grid and the counter alike. A product that is tapped, scanned or typed may first need a weight or modifiers.
// What is entered while the bill takes no products waits in a queue, or the goods would leave the shop unpaid.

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

/** What has to be asked before the product can go on the bill. */
export type ProductQuestion =
  | { readonly kind: 'modifiers'; readonly product: ProductToSell; readonly groups: readonly ModifierGroup[] }
  | { readonly kind: 'weight'; readonly product: ProductToSell };

export interface PickingDeps {
  readonly cart: Pick<Cart, 'addProduct'> & { view(): Pick<CartView, 'items' | 'selectedLineId' | 'isSaving'> };
  readonly lists: () => Pick<ShopDataView, 'products' | 'modifiers' | 'taxes' | 'discounts' | 'units' | 'isLoaded'>;
  readonly log: Shop['log'];
  /** The dialog that is open over the bill, also one that the screen opened for itself: there is one at a time. */
  readonly asked: () => unknown;
  readonly ask: (question: ProductQuestion | null) => void;
  /** Called with codes that were scanned and are not on the bill. */
  readonly onMissing: (code: string) => void;
  /** `grown`: the line whose quantity grew, as it was before; undefined when the product got a line of its own. */
  readonly onAdded?: (grown: CartItem | undefined) => void;
}

export interface Picking {
  /** Adds the product to the bill, or first asks for its weight or modifiers. True when it was added. */
  pick(product: Product): boolean;
  /** Whether the bill takes products: the lists are read, and no bill is being saved. */
  takesGoods(): boolean;
  /**
   * Picks the product whose barcode or SKU is exactly `text`, else the one of `scanned` (the end of the text that a scanner typed), else the one that
   * `meant` returns. False when there is none. While the bill takes no products, the entry waits and the answer is true.
   */
  enter(text: string, scanned: string, meant?: () => Product | undefined): boolean;
  /** Queues a code that was scanned over an open question, or before this screen was shown. */
  wait(code: string): void;
  isWaiting(): boolean;
  /** The names of the waiting products, each once; a code that no product has is returned as it was entered. */
  waitingNames(): readonly string[];
  /**
   * Picks the waiting entries in their order, until one of them opens a question. Returns the codes that no product has, for the search field. After
   * a save that was refused, these include all that was scanned during the save: it may be the next customer's.
   */
  pickWaiting(isRefused?: boolean): string;
  /**
   * Called when the till is locked: whoever unlocks it may serve another customer. Does nothing while a question is open, because then the bill that
   * the entries belong to is still there.
   */
  forgetWaiting(): void;
  takeModifiers(chosen: readonly ItemModifier[]): void;
  /** Adds the product with this weight; the question stays open when the cart refuses it. */
  takeWeight(quantity: number): void;
  /** Whether a product still waits for its weight, its modifiers or the answer to another question. A bill that is paid now would lack it. */
  isPicking(): boolean;
}

interface Entered {
  readonly text: string;
  readonly scanned: string;
  /** It came while the last bill was being saved. */
  readonly isForNext: boolean;
}

export function createPicking({ cart, lists, log, asked, ask, onMissing, onAdded }: PickingDeps): Picking {
  let question: ProductQuestion | null = null; // the last one of a product; open as long as `asked` returns it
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
      else if (scanned !== '') onMissing(scanned); // told at once, because the next scan replaces the code in the field
      return product !== undefined;
    },
    wait(code) {
      waiting = [...waiting, { text: code, scanned: code, isForNext: false }];
    },
    isWaiting: () => waiting.length > 0,
    waitingNames: () => [...new Set(waiting.map((entered) => ofCode(entered)?.title ?? entered.text))],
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
