// A line of the cart: the inputs that are stored, and the figures that are worked out from them.

import { calculateItem, type LineFigures } from '../../../../rules/shop/billing/billTotals.ts';
import { priceAfterDiscount, sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import type { Tax } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { type ItemInputs, type ItemModifier, type ItemTax, readItem } from '../../../base/bills/storedBills.ts';

export interface CartItem extends ItemInputs, LineFigures {
  /** The discount of the whole bill is not taken off here. */
  readonly lineTotal: number;
  readonly taxAmount: number;
}

/** A product of the shop, with its taxes, its discount and its unit looked up. */
export interface ProductToSell extends Omit<Product, 'taxes'> {
  readonly taxes: readonly ItemTax[];
  /** 0 to 100. */
  readonly discountPercent: number;
}

/** A tax of the shop as a line stores it. */
export const itemTaxOf = ({ uuid, name, percentage, type }: Tax) => ({
  uuid,
  name,
  taxPercentage: percentage ?? 0,
  approachType: type,
  enabled: true,
});

/** A line with one piece of the product; `stockAvailable` is what the shelf holds now. */
export function itemOfProduct(product: ProductToSell, modifiers: readonly ItemModifier[], stockAvailable: number): ItemInputs {
  const { record, serverId, uuid, sellingPrice, soldBy, unitName, taxes, discountPercent, discountUUId } = product;
  return readItem({
    ...record, // a line is stored with name and picture as the server has them
    productId: serverId,
    productUUID: uuid,
    name: record.title ?? record.name,
    sellingPrice,
    soldBy,
    unitName,
    taxes,
    discountPercent,
    discountUUID: discountPercent > 0 ? discountUUId : null,
    modifiers,
    modifierPrice: sumOf(modifiers.map(({ price }) => price)),
    quantity: 1,
    comment: '',
    stockAvailable,
  });
}

/** Leaves out the figures, which are worked out again when the line is read: a long bill takes half the space. */
export const inputsOf = (item: ItemInputs): ItemInputs => ({
  id: item.id,
  productId: item.productId,
  productUUID: item.productUUID,
  name: item.name,
  sellingPrice: item.sellingPrice,
  purchasePrice: item.purchasePrice,
  quantity: item.quantity,
  modifiers: item.modifiers,
  modifierPrice: item.modifierPrice,
  discountPercent: item.discountPercent,
  discountUUID: item.discountUUID,
  taxes: item.taxes,
  comment: item.comment,
  soldBy: item.soldBy,
  unitId: item.unitId,
  unitName: item.unitName,
  skuCode: item.skuCode,
  barCode: item.barCode,
  categoryUUId: item.categoryUUId,
  photo: item.photo,
  photoDisplayType: item.photoDisplayType,
  photoShape: item.photoShape,
  color: item.color,
  trackStock: item.trackStock,
  preventSaleWhenOutOfStock: item.preventSaleWhenOutOfStock,
  stockAvailable: item.stockAvailable,
});

export function recalculateItem(line: ItemInputs, decimals: number): CartItem {
  const item = calculateItem(line);
  const { lineTotal, taxExcluded } = priceAfterDiscount([item], null, decimals).lines[0]!;
  return { ...item, lineTotal, taxAmount: taxExcluded };
}
