// A line of the cart. It comes from a product, from a held bill or from a draft that an older version has stored, so it is read here once,
// field by field; from then on its figures can be trusted.

import type { Fields, ProductRecord } from '../../../../contracts/records.ts';
import { calculateItem, type LineFigures } from '../../../../rules/shop/billing/billTotals.ts';
import { priceAfterDiscount, sumOf, type TaxEntry } from '../../../../rules/shop/billing/linePricing.ts';
import type { ChosenModifier } from '../../../../rules/shop/billing/writeBill.ts';
import { type JsonRecord, numberOf, recordsOf } from '../../../../rules/values.ts';

/** What a cashier can change of a line. */
export interface ItemChoices {
  readonly quantity: number;
  /** Per unit, as the next two. */
  readonly sellingPrice: number;
  readonly modifierPrice: number;
  readonly discountPercent: number;
  /** Of the shop's list of discounts. */
  readonly discountUUID: string | null;
  readonly modifiers: readonly ChosenModifier[];
  readonly taxes: readonly TaxEntry[];
  readonly comment: string;
}

export interface ItemInputs extends ItemChoices {
  /** Rises with every line that is added. */
  readonly id: number;
  /** The server's. */
  readonly productId: number;
  readonly productUUID: string | null;
  readonly name: string;
  readonly purchasePrice: number;
  readonly soldBy: number;
  readonly unitId: number;
  readonly unitName: string;
  readonly skuCode: string;
  readonly barCode: string;
  readonly categoryUUId: string;
  readonly photo: string;
  /** 1: the photo, else the shape. */
  readonly photoDisplayType: number;
  readonly photoShape: number;
  readonly color: string;
  readonly trackStock: boolean;
  readonly preventSaleWhenOutOfStock: boolean;
  /** When it was added last. */
  readonly stockAvailable: number;
}

export interface CartItem extends ItemInputs, LineFigures {
  /** Without its share of the bill discount. */
  readonly lineTotal: number;
  readonly taxAmount: number;
}

/** A product of the shop, with its taxes, its discount and its unit looked up. */
export type ProductToSell = ProductRecord & Fields<'discountPercent' | 'unitName'>;

const DEFAULT_UNIT = 'PCS';

const writtenOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '');

export const clampPercent = (value: unknown): number => Math.min(100, Math.max(0, numberOf(value)));

const readTax = (tax: JsonRecord): TaxEntry => ({
  uuid: writtenOf(tax.uuid ?? tax.taxUUID) || null,
  name: writtenOf(tax.name ?? tax.taxName),
  taxPercentage: numberOf(tax.taxPercentage ?? tax.percentage),
  approachType: numberOf(tax.approachType), // older versions stored a text
  enabled: tax.enabled !== false,
});

const readModifier = ({ uuid, modifierItemUUID, name, itemName, price }: JsonRecord): ChosenModifier => ({
  uuid: writtenOf(uuid ?? modifierItemUUID) || null,
  name: writtenOf(name ?? itemName),
  price: numberOf(price),
});

const readItem = (line: JsonRecord): ItemInputs => ({
  id: numberOf(line.id),
  productId: numberOf(line.productId),
  productUUID: writtenOf(line.productUUID) || null,
  name: writtenOf(line.name),
  sellingPrice: numberOf(line.sellingPrice),
  purchasePrice: numberOf(line.purchasePrice),
  quantity: numberOf(line.quantity, 1),
  modifiers: recordsOf(line.modifiers).map(readModifier),
  modifierPrice: numberOf(line.modifierPrice),
  discountPercent: clampPercent(line.discountPercent),
  discountUUID: writtenOf(line.discountUUID) || null,
  taxes: recordsOf(line.taxes).map(readTax),
  comment: writtenOf(line.comment),
  soldBy: numberOf(line.soldBy),
  unitId: numberOf(line.unitId),
  unitName: writtenOf(line.unitName) || DEFAULT_UNIT,
  skuCode: writtenOf(line.skuCode),
  barCode: writtenOf(line.barCode),
  categoryUUId: writtenOf(line.categoryUUId),
  photo: writtenOf(line.photo),
  photoDisplayType: numberOf(line.photoDisplayType),
  photoShape: numberOf(line.photoShape),
  color: writtenOf(line.color),
  trackStock: Boolean(line.trackStock),
  preventSaleWhenOutOfStock: Boolean(line.preventSaleWhenOutOfStock),
  stockAvailable: numberOf(line.stockAvailable),
});

/** One piece of it; `stockAvailable` is what the shelf holds now. */
export function itemOfProduct(product: ProductToSell, modifiers: readonly ChosenModifier[], stockAvailable: number): ItemInputs {
  const hasDiscount = clampPercent(product.discountPercent) > 0;
  return readItem({
    ...product,
    productId: product.serverId,
    productUUID: product.uuid,
    name: product.title ?? product.name,
    discountUUID: hasDiscount ? product.discountUUId : null,
    modifiers,
    modifierPrice: sumOf(modifiers.map(({ price }) => numberOf(price))),
    quantity: 1,
    comment: '',
    stockAvailable,
  });
}

/** Without the figures that follow from the rest. */
export const inputsOf = (item: CartItem): ItemInputs => readItem({ ...item });

export function recalculateItem(line: ItemInputs, decimals: number): CartItem {
  const item = calculateItem(line);
  const { lineTotal, taxExcluded } = priceAfterDiscount([item], null, decimals).lines[0]!;
  return { ...item, lineTotal, taxAmount: taxExcluded };
}

/** The lines of a stored bill. Two with one id, as a split and a merge leave them, would be removed together; so the later one gets a new one. */
export function readItems(value: unknown, decimals: number): CartItem[] {
  const ids = new Set<number>();
  return recordsOf(value).map((record) => {
    const line = readItem(record);
    const id = line.id > 0 && !ids.has(line.id) ? line.id : Math.max(0, ...ids) + 1;
    ids.add(id);
    return recalculateItem({ ...line, id }, decimals);
  });
}
