// What the list of empty shelves is narrowed down to. Typing and choosing ask nothing: the next search takes them along.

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

/** What isn't asked for is left out. */
export function outOfStockQuery({ title, categoryId }: OutOfStockFilter) {
  const sought = title.trim().slice(0, OUT_OF_STOCK_TITLE_MAX);
  return { ...(sought && { title: sought }), ...(categoryId && { categoryId: Number(categoryId) }) };
}

/** Those that the server knows, by name. */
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
    /** Another business has other categories. To be told before its shelves are asked for. */
    leaveBusiness: () => narrow({ categoryId: '' }),
  });
}

export const isNarrowed = ({ title, categoryId }: OutOfStockFilter): boolean => title.trim() !== '' || categoryId !== '';
