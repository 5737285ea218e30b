// What the shop sells, as every screen knows it. The record of a pull, a row of a list and the product's own page each spell some of it
// otherwise; this is the one place that knows how.

import type { Fields, ProductDetail } from '../../../contracts/records.ts';
import { isOff, isRecord, type JsonRecord, numberOf, numberOrNull, recordsOf, text, trimmedTextOf } from '../../values.ts';
import { type GoodsShape, goodsShapeOf, photoOf } from './goodsShape.ts';
import { type Discount, readDiscount, readTax, type Tax } from './optionRecords.ts';

export interface Product {
  readonly uuid: string;
  /** Null for one that the server doesn't have. */
  readonly serverId: number | null;
  readonly title: string;
  /** What older records call it beside its title: it is found by it. */
  readonly otherName: string;
  readonly localName: string;
  /** Codes are empty where it has none. */
  readonly barCode: string;
  readonly skuCode: string;
  readonly description: string | null;
  readonly sellingPrice: number;
  /** 0 also for who may not know it. */
  readonly purchasePrice: number;
  /** 1: by weight. */
  readonly soldBy: number;
  readonly unitId: number | null;
  /** Empty where a list only names it by its id. */
  readonly unitName: string;
  readonly categoryUUId: string | null;
  readonly categoryName: string;
  readonly categoryColour: string | null;
  readonly discountUUId: string | null;
  /** Where the record brings it along. */
  readonly discount: Discount | null;
  /** Lists name them by their uuid alone. */
  readonly taxes: readonly Tax[];
  readonly modifiers: readonly { readonly uuid: string; readonly name: string }[];
  readonly trackStock: boolean;
  /** Null when nobody has said. */
  readonly stockInHand: number | null;
  /** Why nobody can tell for now whether the server has its last sales; null otherwise. */
  readonly stockInDoubt: string | null;
  readonly lowStockReminder: number | null;
  readonly preventSaleWhenOutOfStock: boolean;
  /** Else its shape, in its colour. */
  readonly showsPhoto: boolean;
  /** Its address; empty where the shop has none, or shows the shape. */
  readonly photo: string;
  /** As the server numbers it, from 1; 0 without one. */
  readonly photoShape: number;
  readonly shape: GoodsShape;
  readonly color: string | null;
  readonly isActive: boolean;
  /** Times as the server writes them. */
  readonly createdDate: string | null;
  readonly modifiedDate: string | null;
  /** As it came, for what is stored or sent back. */
  readonly record: SpelledProduct;
}

type SpelledProduct = ProductDetail &
  Fields<'categoryName' | 'isActive' | 'active' | 'updatedDate' | 'price' | 'taxIds' | 'modifierIds'>;

const SHOWS_PHOTO = 1;

/** Of twenty thousand products most have none: they share one empty list. */
const NONE: readonly never[] = Object.freeze([]);
/** Some lists name their parts by the bare uuid. */
const eachOf = <Part>(list: unknown, read: (record: JsonRecord) => Part): readonly Part[] =>
  Array.isArray(list) && list.length > 0
    ? recordsOf(list.map((part) => (typeof part === 'string' ? { uuid: part } : part))).map(read)
    : NONE;

const modifierOf = ({ uuid, name, modifierName }: JsonRecord) => ({
  uuid: trimmedTextOf(uuid),
  name: text(name) ?? text(modifierName) ?? '',
});

export function readProduct(record: SpelledProduct): Product {
  const showsPhoto = numberOf(record.photoDisplayType) === SHOWS_PHOTO;
  const unit = isRecord(record.unit) ? record.unit : {};
  const category = isRecord(record.category) ? record.category : {};
  return {
    uuid: trimmedTextOf(record.uuid),
    serverId: numberOf(record.serverId ?? record.id) || null,
    title: text(record.title) ?? text(record.name) ?? '',
    otherName: text(record.name) ?? '',
    localName: text(record.localName) ?? '',
    barCode: trimmedTextOf(record.barCode),
    skuCode: trimmedTextOf(record.skuCode),
    description: text(record.description),
    sellingPrice: numberOf(record.sellingPrice ?? record.price),
    purchasePrice: numberOf(record.purchasePrice),
    soldBy: numberOf(record.soldBy ?? record.soldByWeight),
    unitId: numberOf(unit.id ?? record.unitId) || null,
    unitName: text(unit.name) ?? text(unit.code) ?? '',
    categoryUUId: text(record.categoryUUId) ?? text(record.categoryId),
    categoryName: text(category.name) ?? text(record.categoryName) ?? '',
    categoryColour: text(category.color),
    discountUUId: text(record.discountUUId) ?? text(record.discountId),
    discount: isRecord(record.discount) ? readDiscount(record.discount) : null,
    taxes: eachOf(record.listTaxes ?? record.taxIds ?? record.taxes, readTax),
    modifiers: eachOf(record.listModifiers ?? record.modifierIds ?? record.modifiers, modifierOf),
    trackStock: Boolean(record.trackStock),
    stockInHand: numberOrNull(record.stockInHand),
    stockInDoubt: text(record.stockInDoubt),
    lowStockReminder: numberOrNull(record.lowStockReminder),
    preventSaleWhenOutOfStock: Boolean(record.preventSaleWhenOutOfStock),
    showsPhoto,
    photo: showsPhoto ? photoOf(record.photo) : '',
    photoShape: numberOf(record.photoShape),
    shape: goodsShapeOf(record.photoShape),
    color: text(record.color),
    isActive: !isOff(record.isActive) && !isOff(record.active),
    createdDate: text(record.createdDate),
    modifiedDate: text(record.modifiedDate) ?? text(record.updatedDate),
    record,
  };
}

/** The same product, with what has changed of it. */
export const changedProduct = ({ record }: Product, change: ProductDetail): Product => readProduct({ ...record, ...change });

/** Stays the same when the server gives it an id. */
export const productKeyOf = ({ uuid, serverId }: Product): string => uuid || String(serverId ?? '');
