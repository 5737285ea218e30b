// The value, the margin and the remaining stock of a product, as shown in the item lookup and on the product's own page.

import { roundMoney, roundQuantity } from '../../rounding.ts';
import type { Product } from './productRecord.ts';

export const StockStatus = Object.freeze({ IN_STOCK: 'inStock', LOW: 'low', OUT: 'out', NOT_TRACKED: 'notTracked' });
export type StockStatus = (typeof StockStatus)[keyof typeof StockStatus];

export interface StockValue {
  readonly value: number;
  /** False when the stock is valued at the selling price. */
  readonly atCost: boolean;
}

type Shelf = Pick<Product, 'trackStock' | 'stockInHand' | 'lowStockReminder'>;

const FULL_SHELF = 3; // the bar is full at this many times the quantity of the reminder

/** "2.000" for goods sold by weight, "2" for counted ones. */
export const quantityText = (quantity: number | null, byWeight: boolean): string => {
  const rounded = roundQuantity(quantity ?? 0);
  return byWeight ? rounded.toFixed(3) : String(rounded);
};

/** Null when the price or the cost is unknown. */
export const marginPercent = (price: number, cost: number): number | null =>
  price > 0 && cost > 0 ? roundMoney(((price - cost) / price) * 100, 1) : null;

export function stockStatusOf({ trackStock, stockInHand, lowStockReminder }: Shelf): StockStatus {
  const stock = stockInHand ?? 0;
  if (!trackStock) return StockStatus.NOT_TRACKED;
  if (stock <= 0) return StockStatus.OUT;
  return stock <= (lowStockReminder ?? 0) ? StockStatus.LOW : StockStatus.IN_STOCK;
}

/** How full the stock bar is, from 0 to 1. */
export const stockBarFill = ({ stockInHand, lowStockReminder }: Shelf): number =>
  Math.min(1, Math.max(0, (stockInHand ?? 0) / Math.max(FULL_SHELF * (lowStockReminder ?? 0), 1)));

/** Null when the product's stock isn't tracked. */
export function stockValueOf(
  { trackStock, stockInHand, purchasePrice, sellingPrice }: Shelf & Pick<Product, 'purchasePrice' | 'sellingPrice'>,
  canSeeCost: boolean,
): StockValue | null {
  if (!trackStock) return null;
  const atCost = canSeeCost && purchasePrice > 0;
  return { value: roundMoney(Math.max(stockInHand ?? 0, 0) * (atCost ? purchasePrice : sellingPrice), 3), atCost };
}
