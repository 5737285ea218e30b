// Combines what a photo of a packet shows with what is already typed. Typed text always stays: a photo fills in empty fields, and replaces
// what an earlier photo has filled in only when the user agrees.

import type { Fields } from '../../../../../contracts/records.ts';
import type { Category, Unit } from '../../../../../rules/shop/products/optionRecords.ts';
import { isRecord, text, trimmedTextOf } from '../../../../../rules/values.ts';
import { toFixedOrBlank } from '../../../../base/numbers/digits.ts';
import type { ProductValues } from '../productValues.ts';
import { matchPhotoUnit, unitWordOf } from './packetUnits.ts';

/** In the order in which the questions name them. */
const PHOTO_FIELDS = ['name', 'description', 'unitId', 'price', 'barcode', 'categoryId'] as const;

export type PhotoField = (typeof PHOTO_FIELDS)[number];
export type PhotoValues = Readonly<Record<PhotoField, string>>;
/** What a photo has last put into each field. */
export type FromPhoto = Readonly<Partial<PhotoValues>>;
export type PriceReason = 'currencyMismatch' | 'notFound';

export type PhotoResult = Fields<
  | 'name'
  | 'sizeText'
  | 'sizeValue'
  | 'sizeUnit'
  | 'price'
  | 'currencyCode'
  | 'currencyMismatch'
  | 'barcode'
  | 'categoryId'
  | 'categoryName'
>;

export interface PhotoContext {
  readonly decimals: number;
  readonly units: readonly Unit[];
  readonly categories: readonly Category[];
  /** "INR"; empty when only the sign of the currency is known. */
  readonly shopCurrency: string;
}

const CURRENCY = /^[A-Z]{3}$/;

export const currencyCodeOf = (value: unknown): string => {
  const code = trimmedTextOf(value).toUpperCase();
  return CURRENCY.test(code) ? code : '';
};

function photoSizeText({ sizeText, sizeValue, sizeUnit }: PhotoResult): string {
  const [value, unit] = [trimmedTextOf(sizeValue), trimmedTextOf(sizeUnit)];
  return trimmedTextOf(sizeText) || (value && unit ? `${value} ${unit}` : '');
}

function photoPriceValue(
  { price, currencyCode, currencyMismatch }: PhotoResult,
  { decimals, shopCurrency }: PhotoContext,
): { readonly value: string; readonly reason: PriceReason | null } {
  const currency = currencyCodeOf(currencyCode);
  const isOther = currency !== '' && shopCurrency !== '' && currency !== shopCurrency;
  if (currencyMismatch === true || isOther) return { value: '', reason: 'currencyMismatch' };
  const amount = Number(trimmedTextOf(price));
  const isPrice = Number.isFinite(amount) && amount > 0;
  return isPrice ? { value: toFixedOrBlank(amount, decimals), reason: null } : { value: '', reason: 'notFound' };
}

function photoBarcode({ barcode }: PhotoResult): string {
  const code = String(barcode ?? '').replace(/\s/g, '');
  return /^\d{8,14}$/.test(code) ? code : '';
}

function matchPhotoCategory({ categoryId, categoryName }: PhotoResult, { categories }: PhotoContext): string {
  const [id, name] = [trimmedTextOf(categoryId), trimmedTextOf(categoryName).toLowerCase()];
  const found =
    categories.find(({ uuid, serverId }) => id !== '' && (uuid === id || String(serverId) === id)) ??
    categories.find((category) => name !== '' && category.name.toLowerCase() === name);
  return found?.uuid ?? '';
}

export interface ReadPacket {
  readonly values: PhotoValues;
  /** Why the photo gave no price; null when it did. */
  readonly priceReason: PriceReason | null;
}

/** Null when the photo showed nothing of use. */
export function readPacket(result: unknown, context: PhotoContext): ReadPacket | null {
  if (!isRecord(result)) return null;
  const description = photoSizeText(result);
  const { value: price, reason: priceReason } = photoPriceValue(result, context);
  const values: PhotoValues = {
    name: trimmedTextOf(result.name),
    description,
    unitId:
      matchPhotoUnit(trimmedTextOf(result.sizeUnit), context.units) || matchPhotoUnit(unitWordOf(description), context.units),
    price,
    barcode: photoBarcode(result),
    categoryId: matchPhotoCategory(result, context),
  };
  return Object.values(values).some((value) => value !== '') ? { values, priceReason } : null;
}

/** The fields that still have the value from a photo. */
export const fieldsStillFromPhoto = (form: ProductValues, fromPhoto: FromPhoto): readonly PhotoField[] =>
  PHOTO_FIELDS.filter((field) => {
    const read = fromPhoto[field]?.trim();
    return Boolean(read) && read === form[field].trim();
  });

export interface Merged {
  readonly filled: FromPhoto;
  readonly fromPhoto: FromPhoto;
  /** The fields for which an earlier photo gave another value. */
  readonly conflicts: readonly PhotoField[];
}

/** `form`: the values as they are now, not as they were when the photo was taken. */
export function mergePhotoFields(form: ProductValues, before: FromPhoto, read: PhotoValues, replaces: boolean): Merged {
  const kept = fieldsStillFromPhoto(form, before);
  const other = PHOTO_FIELDS.filter((field) => read[field] !== '' && read[field] !== form[field].trim());
  const earlier = other.filter((field) => kept.includes(field));
  const taken = other.filter((field) => text(form[field]) === null || (replaces && earlier.includes(field)));
  const pick = (fields: readonly PhotoField[], values: FromPhoto): FromPhoto =>
    Object.fromEntries(fields.map((field) => [field, values[field]]));
  const filled = pick(taken, read);
  return { filled, fromPhoto: { ...pick(kept, before), ...filled }, conflicts: replaces ? [] : earlier };
}

export type ConfirmRow = 'name' | 'size' | 'price' | 'barcode' | 'category' | 'picture';

export interface ConfirmLine {
  readonly row: ConfirmRow;
  /** For the picture, "yes" or "no". */
  readonly value: string;
  readonly isFromPhoto: boolean;
}

/** The lines that the user checks once more before the product is saved. */
export function photoConfirmRows(
  form: ProductValues,
  fromPhoto: FromPhoto,
  isPictureFromPhoto: boolean,
  { decimals, units, categories }: Pick<PhotoContext, 'decimals' | 'units' | 'categories'>,
): readonly ConfirmLine[] {
  const still = new Set(fieldsStillFromPhoto(form, fromPhoto));
  const unit = units.find(({ id }) => String(id) === form.unitId);
  const category = categories.find(({ uuid }) => uuid === form.categoryId);
  const line = (row: ConfirmRow, value: string, ...fields: PhotoField[]) => ({
    row,
    value,
    isFromPhoto: fields.some((field) => still.has(field)),
  });
  return [
    line('name', form.name, 'name'),
    line('size', still.has('description') ? form.description : (unit?.name ?? ''), 'description', 'unitId'),
    line('price', toFixedOrBlank(form.price, decimals), 'price'),
    line('barcode', form.barcode, 'barcode'),
    line('category', category?.name ?? '', 'categoryId'),
    { row: 'picture', value: isPictureFromPhoto ? 'yes' : 'no', isFromPhoto: isPictureFromPhoto },
  ];
}
