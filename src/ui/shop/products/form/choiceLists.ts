// The lists from which a product gets its category, taxes and the like. They are read together, and the form opens only when all are there: a
// missing list would look like an empty one, and saving would then remove what the product had.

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

/** Rejects when one of the lists can't be read. */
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

/** Leaves out the discounts that no sale would apply to a product. `own` is the uuid of the discount that the product already has. */
export const discountsToOffer = ({ discounts }: Pick<ChoiceLists, 'discounts'>, own: string): readonly Discount[] =>
  discounts.filter((discount) => isForProducts(discount) || discount.uuid === own);
