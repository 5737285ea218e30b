// What the shop sells, as every screen knows it. The record of a pull, a row of a list and the product's own page each spell some of it
// otherwise; this is the one place that knows how.

import type { Fields, ProductDetail } from '../../../contracts/records.ts';
import {
  isOff,
  isRecord,
  type JsonRecord,
  numberOf,
  numberOrNull,
  recordOf,
  recordsOf,
  text,
  trimmedTextOf,
} from '../../values.ts';
import { photoOf } from '../photo.ts';
import { goodsShapeOf } from './goodsShape.ts';
import { readDiscount, readTax } from './optionRecords.ts';

type SpelledProduct = ProductDetail &
  Fields<'categoryName' | 'isActive' | 'active' | 'updatedDate' | 'price' | 'taxIds' | 'modifierIds'>;

const SHOWS_PHOTO = 1;

/** Of twenty thousand products most have none: they share one empty list. */
const NONE: readonly never[] = Object.freeze([]);
/** Some lists name their parts by the bare uuid. */
const readParts = <Part>(list: unknown, read: (record: JsonRecord) => Part): readonly Part[] =>
  Array.isArray(list) && list.length > 0
    ? recordsOf(list.map((part) => (typeof part === 'string' ? { uuid: part } : part))).map(read)
    : NONE;

const readModifier = ({ uuid, name, modifierName }: JsonRecord) => ({
  uuid: trimmedTextOf(uuid),
  name: text(name) ?? text(modifierName) ?? '',
});

export type Product = Readonly<ReturnType<typeof readProduct>>;
export function readProduct(record: SpelledProduct) {
  const showsPhoto = numberOf(record.photoDisplayType) === SHOWS_PHOTO;
  const unit = recordOf(record.unit);
  const category = recordOf(record.category);
  return {
    uuid: trimmedTextOf(record.uuid),
    /** Null for one that the server doesn't have. */
    serverId: numberOf(record.serverId ?? record.id) || null,
    title: text(record.title) ?? text(record.name) ?? '',
    /** What older records call it beside its title: it is found by it. */
    otherName: trimmedTextOf(record.name),
    localName: trimmedTextOf(record.localName),
    /** Codes are empty where it has none. */
    barCode: trimmedTextOf(record.barCode),
    skuCode: trimmedTextOf(record.skuCode),
    description: text(record.description),
    sellingPrice: numberOf(record.sellingPrice ?? record.price),
    /** 0 also for who may not know it. */
    purchasePrice: numberOf(record.purchasePrice),
    /** 1: by weight. */
    soldBy: numberOf(record.soldBy ?? record.soldByWeight),
    unitId: numberOf(unit.id ?? record.unitId) || null,
    /** Empty where a list only names it by its id. */
    unitName: text(unit.name) ?? text(unit.code) ?? '',
    categoryUUId: text(record.categoryUUId) ?? text(record.categoryId),
    categoryName: text(category.name) ?? text(record.categoryName) ?? '',
    categoryColour: text(category.color),
    discountUUId: text(record.discountUUId) ?? text(record.discountId),
    /** Where the record brings it along. */
    discount: isRecord(record.discount) ? readDiscount(record.discount) : null,
    /** Lists name them by their uuid alone. */
    taxes: readParts(record.listTaxes ?? record.taxIds ?? record.taxes, readTax),
    modifiers: readParts(record.listModifiers ?? record.modifierIds ?? record.modifiers, readModifier),
    trackStock: Boolean(record.trackStock),
    /** Null when nobody has said. */
    stockInHand: numberOrNull(record.stockInHand),
    /** Why nobody can tell for now whether the server has its last sales; null otherwise. */
    stockInDoubt: text(record.stockInDoubt),
    lowStockReminder: numberOrNull(record.lowStockReminder),
    preventSaleWhenOutOfStock: Boolean(record.preventSaleWhenOutOfStock),
    /** Else its shape, in its colour. */
    showsPhoto,
    /** Its address; empty where the shop has none, or shows the shape. */
    photo: showsPhoto ? photoOf(record.photo) : '',
    /** As the server numbers it, from 1; 0 without one. */
    photoShape: numberOf(record.photoShape),
    shape: goodsShapeOf(record.photoShape),
    color: text(record.color),
    isActive: !isOff(record.isActive) && !isOff(record.active),
    /** Times as the server writes them. */
    createdDate: text(record.createdDate),
    modifiedDate: text(record.modifiedDate) ?? text(record.updatedDate),
    /** As it came, for what is stored or sent back. */
    record,
  };
}

/** The same product, with what has changed of it. */
export const changedProduct = ({ record }: Product, change: ProductDetail): Product => readProduct({ ...record, ...change });
