// The search field of the counter. A scanner ends with Enter and means exactly one product; a cashier types a few letters and marks what he
// means. What isn't found stays in the field, so that nobody believes it is on the bill.

import type { Category } from '../../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { productOfCode } from '../../../../../rules/shop/products/productSearch.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { ProductFinder, Shelves } from './findProducts.ts';

export interface EntryView {
  readonly typed: string;
  readonly category: Category | null;
  readonly isListOpen: boolean;
  /** Of the suggestions. */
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
  /** Scanned over a question: until that is answered. */
  wait(code: string): void;
  /** A bill that is left now goes without it. */
  isWaiting(): boolean;
  take(product: Product): void;
  /**
   * What was entered before the lists were there, over a question or during a save, in its order, up to the first thing that has a question. After
   * a save that was refused nobody knows whose the last are, and they stand in the field.
   */
  takeWaiting(isRefused?: boolean): void;
}

interface Entered {
  readonly text: string;
  readonly scanned: string;
  /** It came while the last bill was being saved. */
  readonly isForNext: boolean;
}

export interface EntryDeskDeps {
  readonly finder: ProductFinder;
  readonly shelves: () => Shelves;
  readonly pick: (product: Product) => void;
  /** While a save runs nothing gets onto a bill; what is entered waits. */
  readonly isBusy: () => boolean;
  /** All that a sale needs is read. Before that a product would be sold without its taxes, if it was found at all. */
  readonly isReady: () => boolean;
  readonly isAsking: () => boolean;
  /** Scanned, and not on the bill. It stands in the field, where the next scan takes its place. */
  readonly onMissing: (code: string) => void;
}

export function createEntryDesk(deps: EntryDeskDeps): EntryDesk {
  const { finder, shelves, pick, isBusy, isReady, isAsking, onMissing } = deps;
  const { view, subscribe, change } = createView<EntryView>({ typed: '', category: null, isListOpen: false, marked: null });

  let waiting: readonly Entered[] = [];

  const suggestions = (typed: string) => finder.suggest(shelves(), view().category, typed);

  function byCode(text: string, scanned: string): Product | null {
    const { products } = shelves();
    return productOfCode(products, text) ?? productOfCode(products, scanned) ?? null;
  }

  function meant(text: string, scanned: string): Product | null {
    const { marked, isListOpen } = view();
    if (marked && isListOpen) return marked;
    const exact = byCode(text, scanned);
    if (exact || !isListOpen || text.trim() === '') return exact;
    const [only, ...others] = suggestions(text);
    return only && others.length === 0 ? only : null;
  }

  function take(product: Product): void {
    if (isBusy()) return;
    change({ typed: '', isListOpen: false, marked: null });
    pick(product);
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
      if (!isReady() || isBusy()) {
        if (text.trim() !== '') waiting = [...waiting, { text, scanned, isForNext: isBusy() }];
        change({ typed: '', isListOpen: false, marked: null });
        return true;
      }
      const product = meant(text, scanned);
      if (product) take(product);
      else if (text.trim() !== '') change({ typed: text, isListOpen: true });
      if (!product && scanned !== '') onMissing(scanned);
      return product !== null || text.trim() === '';
    },
    wait: (code) => {
      waiting = [...waiting, { text: code, scanned: code, isForNext: false }];
    },
    isWaiting: () => waiting.length > 0,
    take,
    takeWaiting(isRefused = false) {
      const unknown: string[] = [];
      while (waiting[0] && isReady() && !isAsking() && !isBusy()) {
        const [{ text, scanned, isForNext }, ...rest] = waiting;
        waiting = rest;
        const product = isForNext && isRefused ? null : byCode(text, scanned);
        if (product) pick(product);
        else unknown.push(text);
      }
      if (unknown.length === 0) return;
      change({ typed: unknown.join(' '), isListOpen: true, marked: null });
      onMissing(unknown.join(' '));
    },
  });
}
