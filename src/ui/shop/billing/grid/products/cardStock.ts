import type { ProductRecord } from '../../../../../contracts/records.ts';

/** What a card says is left; null for what the shop doesn't count: tea that is made to order would always be sold out. */
export const cardStockOf = (product: ProductRecord, shownStockOf: (product: ProductRecord) => number): number | null =>
  product.trackStock && product.stockInHand != null ? shownStockOf(product) : null;
