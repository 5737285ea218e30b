// The actions on the lines of a bill. Each reads the current lines, so that two quick scans are two pieces, and checks the stock where the shop sells
// only what it has.

import { roundMoney, roundQuantity } from '../../../../rules/rounding.ts';
import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import { sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import type { ItemModifier } from '../../../base/bills/storedBills.ts';
import { type CartCharge, clampPercent, type ItemChoices, type ItemInputs } from '../../../base/bills/storedBills.ts';
import type { View } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import { type CartDraft, type CartView, removeCartLine, restoreRemovedLine } from './cartBill.ts';
import { type CartItem, itemOfProduct, type ProductToSell, recalculateItem } from './cartItem.ts';

export interface LineActions {
  /** False when the product was refused; `cartNotice` says why. `weight` counts only for products that are weighed. */
  addProduct(product: ProductToSell, modifiers?: readonly ItemModifier[], weight?: number): boolean;
  /** Adds the quantity of an order, at its price; without `price`, at the product's own. False when it was refused. */
  addOrderLine(product: ProductToSell, quantity: number, price?: number): boolean;
  /** 0 removes the line. */
  updateItemQuantity(id: number, quantity: number): void;
  updateItemPrice(id: number, price: number): void;
  updateItemDiscount(id: number, percent: number, discountUUID?: string | null): void;
  updateItemTaxes(id: number, taxes: ItemChoices['taxes']): void;
  updateItemComment(id: number, comment: string): void;
  /** Changes everything but the price. A quantity that the stock refuses is left out, the other changes hold. */
  updateItemBulk(id: number, changes: Partial<ItemChoices>): void;
  removeItem(id: number): void;
  undoRemove(): void;
  /** What each new bill begins with. */
  setDefaultCharges(charges: readonly CartCharge[]): void;
}

export interface LineActionsDeps extends Pick<View<CartView>, 'view' | 'change'> {
  readonly shop: Pick<Shop, 'stock' | 'clock'>;
  readonly decimals: () => number;
  /** Changes the bill and works out its totals again. */
  readonly changeLines: (part: Partial<CartDraft>, beside?: Partial<CartView>) => void;
}

export function createLineActions({ view, change, changeLines, decimals, shop }: LineActionsDeps): LineActions {
  const { stock, clock } = shop;
  let defaultCharges: readonly CartCharge[] = [];
  let lastId = 0;

  const itemOf = (id: number) => view().items.find((item) => item.id === id);

  const changeItem = (id: number, changes: Partial<ItemInputs>) =>
    changeLines({
      items: view().items.map((item) => (item.id === id ? recalculateItem({ ...item, ...changes }, decimals()) : item)),
    });

  /** Above all ids so far, also those of removed lines, which may be restored. */
  function nextId(): number {
    lastId = Math.max(clock.now(), lastId + 1, ...view().items.map(({ id }) => id + 1));
    return lastId;
  }

  /** Whether the stock refuses this line. `quantity`: what the line would hold. */
  function isRefused(line: ItemInputs, quantity: number): boolean {
    const others = view().items.filter(({ id, productId }) => productId === line.productId && id !== line.id);
    const wanted = sumOf(others.map((item) => item.quantity)) + quantity;
    const { trackStock, preventSaleWhenOutOfStock, stockAvailable, name } = line;
    const refused = stock.isOverStock({ trackStock, preventSaleWhenOutOfStock, stockInHand: stockAvailable }, wanted);
    if (refused) change({ cartNotice: { key: 'billing.itemOutOfStock', name, isShopsRule: stock.isLimitedByShop() } });
    return refused;
  }

  const mayHold = (item: CartItem, quantity: number) => quantity > 0 && (quantity <= item.quantity || !isRefused(item, quantity));

  const lineOf = (product: ProductToSell, modifiers: readonly ItemModifier[] = []) =>
    itemOfProduct(product, modifiers, stock.unsentStockOut.shownStockOf(product));

  /**
   * The line whose quantity grows when the same product is added again. What is weighed gets a line for each weighing, and a modifier or a comment
   * such as "no sugar" is for that line only. Nothing joins the lines of an online order on another table's bill: they go when it is cancelled.
   */
  function plainLineLike(line: ItemInputs, isSame: (item: CartItem) => boolean = () => true): CartItem | undefined {
    if (isSoldByWeight(line)) return undefined;
    const { items, orderCode } = view();
    const isPlain = ({ id, modifiers, comment }: CartItem) =>
      modifiers.length === 0 && comment === '' && !orderCode?.lineIds?.includes(id);
    return items.find((item) => item.productId === line.productId && isPlain(item) && isSame(item));
  }

  /** Adds to the line `same`, or as a new line without one. Returns the line's id, or null when it was refused. */
  function add(line: ItemInputs, same: CartItem | undefined): number | null {
    const quantity = roundQuantity((same?.quantity ?? 0) + line.quantity);
    if (!(line.quantity > 0) || isRefused({ ...line, id: same?.id ?? 0 }, quantity)) return null;
    if (same) {
      const { trackStock, stockAvailable, preventSaleWhenOutOfStock } = line;
      changeItem(same.id, { quantity, trackStock, stockAvailable, preventSaleWhenOutOfStock });
      return same.id;
    }
    const { items, extraCharges } = view();
    const item = recalculateItem({ ...line, id: nextId() }, decimals());
    const beginsBill = items.length === 0 && extraCharges.length === 0;
    changeLines({ items: [...items, item], ...(beginsBill && { extraCharges: defaultCharges }) });
    return item.id;
  }

  function removeItem(id: number): void {
    const { items, removed } = removeCartLine(view(), id);
    if (!removed) return;
    const selectedLineId = view().selectedLineId === id ? null : view().selectedLineId;
    const extras = items.length === 0 && { orderDiscount: null, extraCharges: [], payBy: [] };
    changeLines({ items, ...extras }, { undoLine: removed, selectedLineId });
    if (view().orderDiscount === null) change({ undoLine: { ...removed, lostDiscount: removed.orderDiscount } });
  }

  return {
    addProduct(product, modifiers = [], weight = 1) {
      const line = lineOf(product, modifiers);
      const quantity = isSoldByWeight(line) ? roundQuantity(weight) : 1;
      const id = add({ ...line, quantity }, modifiers.length === 0 ? plainLineLike(line) : undefined);
      if (id !== null) change({ selectedLineId: id });
      return id !== null;
    },
    addOrderLine(product, ordered, price) {
      const line = lineOf(product);
      const sellingPrice = price !== undefined && Number.isFinite(price) ? price : line.sellingPrice;
      const same = plainLineLike(line, (item) => item.sellingPrice === sellingPrice);
      return add({ ...line, sellingPrice, quantity: roundQuantity(ordered) }, same) !== null;
    },

    updateItemQuantity(id, quantity) {
      const item = itemOf(id);
      if (quantity <= 0) removeItem(id);
      else if (item && mayHold(item, quantity)) changeItem(id, { quantity });
    },
    updateItemPrice: (id, price) => changeItem(id, { sellingPrice: roundMoney(price, decimals()) }),
    updateItemDiscount(id, percent, discountUUID) {
      changeItem(id, { discountPercent: clampPercent(percent), ...(discountUUID && { discountUUID }) });
    },
    updateItemTaxes: (id, taxes) => changeItem(id, { taxes }),
    updateItemComment: (id, comment) => changeItem(id, { comment }),
    updateItemBulk(id, { sellingPrice: _price, quantity, discountPercent, ...changes }) {
      const item = itemOf(id);
      if (!item) return;
      changeItem(id, {
        ...changes,
        ...(quantity !== undefined && mayHold(item, quantity) && { quantity }),
        ...(discountPercent !== undefined && { discountPercent: clampPercent(discountPercent) }),
      });
    },

    removeItem,
    undoRemove() {
      const { undoLine } = view();
      if (!undoLine) return;
      const { taken, ...bill } = restoreRemovedLine(view(), undoLine);
      const orderDiscount = bill.orderDiscount ?? undoLine.lostDiscount;
      changeLines({ ...bill, orderDiscount }, { taken, undoLine: null, selectedLineId: undoLine.line.id });
    },
    setDefaultCharges(charges) {
      defaultCharges = charges;
    },
  };
}
