// A product in the form that all screens use. Pulled records, rows of a list and the product's own page name some fields
// differently; only this file knows those names.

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

/** One empty list for all products without taxes or modifiers: a shop may have twenty thousand products. */
const NONE: readonly never[] = Object.freeze([]);
/** In some lists, a part is only its uuid instead of a record. */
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
    /** Null until the server has the product. */
    serverId: numberOf(record.serverId ?? record.id) || null,
    title: text(record.title) ?? text(record.name) ?? '',
    /** A second name in older records; the counter's search looks at it too. */
    otherName: trimmedTextOf(record.name),
    localName: trimmedTextOf(record.localName),
    /** Empty without one, like `skuCode`. */
    barCode: trimmedTextOf(record.barCode),
    skuCode: trimmedTextOf(record.skuCode),
    description: text(record.description),
    sellingPrice: numberOf(record.sellingPrice ?? record.price),
    /** 0 also for users who may not see costs. */
    purchasePrice: numberOf(record.purchasePrice),
    /** 1 when sold by weight. */
    soldBy: numberOf(record.soldBy ?? record.soldByWeight),
    unitId: numberOf(unit.id ?? record.unitId) || null,
    /** Empty when the record holds only the unit's id. */
    unitName: text(unit.name) ?? text(unit.code) ?? '',
    categoryUUId: text(record.categoryUUId) ?? text(record.categoryId),
    categoryName: text(category.name) ?? text(record.categoryName) ?? '',
    categoryColour: text(category.color),
    discountUUId: text(record.discountUUId) ?? text(record.discountId),
    /** Null when the record holds only the discount's uuid. */
    discount: isRecord(record.discount) ? readDiscount(record.discount) : null,
    /** Some lists hold only the uuids of taxes and modifiers. */
    taxes: readParts(record.listTaxes ?? record.taxIds ?? record.taxes, readTax),
    modifiers: readParts(record.listModifiers ?? record.modifierIds ?? record.modifiers, readModifier),
    trackStock: Boolean(record.trackStock),
    /** Null when unknown. */
    stockInHand: numberOrNull(record.stockInHand),
    /** Why it is unclear whether the server has counted the last sales; null when it is clear. */
    stockInDoubt: text(record.stockInDoubt),
    lowStockReminder: numberOrNull(record.lowStockReminder),
    preventSaleWhenOutOfStock: Boolean(record.preventSaleWhenOutOfStock),
    /** False when the coloured shape is shown instead of a photo. */
    showsPhoto,
    /** The photo's URL; empty without a photo, or when the shape is shown. */
    photo: showsPhoto ? photoOf(record.photo) : '',
    /** The server's number for the shape, from 1; 0 without one. */
    photoShape: numberOf(record.photoShape),
    shape: goodsShapeOf(record.photoShape),
    color: text(record.color),
    isActive: !isOff(record.isActive) && !isOff(record.active),
    /** A time as the server writes it, like `modifiedDate`. */
    createdDate: text(record.createdDate),
    modifiedDate: text(record.modifiedDate) ?? text(record.updatedDate),
    /** The original record, for storing the product or sending it to the server. */
    record,
  };
}

/** The product with the given fields changed. */
export const changedProduct = ({ record }: Product, change: ProductDetail): Product => readProduct({ ...record, ...change });
