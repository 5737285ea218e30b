// What a product can be given: read all at once, and the form shows only when all of it is there. A list that is missing would look like an
// empty one, and saving would then take off what the product had.

import type { CategoryRecord, DiscountRecord, ModifierRecord, TaxRecord } from '../../../../contracts/records.ts';
import { type JsonRecord, recordsOf } from '../../../../rules/values.ts';
import type { CatalogCalls } from '../../../base/api/catalog.ts';

export interface UnitRecord {
  readonly id?: unknown;
  readonly name?: unknown;
  readonly code?: unknown;
}

export interface ChoiceLists {
  readonly categories: readonly CategoryRecord[];
  readonly taxes: readonly TaxRecord[];
  readonly modifiers: readonly ModifierRecord[];
  readonly discounts: readonly DiscountRecord[];
  readonly units: readonly UnitRecord[];
}

export const NO_CHOICES: ChoiceLists = Object.freeze({ categories: [], taxes: [], modifiers: [], discounts: [], units: [] });

export type ListCalls = Pick<
  CatalogCalls,
  'listCategories' | 'listTaxes' | 'listModifiers' | 'listDiscounts' | 'listUnits' | 'getProduct'
>;

const rowsIn = ({ data }: JsonRecord) => recordsOf(data);

/** Fails when one of them can't be read. */
export async function readChoiceLists(catalog: ListCalls): Promise<ChoiceLists> {
  const [categories, taxes, modifiers, discounts, units] = await Promise.all([
    catalog.listCategories(),
    catalog.listTaxes(),
    catalog.listModifiers(),
    catalog.listDiscounts(),
    catalog.listUnits(),
  ]);
  return {
    categories: rowsIn(categories),
    taxes: rowsIn(taxes),
    modifiers: rowsIn(modifiers),
    discounts: rowsIn(discounts),
    units: rowsIn(units),
  };
}
