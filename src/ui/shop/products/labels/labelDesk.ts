// Chooses which products get labels, how many, and what is printed on them. The choice stays while pages and searches change, so that the
// labels for a whole delivery are printed at once.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { Category } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import type { BarFormat } from '../../../printing/codes.ts';
import { PRODUCT_TYPING_PAUSE_MS, readProducts } from '../productPages.ts';

export interface LabelSettings {
  readonly preset: string;
  /** The code that is printed as bars. */
  readonly source: 'skuCode' | 'barCode';
  readonly format: BarFormat;
  readonly printName: boolean;
  readonly printPrice: boolean;
}

export interface ChosenProduct {
  readonly product: Product;
  /** As typed. */
  readonly quantity: string;
}

export interface LabelView {
  readonly settings: LabelSettings;
  /** Null until the first page has loaded. */
  readonly rows: readonly Product[] | null;
  /** How many products stand on the pages before this one. */
  readonly before: number;
  readonly page: number;
  readonly pageSize: number;
  readonly totalRecords: number;
  readonly totalPages: number;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  readonly typed: string;
  readonly sought: string;
  readonly categoryId: string;
  readonly categories: readonly Category[];
  /** By the products' keys, in the order in which they are printed. */
  readonly chosen: ReadonlyMap<string, ChosenProduct>;
}

export interface LabelDeps {
  readonly calls: Pick<Shop['calls'], 'catalog'>;
  readonly status: Shop['status'];
  readonly timers: Timers;
  readonly log: Log;
}

export interface LabelDesk extends Desk<LabelView> {
  load(): void;
  turnTo(page: number): void;
  setPageSize(size: number): void;
  pickCategory(categoryId: string): void;
  type(typed: string): void;
  set(settings: Partial<LabelSettings>): void;
  toggle(product: Product): void;
  /** Chooses all rows of the page, or removes them when all are chosen already. */
  togglePage(): void;
  setQuantity(product: Product, typed: string): void;
  clear(): void;
  forgetProblem(): void;
}

export const LABEL_PAGE_SIZES = Object.freeze([10, 25, 50]);
const MOST_LABELS = 100;

/** No number, or an invalid one, counts as one label. */
export const labelCountOf = (typed: string): number => Math.min(MOST_LABELS, Math.max(1, Math.trunc(Number(typed)) || 1));

export const labelsChosen = (chosen: LabelView['chosen']): number =>
  [...chosen.values()].reduce((sum, { quantity }) => sum + labelCountOf(quantity), 0);

/** Lists each product once for each of its labels. */
export const labelledProducts = (chosen: LabelView['chosen']): readonly Product[] =>
  [...chosen.values()].flatMap(({ product, quantity }) => Array<Product>(labelCountOf(quantity)).fill(product));

export const labelCodeOf = (product: Product, source: LabelSettings['source']): string => product[source];

export function createLabelDesk({ calls: { catalog }, status, timers, log }: LabelDeps): LabelDesk {
  const { change, view, subscribe } = createView<LabelView>({
    settings: { preset: 'DYMO_1_X2_18', source: 'skuCode', format: 'CODE128', printName: true, printPrice: true },
    rows: null,
    before: 0,
    page: 1,
    pageSize: 25,
    totalRecords: 0,
    totalPages: 1,
    isLoading: true,
    problem: null,
    typed: '',
    sought: '',
    categoryId: '',
    categories: [],
    chosen: new Map(),
  });
  let pause: unknown = null;
  let asked = 0;

  async function load(): Promise<void> {
    asked += 1;
    const mine = asked;
    change({ isLoading: true, problem: null });
    const { page, pageSize } = view();
    try {
      const { rows, info } = await readProducts(catalog, view());
      if (mine === asked) change({ rows, before: (page - 1) * pageSize, isLoading: false, ...info });
    } catch (error) {
      log('labels.productsNotLoaded', { page, error: String(error) });
      if (mine === asked) change({ isLoading: false, problem: saidBy(error, 'labelprint.loadProductsFailed') });
    }
  }

  function from(part: Partial<LabelView>): void {
    change({ page: 1, ...part });
    void load();
  }

  const loadCategories = () =>
    void catalog.listCategories().then(
      (categories) => change({ categories }),
      (error: unknown) => log('labels.noCategories', { error: String(error) }),
    );

  const rechoose = (edit: (chosen: Map<string, ChosenProduct>) => void) => {
    const chosen = new Map(view().chosen);
    edit(chosen);
    change({ chosen });
  };

  return Object.freeze<LabelDesk>({
    view,
    subscribe,
    open() {
      void load();
      loadCategories();
      const stop = onCatalogChange(status, loadCategories);
      return () => {
        stop();
        asked += 1;
        timers.clearTimeout(pause);
      };
    },
    load: () => void load(),
    turnTo: (page) => from({ page }),
    setPageSize: (pageSize) => from({ pageSize }),
    pickCategory: (categoryId) => from({ categoryId }),
    type(typed) {
      change({ typed });
      timers.clearTimeout(pause);
      pause = timers.setTimeout(() => {
        if (typed.trim() !== view().sought) from({ sought: typed.trim() });
      }, PRODUCT_TYPING_PAUSE_MS);
    },
    set: (settings) => change({ settings: { ...view().settings, ...settings } }),
    toggle(product) {
      const key = recordKeyOf(product);
      rechoose((chosen) => chosen.delete(key) || chosen.set(key, { product, quantity: '1' }));
    },
    togglePage() {
      const rows = view().rows ?? [];
      const isWhole = rows.every((product) => view().chosen.has(recordKeyOf(product)));
      rechoose((chosen) => {
        for (const product of rows) {
          const key = recordKeyOf(product);
          if (isWhole) chosen.delete(key);
          else if (!chosen.has(key)) chosen.set(key, { product, quantity: '1' });
        }
      });
    },
    setQuantity(product, quantity) {
      const key = recordKeyOf(product);
      rechoose((chosen) => chosen.has(key) && chosen.set(key, { product, quantity }));
    },
    clear: () => change({ chosen: new Map() }),
    forgetProblem: () => change({ problem: null }),
  });
}
