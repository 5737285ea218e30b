// What a product is worth and how much of it is left, as the item lookup and the product's own page show it.

import type { ProductRecord } from '../../../contracts/records.ts';
import { roundMoney, roundQuantity } from '../../rounding.ts';
import { numberOf } from '../../values.ts';

export const StockStatus = Object.freeze({ IN_STOCK: 'inStock', LOW: 'low', OUT: 'out', NOT_TRACKED: 'notTracked' });
export type StockStatus = (typeof StockStatus)[keyof typeof StockStatus];

export interface StockValue {
  readonly value: number;
  /** False: at the selling price. */
  readonly atCost: boolean;
}

const FULL_SHELF = 3; // times the quantity at which the shop wants to be reminded

/** "2.000" of what is weighed, "2" of what is counted. */
export const quantityText = (quantity: unknown, byWeight: boolean): string => {
  const rounded = roundQuantity(numberOf(quantity));
  return byWeight ? rounded.toFixed(3) : String(rounded);
};

/** Null when either is not known. */
export function marginPercent(sellingPrice: unknown, cost: unknown): number | null {
  const [price, paid] = [numberOf(sellingPrice), numberOf(cost)];
  return price > 0 && paid > 0 ? roundMoney(((price - paid) / price) * 100, 1) : null;
}

export function stockStatusOf({ trackStock, stockInHand, lowStockReminder }: ProductRecord): StockStatus {
  const stock = numberOf(stockInHand);
  if (!trackStock) return StockStatus.NOT_TRACKED;
  if (stock <= 0) return StockStatus.OUT;
  return stock <= numberOf(lowStockReminder) ? StockStatus.LOW : StockStatus.IN_STOCK;
}

/** 0 to 1. */
export const stockBarFill = ({ stockInHand, lowStockReminder }: ProductRecord): number =>
  Math.min(1, Math.max(0, numberOf(stockInHand) / Math.max(FULL_SHELF * numberOf(lowStockReminder), 1)));

/** Null when the stock is not counted. */
export function stockValueOf(product: ProductRecord, canSeeCost: boolean): StockValue | null {
  if (!product.trackStock) return null;
  const cost = numberOf(product.purchasePrice);
  const atCost = canSeeCost && cost > 0;
  const price = atCost ? cost : numberOf(product.sellingPrice);
  return { value: roundMoney(Math.max(numberOf(product.stockInHand), 0) * price, 3), atCost };
}
