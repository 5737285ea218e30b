// A product for the item screens: the short row of the list, and the full record.

import type { ProductDetail } from '../../src/contracts/records.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Stored } from '../state/records.ts';
import { productRow } from './catalogRows.ts';

const withoutCost = ({ purchasePrice: _cost, ...row }: ProductDetail): ProductDetail => row;

export function productListRow(product: Stored<'product'>, origin: string, seesCost: boolean): ProductDetail {
  const {
    discountUUId: _discount,
    taxes: _taxes,
    modifiers: _modifiers,
    unitId: _unit,
    createdDate: _created,
    ...row
  } = productRow(product, origin);
  return seesCost ? row : withoutCost(row);
}

export function productDetailRow(cloud: Cloud, product: Stored<'product'>, origin: string, seesCost: boolean): ProductDetail {
  const { fields, businessId } = product;
  const { tables } = cloud;
  const category = tables.category.byUuid(businessId, fields.categoryUuid ?? '');
  const discount = tables.discount.byUuid(businessId, fields.discountUuid ?? '');
  const taxes = fields.taxUuids.flatMap((uuid) => tables.tax.byUuid(businessId, uuid) ?? []);
  const modifiers = fields.modifierUuids.flatMap((uuid) => tables.modifier.byUuid(businessId, uuid) ?? []);
  const row: ProductDetail = {
    ...productRow(product, origin),
    description: fields.description,
    salePrice: fields.sellingPrice,
    photoExtension: fields.photo?.slice(fields.photo.lastIndexOf('.')) ?? '',
    categoryId: fields.categoryUuid,
    category: category
      ? { id: category.id, uuid: category.uuid, name: category.fields.name, color: category.fields.color }
      : null,
    discountId: fields.discountUuid,
    discount: discount
      ? {
          id: discount.id,
          uuid: discount.uuid,
          name: discount.fields.name,
          type: discount.fields.type,
          value: discount.fields.value,
        }
      : null,
    unit: cloud.businesses.get(businessId)?.lists.unit.find(({ id }) => id === fields.unitId) ?? null,
    isTaxFree: taxes.length > 0, // despite its name, `true` means that taxes apply
    listTaxes: taxes.map((tax) => ({
      productUUID: product.uuid,
      uuid: tax.uuid,
      name: tax.fields.name,
      type: tax.fields.type,
      price: tax.fields.percentage,
    })),
    listModifiers: modifiers.map((modifier) => ({
      productUUID: product.uuid,
      uuid: modifier.uuid,
      name: modifier.fields.name,
      item: modifier.fields.modifierItem.map(({ uuid, name, price }) => ({ uuid, name, price })),
    })),
  };
  return seesCost ? row : withoutCost(row);
}
