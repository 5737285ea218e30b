// An order of the online store, billed at the counter: its lines at the prices that hold in the shop today, its note and its customer.

import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ShopStock } from '../../../base/products/stock.ts';
import type { OnlineOrderCart } from '../../../base/screenData.ts';
import type { CartActions } from './cart.ts';
import type { ProductToSell } from './cartItem.ts';

export interface ShopShelf {
  readonly products: readonly Product[];
  readonly prepare: (product: Product) => ProductToSell;
}

const byServerId = ({ products }: ShopShelf) => new Map(products.map((product) => [product.serverId, product]));

/** Whether a product of the order is unknown or short of stock, as far as this till knows. */
export function isShortOf(
  { lines }: OnlineOrderCart,
  shelf: ShopShelf,
  stock: Pick<ShopStock, 'isOverStock' | 'unsentStockOut'>,
) {
  const known = byServerId(shelf);
  return lines.some(({ productId, quantity }) => {
    const product = known.get(productId);
    return !product || stock.isOverStock({ ...product, stockInHand: stock.unsentStockOut.shownStockOf(product) }, quantity);
  });
}

/** `missing`: how many lines were left out, because the product or its stock is gone. */
export function openOnlineOrderInCart(
  { onlineOrderId, orderNo, orderType, lines, note, customer }: OnlineOrderCart,
  shelf: ShopShelf,
  cart: Pick<CartActions, 'addOrderLine' | 'setOrderCode' | 'setOrderNote' | 'setCustomer'>,
): { readonly added: number; readonly missing: number } {
  const known = byServerId(shelf);
  const ordered = lines.map(({ productId, quantity }) => ({ product: known.get(productId), quantity }));
  const added = ordered.filter(({ product, quantity }) => product && cart.addOrderLine(shelf.prepare(product), quantity)).length;
  cart.setOrderCode({ onlineOrderId, orderNo, orderType, customerConfirmed: customer !== null });
  cart.setOrderNote(note);
  cart.setCustomer(customer);
  return { added, missing: lines.length - added };
}
