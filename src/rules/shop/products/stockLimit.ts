// Whether there is enough of what is being sold, for shops that sell only what they have, and for goods that no shop sells without having them.

import { cartQuantityByProduct } from './productGrid.ts';
import type { Product } from './productRecord.ts';

/** `productId` is the server's. */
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
  /** Of all lines together. */
  readonly quantity: number;
  readonly stock: number;
}

const TOLERANCE = 1e-9; // what binary fractions leave over of a weighed quantity

export const exceedsStock = ({ trackStock, stockInHand }: StockedProduct, quantity: number): boolean =>
  trackStock && quantity > (stockInHand ?? 0) + TOLERANCE;

/** The first product of which more is sold than there is. One that could not be read stops nobody. */
export function stockShortfall(lines: readonly StockLine[], products: ReadonlyMap<number, Product>): Shortfall | null {
  for (const [productId, quantity] of cartQuantityByProduct(lines.filter(({ trackStock }) => trackStock))) {
    const product = products.get(productId);
    if (!product || !exceedsStock(product, quantity)) continue;
    return { productId, name: product.title, quantity, stock: product.stockInHand ?? 0 };
  }
  return null;
}
