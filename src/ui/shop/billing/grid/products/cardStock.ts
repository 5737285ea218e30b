import type { Product } from '../../../../../rules/shop/products/productRecord.ts';

/** What a card says is left; null for what the shop doesn't count: tea that is made to order would always be sold out. */
export const cardStockOf = (product: Product, shownStockOf: (product: Product) => number): number | null =>
  product.trackStock && product.stockInHand !== null ? shownStockOf(product) : null;
