// Whether there is enough of what is being sold, for shops that sell only what they have, and for goods that no shop sells without having them.

import type { Fields, ProductRecord } from '../../../contracts/records.ts';
import { numberOf } from '../../values.ts';
import { cartQuantityByProduct } from './productGrid.ts';

/** `productId` is the server's. */
export type StockLine = Fields<'productId' | 'quantity' | 'trackStock' | 'preventSaleWhenOutOfStock'>;
export type StockedProduct = Pick<ProductRecord, 'trackStock' | 'stockInHand' | 'preventSaleWhenOutOfStock'>;

export interface Shortfall {
  readonly productId: number;
  readonly name: string;
  /** Of all lines together. */
  readonly quantity: number;
  readonly stock: number;
}

const TOLERANCE = 1e-9; // what binary fractions leave over of a weighed quantity

export const exceedsStock = ({ trackStock, stockInHand }: StockedProduct, quantity: unknown): boolean =>
  Boolean(trackStock) && numberOf(quantity) > numberOf(stockInHand) + TOLERANCE;

/** The first product of which more is sold than there is. One that could not be read stops nobody. */
export function stockShortfall(lines: readonly StockLine[], products: ReadonlyMap<number, ProductRecord>): Shortfall | null {
  for (const [productId, quantity] of cartQuantityByProduct(lines.filter(({ trackStock }) => trackStock))) {
    const product = products.get(productId);
    if (!product || !exceedsStock(product, quantity)) continue;
    return { productId, name: String(product.title ?? product.name ?? ''), quantity, stock: numberOf(product.stockInHand) };
  }
  return null;
}
