// The catalog in the API's form. The same rows are used in a full pull, in a pull of changes and in the lists.

import type {
  CategoryRecord,
  ChargeRecord,
  DiscountRecord,
  ModifierRecord,
  PaymentTypeRecord,
  ProductRecord,
  TaxRecord,
} from '../../src/contracts/records.ts';
import { utcStamp } from '../../src/rules/values.ts';
import type { Stored } from '../state/records.ts';
import { type Item, modifiedAt } from '../state/table.ts';

function headOf<F>(item: Item<F>) {
  return { uuid: item.uuid, serverId: item.id, modifiedDate: utcStamp(modifiedAt(item)) };
}

export function categoryRow(item: Stored<'category'>, productItemCount: number): CategoryRecord {
  return { ...headOf(item), ...item.fields, productItemCount };
}

export function taxRow(item: Stored<'tax'>): TaxRecord {
  return { ...headOf(item), ...item.fields };
}

export function discountRow(item: Stored<'discount'>): DiscountRecord {
  return { ...headOf(item), ...item.fields };
}

export function modifierRow(item: Stored<'modifier'>): ModifierRecord {
  return { ...headOf(item), ...item.fields };
}

export function extraChargeRow(item: Stored<'extraCharge'>): ChargeRecord {
  return { ...headOf(item), ...item.fields, createdDate: utcStamp(item.createdAt) };
}

/** Payment types have no uuid: the same ids stand for the same types in every business. */
export function paymentTypeRow(item: Stored<'paymentType'>): PaymentTypeRecord {
  const { name, isActive, isDefault } = item.fields;
  return {
    paymentTypeId: item.id,
    name,
    status: isActive,
    isActive,
    isDefault,
    createdDate: utcStamp(item.createdAt),
    modifiedDate: utcStamp(modifiedAt(item)),
  };
}

export function photoAddress(photo: string | null, origin: string): string | null {
  return photo === null ? null : `${origin}/images/${photo}`;
}

export function productRow(item: Stored<'product'>, origin: string): ProductRecord {
  const { fields } = item;
  const links = (uuids: readonly string[]) => uuids.map((uuid) => ({ uuid, productUUID: item.uuid }));
  return {
    ...headOf(item),
    title: fields.title,
    localName: fields.localName,
    soldBy: fields.soldBy,
    categoryUUId: fields.categoryUuid,
    discountUUId: fields.discountUuid,
    taxes: links(fields.taxUuids),
    modifiers: links(fields.modifierUuids),
    trackStock: fields.trackStock,
    barCode: fields.barCode,
    skuCode: fields.skuCode,
    purchasePrice: fields.purchasePrice,
    sellingPrice: fields.sellingPrice,
    stockInHand: fields.stockInHand,
    lowStockReminder: fields.lowStockReminder,
    preventSaleWhenOutOfStock: fields.preventSaleWhenOutOfStock,
    photoDisplayType: fields.photoDisplayType,
    color: fields.color,
    photoShape: fields.photoShape,
    photo: photoAddress(fields.photo, origin),
    unitId: fields.unitId,
    createdDate: utcStamp(item.createdAt),
  };
}
