// The search field of the counter. A scanner ends with Enter and means exactly one product; a cashier types a few letters and marks what he
// means. What isn't found stays in the field, so that nobody believes it is on the bill.

import type { Category } from '../../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Picking } from '../../entry/picking.ts';
import type { ProductFinder, Shelves } from './findProducts.ts';

export interface EntryView {
  readonly typed: string;
  readonly category: Category | null;
  readonly isListOpen: boolean;
  /** The suggestion that Enter takes. */
  readonly marked: Product | null;
}

export interface EntryDesk extends Desk<EntryView> {
  type(text: string): void;
  openList(): void;
  closeList(): void;
  chooseCategory(category: Category | null): void;
  mark(product: Product): void;
  /** To the next suggestion or the one before; false when no list is open. */
  move(by: 1 | -1): boolean;
  /** `text` as it stands in the field, `scanned` the end of it that a scanner typed. False when nothing of it was found. */
  enter(text: string, scanned: string): boolean;
  take(product: Product): void;
  /** Adds the products that have waited; codes that no product has go into the field. */
  takeWaiting(isRefused: boolean): void;
}

export interface EntryDeskDeps {
  readonly finder: ProductFinder;
  readonly shelves: () => Shelves;
  readonly goods: Pick<Picking, 'pick' | 'takesGoods' | 'enter' | 'pickWaiting'>;
}

export function createEntryDesk({ finder, shelves, goods }: EntryDeskDeps): EntryDesk {
  const { view, subscribe, change } = createView<EntryView>({ typed: '', category: null, isListOpen: false, marked: null });

  const suggestions = (typed: string) => finder.suggest(shelves(), view().category, typed);

  /** The suggested product, when there is only one. */
  function only(text: string): Product | undefined {
    const [first, ...others] = view().isListOpen && text.trim() !== '' ? suggestions(text) : [];
    return others.length === 0 ? first : undefined;
  }

  function take(product: Product): void {
    if (!goods.takesGoods()) return;
    change({ typed: '', isListOpen: false, marked: null });
    goods.pick(product);
  }

  return Object.freeze<EntryDesk>({
    view,
    subscribe,
    type: (typed) => change({ typed, isListOpen: typed.trim() !== '', marked: null }),
    openList: () => change({ isListOpen: true }),
    closeList: () => change({ isListOpen: false, marked: null }),
    chooseCategory: (category) => change({ category, isListOpen: category !== null, marked: null }),
    mark: (marked) => change({ marked }),
    move(by) {
      const { typed, marked, isListOpen } = view();
      const listed = isListOpen ? suggestions(typed) : [];
      if (listed.length === 0) return false;
      const at = marked ? listed.indexOf(marked) : -1;
      change({ marked: listed[Math.min(Math.max(at + by, 0), listed.length - 1)]! });
      return true;
    },
    enter(text, scanned) {
      const { marked, isListOpen } = view();
      if (marked && isListOpen && goods.takesGoods()) {
        take(marked);
        return true;
      }
      const isTaken = goods.enter(text, scanned, () => only(text));
      if (isTaken) change({ typed: '', isListOpen: false, marked: null });
      else if (text.trim() !== '') change({ typed: text, isListOpen: true });
      return isTaken || text.trim() === '';
    },
    take,
    takeWaiting(isRefused) {
      const unknown = goods.pickWaiting(isRefused);
      if (unknown !== '') change({ typed: unknown, isListOpen: true, marked: null });
    },
  });
}
