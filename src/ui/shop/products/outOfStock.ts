// What has run out: who is told, how much of it there is, and how the list of it is asked for.

import type { CategoryRecord, Fields } from '../../../contracts/records.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf, text } from '../../../rules/values.ts';

export const ACCESS_REPORT_OUT_OF_STOCK = 'ACCESS_REPORT_OUT_OF_STOCK';
export const OUT_OF_STOCK_TITLE_MAX = 64;

export const showsOutOfStock = (hasPermission: (code: string) => boolean, stockManagement: boolean): boolean =>
  stockManagement && hasPermission(ACCESS_REPORT_OUT_OF_STOCK);

const isEmpty = ({ quantity, currentStock }: Fields<'quantity' | 'currentStock'>) => numberOf(quantity ?? currentStock) <= 0;

/** Of a reply that may name the total, or only list a page of products. */
export function outOfStockCount(reply: JsonRecord): number {
  const { outOfStockTotal, items } = isRecord(reply.data) ? reply.data : reply;
  const total = outOfStockTotal == null ? Number.NaN : Number(outOfStockTotal);
  return Number.isFinite(total) && total >= 0 ? total : recordsOf(items).filter(isEmpty).length;
}

const idOf = (value: unknown): number | null => {
  const id = value == null || value === '' ? 0 : Number(value);
  return Number.isFinite(id) && id > 0 ? id : null;
};

/** What isn't asked for is left out. */
export function outOfStockQuery(filter: { readonly title?: unknown; readonly categoryId?: unknown }) {
  const title = text(filter.title)?.slice(0, OUT_OF_STOCK_TITLE_MAX);
  const categoryId = idOf(filter.categoryId);
  return { ...(title && { title }), ...(categoryId !== null && { categoryId }) };
}

export interface CategoryOption {
  readonly value: number;
  readonly label: string;
}

export const categoryOptions = (categories: readonly (CategoryRecord & Fields<'id'>)[]): readonly CategoryOption[] =>
  categories
    .flatMap(({ serverId, id, name }) => {
      const value = idOf(serverId ?? id);
      const label = String(name ?? '');
      return value === null || label === '' ? [] : [{ value, label }];
    })
    .sort((a, b) => a.label.localeCompare(b.label));
