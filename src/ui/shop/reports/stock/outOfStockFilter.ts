// The filters of the out-of-stock report. Typing and choosing load nothing: the next search uses them.

import type { Category } from '../../../../rules/shop/products/optionRecords.ts';
import { createView } from '../../../base/desk.ts';
import type { ReportDesk } from '../frame/reportDesk.ts';

export interface OutOfStockFilter {
  readonly title: string;
  /** Empty for all. */
  readonly categoryId: string;
}

export interface CategoryOption {
  readonly value: string;
  readonly label: string;
}

export const OUT_OF_STOCK_TITLE_MAX = 64;
const NO_FILTER: OutOfStockFilter = Object.freeze({ title: '', categoryId: '' });

/** Fields without a value are left out. */
export function outOfStockQuery({ title, categoryId }: OutOfStockFilter) {
  const sought = title.trim().slice(0, OUT_OF_STOCK_TITLE_MAX);
  return { ...(sought && { title: sought }), ...(categoryId && { categoryId: Number(categoryId) }) };
}

/** The categories that the server knows, sorted by name. */
export const categoryOptions = (categories: readonly Category[]): readonly CategoryOption[] =>
  categories
    .flatMap(({ serverId, name }) =>
      serverId !== null && serverId > 0 && name ? [{ value: String(serverId), label: name }] : [],
    )
    .sort((a, b) => a.label.localeCompare(b.label));

export function createOutOfStockFilter({ setExtraParams }: Pick<ReportDesk, 'setExtraParams'>) {
  const { change, ...shown } = createView(NO_FILTER);
  const narrow = (part: Partial<OutOfStockFilter>) => {
    change(part);
    setExtraParams(outOfStockQuery(shown.view()));
  };
  return Object.freeze({
    ...shown,
    narrow,
    clear: () => narrow(NO_FILTER),
    /** Clears the category, because another business has other ones. Call it before that business is searched. */
    leaveBusiness: () => narrow({ categoryId: '' }),
  });
}

export const isNarrowed = ({ title, categoryId }: OutOfStockFilter): boolean => title.trim() !== '' || categoryId !== '';
