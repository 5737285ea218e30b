// The request that saves a product. An update replaces the whole record on the server, so all that the form was given is sent back.

import { numberOf, numberOrNull } from '../../../../rules/values.ts';
import { DEFAULT_COLOUR } from '../../../base/choices/serverCodes.ts';
import { type ProductPicture, type ProductValues, SQUARE } from './productValues.ts';

/** `updatedDate`: the current time in the form that records use. */
export function productBodyOf(values: ProductValues, picture: ProductPicture, updatedDate: string) {
  const { trackStock, isTaxed, byWeight } = values;
  const sellingPrice = numberOf(values.price);
  const removePhoto = picture.isRemoved && picture.chosen === null;
  const showsPicture = values.showsPicture && !removePhoto;
  return {
    title: values.name.trim(),
    categoryId: values.categoryId,
    soldBy: byWeight ? 1 : 0,
    unitId: numberOrNull(values.unitId.trim()),
    sellingPrice,
    salePrice: sellingPrice,
    purchasePrice: numberOf(values.cost),
    barCode: values.barcode.trim(),
    skuCode: values.sku.trim(),
    description: values.description.trim(),
    trackStock,
    openingStockQty: trackStock ? numberOf(values.stock) : null,
    lowStockReminder: trackStock ? numberOrNull(values.lowStock.trim()) : null,
    preventSaleWhenOutOfStock: trackStock && values.preventSale,
    discountId: values.discountId || null,
    isTaxFree: isTaxed, // the server's word for "taxes apply"
    listTaxes: isTaxed ? values.taxIds : [],
    listModifiers: byWeight ? [] : values.modifierIds, // options have a price per piece, which would be charged per kilogram
    photoDisplayType: showsPicture ? 1 : 0,
    color: values.colour || DEFAULT_COLOUR,
    photoShape: values.shape || SQUARE,
    image: showsPicture ? (picture.chosen?.base64 ?? '') : '',
    imageExtension: showsPicture ? picture.ext : '',
    removePhoto,
    updatedDate,
  };
}
