// An order of the online store, billed at the counter: its lines at the prices that hold in the shop today, its note and its customer.

import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { OnlineOrderCart } from '../../../base/screenData.ts';
import type { CartActions } from './cart.ts';
import type { ProductToSell } from './cartItem.ts';

export interface ShopShelf {
  readonly products: readonly Product[];
  readonly prepare: (product: Product) => ProductToSell;
}

/** `missing`: lines that the bill lacks, because the product is gone or its stock. */
export function openOnlineOrderInCart(
  { onlineOrderId, orderNo, lines, note, customer }: OnlineOrderCart,
  { products, prepare }: ShopShelf,
  cart: Pick<CartActions, 'addOrderLine' | 'setOrderCode' | 'setOrderNote' | 'setCustomer'>,
): { readonly added: number; readonly missing: number } {
  const byId = new Map(products.map((product) => [product.serverId, product]));
  const ordered = lines.map(({ productId, quantity }) => ({ product: byId.get(productId), quantity }));
  const added = ordered.filter(({ product, quantity }) => product && cart.addOrderLine(prepare(product), quantity)).length;
  cart.setOrderCode({ onlineOrderId, orderNo, customerConfirmed: customer !== null });
  cart.setOrderNote(note);
  cart.setCustomer(customer);
  return { added, missing: lines.length - added };
}
