// What a product is worth and how much of it is left, as the item lookup and the product's own page show it.

import { roundMoney, roundQuantity } from '../../rounding.ts';
import type { Product } from './productRecord.ts';

export const StockStatus = Object.freeze({ IN_STOCK: 'inStock', LOW: 'low', OUT: 'out', NOT_TRACKED: 'notTracked' });
export type StockStatus = (typeof StockStatus)[keyof typeof StockStatus];

export interface StockValue {
  readonly value: number;
  /** False: at the selling price. */
  readonly atCost: boolean;
}

type Shelf = Pick<Product, 'trackStock' | 'stockInHand' | 'lowStockReminder'>;

const FULL_SHELF = 3; // times the quantity at which the shop wants to be reminded

/** "2.000" of what is weighed, "2" of what is counted. */
export const quantityText = (quantity: number | null, byWeight: boolean): string => {
  const rounded = roundQuantity(quantity ?? 0);
  return byWeight ? rounded.toFixed(3) : String(rounded);
};

/** Null when either is not known. */
export const marginPercent = (price: number, cost: number): number | null =>
  price > 0 && cost > 0 ? roundMoney(((price - cost) / price) * 100, 1) : null;

export function stockStatusOf({ trackStock, stockInHand, lowStockReminder }: Shelf): StockStatus {
  const stock = stockInHand ?? 0;
  if (!trackStock) return StockStatus.NOT_TRACKED;
  if (stock <= 0) return StockStatus.OUT;
  return stock <= (lowStockReminder ?? 0) ? StockStatus.LOW : StockStatus.IN_STOCK;
}

/** 0 to 1. */
export const stockBarFill = ({ stockInHand, lowStockReminder }: Shelf): number =>
  Math.min(1, Math.max(0, (stockInHand ?? 0) / Math.max(FULL_SHELF * (lowStockReminder ?? 0), 1)));

/** Null when the stock is not counted. */
export function stockValueOf(
  { trackStock, stockInHand, purchasePrice, sellingPrice }: Shelf & Pick<Product, 'purchasePrice' | 'sellingPrice'>,
  canSeeCost: boolean,
): StockValue | null {
  if (!trackStock) return null;
  const atCost = canSeeCost && purchasePrice > 0;
  return { value: roundMoney(Math.max(stockInHand ?? 0, 0) * (atCost ? purchasePrice : sellingPrice), 3), atCost };
}
