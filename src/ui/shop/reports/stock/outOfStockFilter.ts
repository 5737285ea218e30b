// What the list of empty shelves is narrowed down to. Typing and choosing ask nothing: the next search takes them along.

import { createView } from '../../../base/desk.ts';
import { outOfStockQuery } from '../../products/outOfStock.ts';
import type { ReportDesk } from '../frame/reportDesk.ts';

export interface OutOfStockFilter {
  readonly title: string;
  /** Empty for all. */
  readonly categoryId: string;
}

const NO_FILTER: OutOfStockFilter = Object.freeze({ title: '', categoryId: '' });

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
