// What a product only names: its category, its unit, its taxes. The record of a pull, a row of a list and the product's own page each spell
// it in their way, and a screen may be handed any of them.

import type { Fields, ProductDetail } from '../../../contracts/records.ts';
import { isRecord, numberOf, recordsOf, text } from '../../values.ts';

export type AnyProduct = ProductDetail & Fields<'taxIds' | 'modifierIds'>;

const BY_WEIGHT = 1;

/** Its uuid; null without one. */
export const categoryIdOf = ({ categoryId, categoryUUId }: AnyProduct): string | null => text(categoryId) ?? text(categoryUUId);

export const discountIdOf = ({ discountId, discountUUId }: AnyProduct): string | null => text(discountId) ?? text(discountUUId);

export const unitIdOf = ({ unit, unitId }: AnyProduct): number | null =>
  numberOf(isRecord(unit) ? (unit.id ?? unitId) : unitId) || null;

export const isByWeight = ({ soldBy, soldByWeight }: AnyProduct): boolean => numberOf(soldBy ?? soldByWeight) === BY_WEIGHT;

const uuidsIn = (list: unknown, ids: unknown): readonly string[] =>
  Array.isArray(list)
    ? recordsOf(list).flatMap(({ uuid }) => text(uuid) ?? [])
    : Array.isArray(ids)
      ? ids.flatMap((id) => text(id) ?? [])
      : [];

export const taxIdsOf = ({ listTaxes, taxIds }: AnyProduct): readonly string[] => uuidsIn(listTaxes, taxIds);

export const modifierIdsOf = ({ listModifiers, modifierIds }: AnyProduct): readonly string[] =>
  uuidsIn(listModifiers, modifierIds);

/** A row of a list doesn't say what is taxed: whoever saves such a one takes the taxes off the product. */
export const isWholeProduct = ({ listTaxes, taxIds }: AnyProduct): boolean => Array.isArray(listTaxes) || Array.isArray(taxIds);
