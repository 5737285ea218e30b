// What the item lookup shows of a product, ready to be read at the counter.

import { isSoldByWeight } from '../../../rules/shop/billing/billTotals.ts';
import { marginPercent, quantityText, StockStatus, stockStatusOf } from '../../../rules/shop/products/productFigures.ts';
import type { Product } from '../../../rules/shop/products/productRecord.ts';
import { shownLocalName, type TaxChip, taxChips } from '../../../rules/shop/products/productTexts.ts';

export interface ItemCard {
  readonly name: string;
  readonly localName: string;
  /** Empty when the product has none. */
  readonly category: string;
  readonly price: number;
  /** Null for a user who may not see it, and when it was never entered. */
  readonly cost: number | null;
  /** "20%" */
  readonly marginText: string | null;
  readonly byWeight: boolean;
  readonly unit: string;
  readonly barcode: string;
  readonly sku: string;
  readonly taxes: readonly TaxChip[];
  readonly stockStatus: StockStatus;
  /** Empty when the stock is not tracked. */
  readonly stockText: string;
  /** The quantity at which the shop wants to be told; empty without one. */
  readonly lowAlertText: string;
  readonly isActive: boolean;
}

export function buildItemLookupCard(product: Product, { canSeeCost }: { readonly canSeeCost: boolean }): ItemCard {
  const { sellingPrice, purchasePrice, stockInHand, lowStockReminder } = product;
  const byWeight = isSoldByWeight(product);
  const stockStatus = stockStatusOf(product);
  const isCounted = stockStatus !== StockStatus.NOT_TRACKED;
  const cost = canSeeCost && purchasePrice > 0 ? purchasePrice : null;
  const margin = cost === null ? null : marginPercent(sellingPrice, cost);
  return {
    name: product.title,
    localName: shownLocalName(product),
    category: product.categoryName,
    price: sellingPrice,
    cost,
    marginText: margin === null ? null : `${margin}%`,
    byWeight,
    unit: product.unitName,
    barcode: product.barCode,
    sku: product.skuCode,
    taxes: taxChips(product.taxes),
    stockStatus,
    stockText: isCounted ? quantityText(stockInHand, byWeight) : '',
    lowAlertText: isCounted && (lowStockReminder ?? 0) > 0 ? quantityText(lowStockReminder, byWeight) : '',
    isActive: product.isActive,
  };
}
