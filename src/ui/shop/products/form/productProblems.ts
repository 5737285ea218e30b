// Everything that keeps a product from being saved, in the order of the fields. All problems are shown together, not one at each attempt.

import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { text } from '../../../../rules/values.ts';
import type { WrongAnswer } from '../../../base/phone/validatePhone.ts';
import type { BusinessSettings } from '../../../base/settings/businessSettings.ts';
import type { ProductValues } from './productValues.ts';

export interface ProductProblem extends WrongAnswer {
  /** The server's name of the field. */
  readonly field: string;
}

export interface CodeRules {
  readonly barcodeRequired: boolean;
  readonly skuRequired: boolean;
}

const NAME_MAX = 64;
export const BARCODE_MAX = 20;
export const SKU_MAX = 12;

export const BARCODE_MISSING: ProductProblem = Object.freeze({ field: 'barCode', key: 'settingsScreens.barcodeRequired' });
export const SKU_MISSING: ProductProblem = Object.freeze({ field: 'skuCode', key: 'settingsScreens.skuRequired' });

/** A required code is not demanded of an old product that has none. */
export function codeRulesOf(
  product: Pick<Product, 'barCode' | 'skuCode'> | null,
  settings: Pick<BusinessSettings, 'settingFlag'>,
): CodeRules {
  const isRequired = (setting: string, code: string | undefined) => settings.settingFlag(setting) && code !== '';
  return {
    barcodeRequired: isRequired('GENERAL.BARCODEREQUIRED', product?.barCode),
    skuRequired: isRequired('GENERAL.SKUCODEREQUIRED', product?.skuCode),
  };
}

export function productProblems(values: ProductValues, { barcodeRequired, skuRequired }: CodeRules): readonly ProductProblem[] {
  const { categoryId, unitId, price, barcode, sku } = values;
  const name = values.name.trim();
  const count = name.length;
  const found: readonly (ProductProblem | false)[] = [
    count === 0 && { field: 'title', key: 'catalog.productNameRequired' },
    count > NAME_MAX && { field: 'title', key: 'catalog.productNameMax64', values: { count } },
    categoryId === '' && { field: 'categoryId', key: 'catalog.categoryRequired' },
    unitId === '' && { field: 'unitId', key: 'catalog.unitRequired' },
    !isNumber(price) && { field: 'sellingPrice', key: 'catalog.sellingPriceRequired' },
    Number(price) < 0 && { field: 'sellingPrice', key: 'catalog.sellingPriceMin' },
    // The field cuts what is typed, but a scanned code can be longer.
    barcode.trim().length > BARCODE_MAX && { field: 'barCode', key: 'catalog.importBarcodeTooLong', values: { name } },
    sku.trim().length > SKU_MAX && { field: 'skuCode', key: 'settingsScreens.importSkuTooLong', values: { name } },
    barcodeRequired && text(barcode) === null && BARCODE_MISSING,
    skuRequired && text(sku) === null && SKU_MISSING,
  ];
  return found.filter((problem) => problem !== false);
}

/** A "-" or "." alone is not a number. */
const isNumber = (typed: string) => typed.trim() !== '' && Number.isFinite(Number(typed));
