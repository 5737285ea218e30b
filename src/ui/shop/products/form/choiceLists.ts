// What a product can be given: read all at once, and the form shows only when all of it is there. A list that is missing would look like an
// empty one, and saving would then take off what the product had.

import {
  type Category,
  type Discount,
  isForProducts,
  type Modifier,
  type Tax,
  type Unit,
} from '../../../../rules/shop/products/optionRecords.ts';
import type { CatalogCalls } from '../../../base/api/catalog.ts';

export interface ChoiceLists {
  readonly categories: readonly Category[];
  readonly taxes: readonly Tax[];
  readonly modifiers: readonly Modifier[];
  readonly discounts: readonly Discount[];
  readonly units: readonly Unit[];
}

export const NO_CHOICES: ChoiceLists = Object.freeze({ categories: [], taxes: [], modifiers: [], discounts: [], units: [] });

export type ListCalls = Pick<
  CatalogCalls,
  'listCategories' | 'listTaxes' | 'listModifiers' | 'listDiscounts' | 'listUnits' | 'getProduct'
>;

/** Fails when one of them can't be read. */
export async function readChoiceLists(catalog: ListCalls): Promise<ChoiceLists> {
  const [categories, taxes, modifiers, discounts, units] = await Promise.all([
    catalog.listCategories(),
    catalog.listTaxes(),
    catalog.listModifiers(),
    catalog.listDiscounts(),
    catalog.listUnits(),
  ]);
  return { categories, taxes, modifiers, discounts, units };
}

/** One that no sale would take off is not offered. `own`: the uuid of what the product has already. */
export const discountsToOffer = ({ discounts }: Pick<ChoiceLists, 'discounts'>, own: string): readonly Discount[] =>
  discounts.filter((discount) => isForProducts(discount) || discount.uuid === own);
