// Checks whether there is enough stock for a sale: in shops that sell only what they have, and for products that must never be
// sold without stock.

import { cartQuantityByProduct } from './productGrid.ts';
import type { Product } from './productRecord.ts';

/** `productId` is the server's id. */
export interface StockLine {
  readonly productId: number;
  readonly quantity: number;
  readonly trackStock: boolean;
  readonly preventSaleWhenOutOfStock: boolean;
}
export type StockedProduct = Pick<Product, 'trackStock' | 'stockInHand' | 'preventSaleWhenOutOfStock'>;

export interface Shortfall {
  readonly productId: number;
  readonly name: string;
  /** The quantity of all lines together. */
  readonly quantity: number;
  readonly stock: number;
}

const TOLERANCE = 1e-9; // covers binary rounding errors in weighed quantities

export const exceedsStock = ({ trackStock, stockInHand }: StockedProduct, quantity: number): boolean =>
  trackStock && quantity > (stockInHand ?? 0) + TOLERANCE;

/** The first product of which more is sold than there is in stock. A product that could not be read never stops a sale. */
export function stockShortfall(lines: readonly StockLine[], products: ReadonlyMap<number, Product>): Shortfall | null {
  for (const [productId, quantity] of cartQuantityByProduct(lines.filter(({ trackStock }) => trackStock))) {
    const product = products.get(productId);
    if (!product || !exceedsStock(product, quantity)) continue;
    return { productId, name: product.title, quantity, stock: product.stockInHand ?? 0 };
  }
  return null;
}
