// What the item lookup tells of a product, as it is read at the counter.

import type { Fields, ProductDetail } from '../../../contracts/records.ts';
import { marginPercent, quantityText, StockStatus, stockStatusOf } from '../../../rules/shop/products/productFigures.ts';
import { shownLocalName, type TaxChip, taxChips } from '../../../rules/shop/products/productTexts.ts';
import { isRecord, numberOf, recordsOf, text } from '../../../rules/values.ts';

export interface ItemCard {
  readonly name: string;
  readonly localName: string;
  /** Empty where it has none. */
  readonly category: string;
  readonly price: number;
  /** Null for who may not know it, and where it was never noted. */
  readonly cost: number | null;
  /** "20%" */
  readonly margin: string | null;
  readonly byWeight: boolean;
  readonly unit: string;
  readonly barcode: string;
  readonly sku: string;
  readonly taxes: readonly TaxChip[];
  readonly stock: StockStatus;
  /** Empty when it isn't counted. */
  readonly stockText: string;
  /** The quantity at which the shop wants to be told; empty without one. */
  readonly lowAt: string;
  readonly isActive: boolean;
}

const BY_WEIGHT = 1;

type LookedUp = ProductDetail & Fields<'categoryName' | 'isActive'>;

export function itemCardOf(product: LookedUp, { canSeeCost }: { readonly canSeeCost: boolean }): ItemCard {
  const { category, unit, sellingPrice, purchasePrice, lowStockReminder, isActive } = product;
  const byWeight = Number(product.soldBy) === BY_WEIGHT;
  const stock = stockStatusOf(product);
  const isCounted = stock !== StockStatus.NOT_TRACKED;
  const cost = canSeeCost && numberOf(purchasePrice) > 0 ? numberOf(purchasePrice) : null;
  const margin = cost === null ? null : marginPercent(sellingPrice, cost);
  const unitIn = isRecord(unit) ? unit : {};
  return {
    name: text(product.title) ?? text(product.name) ?? '',
    localName: shownLocalName(product),
    category: text(isRecord(category) ? category.name : null) ?? text(product.categoryName) ?? '',
    price: numberOf(sellingPrice),
    cost,
    margin: margin === null ? null : `${margin}%`,
    byWeight,
    unit: text(unitIn.name) ?? text(unitIn.code) ?? '',
    barcode: text(product.barCode) ?? '',
    sku: text(product.skuCode) ?? '',
    taxes: taxChips(recordsOf(product.listTaxes)),
    stock,
    stockText: isCounted ? quantityText(product.stockInHand, byWeight) : '',
    lowAt: isCounted && numberOf(lowStockReminder) > 0 ? quantityText(lowStockReminder, byWeight) : '',
    isActive: isActive !== false && isActive !== 0,
  };
}
