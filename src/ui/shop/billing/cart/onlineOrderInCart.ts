// An order of the online store, billed at the counter: its lines at the prices that hold in the shop today, its note and its customer.

import { roundQuantity } from '../../../../rules/rounding.ts';
import { customerIn } from '../../../../rules/shop/customers/customerRecord.ts';
import { type OnlineOrderCart, orderCodeFromCart } from '../../../../rules/shop/online/cartOrder.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { numberOf, recordsOf } from '../../../../rules/values.ts';
import type { CartActions } from './cart.ts';
import type { ProductToSell } from './cartItem.ts';

export interface ShopShelf {
  readonly products: readonly Product[];
  readonly prepare: (product: Product) => ProductToSell;
}

/** `missing`: lines that the bill lacks, because the product is gone or its stock. */
export function openOnlineOrderInCart(
  order: OnlineOrderCart,
  { products, prepare }: ShopShelf,
  cart: Pick<CartActions, 'addOrderLine' | 'setOrderCode' | 'setOrderNote' | 'setCustomer'>,
): { readonly added: number; readonly missing: number } {
  const byId = new Map(products.map((product) => [String(product.serverId), product]));
  const ordered = recordsOf(order.lines)
    .map(({ productId, qty }) => ({ product: byId.get(String(productId)), quantity: roundQuantity(numberOf(qty)) }))
    .filter(({ quantity }) => quantity > 0);
  const added = ordered.filter(({ product, quantity }) => product && cart.addOrderLine(prepare(product), quantity)).length;
  cart.setOrderCode(orderCodeFromCart(order));
  cart.setOrderNote(typeof order.note === 'string' ? order.note : '');
  cart.setCustomer(customerIn(order.customer));
  return { added, missing: ordered.length - added };
}
