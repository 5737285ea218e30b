import type { Product } from '../../../../../rules/shop/products/productRecord.ts';

/** The stock that a card shows. Null when the shop doesn't count the product: tea that is made to order would always be sold out. */
export const cardStockOf = (product: Product, shownStockOf: (product: Product) => number): number | null =>
  product.trackStock && product.stockInHand !== null ? shownStockOf(product) : null;
