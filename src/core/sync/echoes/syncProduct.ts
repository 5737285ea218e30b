// The server answers a product in two shapes: the detail that the item screen edits, and the row of a pull that the till sells
// from. This turns the first into the second.

import type { ProductDetail, ProductRecord } from '../../../contracts/records.ts';
import { isRecord, recordsOf, text } from '../../../rules/values.ts';

/** Null when the detail names no product. */
export function syncProductOf(answer: unknown): ProductRecord | null {
  const uuid = isRecord(answer) ? text(answer.uuid) : null;
  if (!isRecord(answer) || uuid === null) return null;
  const detail: ProductDetail = answer;

  const uuidOf = (name: 'category' | 'discount') => {
    const nested = detail[name];
    return detail[`${name}UUId`] ?? text(detail[`${name}Id`]) ?? (isRecord(nested) ? nested.uuid : null) ?? null;
  };
  /** The links in the pull's form if present, else those of the item screen's list, which all belong to this product. */
  const links = (name: 'taxes' | 'modifiers', detailName: 'listTaxes' | 'listModifiers') => {
    const own = detail[name];
    return recordsOf(Array.isArray(own) ? own : detail[detailName]).flatMap((link) => {
      const linked = text(link.uuid);
      return linked === null ? [] : [{ uuid: linked, productUUID: (Array.isArray(own) ? link.productUUID : null) ?? uuid }];
    });
  };

  return {
    uuid,
    serverId: detail.serverId ?? detail.id ?? null,
    title: detail.title ?? null,
    localName: detail.localName ?? '',
    soldBy: detail.soldBy ?? 0,
    categoryUUId: uuidOf('category'),
    discountUUId: uuidOf('discount'),
    taxes: links('taxes', 'listTaxes'),
    modifiers: links('modifiers', 'listModifiers'),
    trackStock: detail.trackStock ?? false,
    barCode: detail.barCode ?? null,
    skuCode: detail.skuCode ?? null,
    purchasePrice: detail.purchasePrice ?? 0,
    sellingPrice: detail.sellingPrice ?? 0,
    stockInHand: detail.stockInHand ?? 0,
    lowStockReminder: detail.lowStockReminder ?? 0,
    preventSaleWhenOutOfStock: detail.preventSaleWhenOutOfStock ?? false,
    photoDisplayType: detail.photoDisplayType ?? 0,
    color: detail.color ?? null,
    unitId: detail.unitId ?? (isRecord(detail.unit) ? detail.unit.id : null) ?? null,
    photoShape: detail.photoShape ?? 0,
    photo: detail.photo ?? null,
    createdDate: detail.createdDate ?? null,
    modifiedDate: detail.modifiedDate ?? null,
  };
}
