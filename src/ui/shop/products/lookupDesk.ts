// A price check: a code goes in, and one product comes out, or those that it may mean. Scans follow each other faster than answers, so each
// search has a number, and the answers to older ones are ignored.

import { changedProduct, type Product } from '../../../rules/shop/products/productRecord.ts';
import { cleanLookupCode, type Lookup, LookupKind } from '../../../rules/shop/products/productSearch.ts';
import { createView, type Desk } from '../../base/desk.ts';
import { type Said, saidBy } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';

export interface LookupView {
  readonly typed: string;
  /** Null before the first search. */
  readonly result: Lookup | null;
  readonly product: Product | null;
  /** True while its taxes and other details are loading. */
  readonly detailPending: boolean;
  readonly isSearching: boolean;
  readonly problem: Said | null;
}

export interface LookupDesk extends Desk<LookupView> {
  type(typed: string): void;
  /** `scanned`: the code as it was printed. What stands in the field may be in another script, if the keyboard is set to one. */
  search(scanned?: string): Promise<void>;
  pick(product: Product): Promise<void>;
  /** Empties the page for the next customer. */
  clear(): void;
  forgetProblem(): void;
}

const NOTHING: LookupView = Object.freeze({
  typed: '',
  result: null,
  product: null,
  detailPending: false,
  isSearching: false,
  problem: null,
});

const PAGE = Object.freeze({ page: 1, pageSize: 25, categoryId: null });

export type LookupDeps = Pick<Shop, 'keptProducts' | 'productSearch' | 'log'> & {
  readonly catalog: Pick<Shop['calls']['catalog'], 'getProduct' | 'listProductsPaged'>;
};

export function createLookupDesk({ keptProducts, productSearch, catalog, log }: LookupDeps): LookupDesk {
  const { change, view, subscribe } = createView<LookupView>(NOTHING);
  let last = 0; // counts searches, picks and clearings: only the latest one may change the page

  const find = (products: readonly Product[], code: string) => productSearch.resolveScannedCode(products, code);

  /** Until the whole list has loaded, a search for a single page of products may already find the right one. */
  async function findOnPage(code: string): Promise<Lookup | null> {
    try {
      const found = find((await catalog.listProductsPaged({ ...PAGE, title: code })).rows, code);
      return found.kind === LookupKind.ONE || found.kind === LookupKind.MANY ? found : null;
    } catch (error) {
      log('lookup.pageNotRead', { error: String(error) });
      return null;
    }
  }

  async function lookUp(code: string): Promise<Lookup> {
    const known = keptProducts.known();
    return known ? find(known, code) : ((await findOnPage(code)) ?? find(await keptProducts.fresh(), code));
  }

  async function show(product: Product, search: number): Promise<void> {
    const id = product.serverId;
    change({ product, detailPending: id !== null });
    if (id === null) return;
    try {
      const found = await catalog.getProduct(id);
      if (search === last && found) change({ product: changedProduct(product, found.record) });
    } catch (error) {
      log('lookup.detailsNotRead', { id, error: String(error) });
    }
    if (search === last) change({ detailPending: false });
  }

  return Object.freeze<LookupDesk>({
    view,
    subscribe,
    open() {
      keptProducts.fresh().catch((error: unknown) => log('lookup.listNotRead', { error: String(error) }));
      return () => {
        last += 1;
      };
    },
    type: (typed) => change({ typed }),
    async search(scanned = '') {
      const code = cleanLookupCode(view().typed);
      if (code === '') return;
      const search = ++last;
      change({ isSearching: true, problem: null, product: null });
      try {
        const written = await lookUp(code);
        const result = written.kind === LookupKind.NONE && scanned !== '' ? await lookUp(scanned) : written;
        if (search !== last) return;
        change({ result, isSearching: false });
        const [only] = result.items;
        if (result.kind === LookupKind.ONE && only) await show(only, search);
      } catch (error) {
        log('lookup.failed', { error: String(error) });
        if (search !== last) return;
        change({ result: null, isSearching: false, problem: saidBy(error, 'itemLookup.loadFailed') });
      }
    },
    async pick(product) {
      const search = ++last;
      change({ result: { kind: LookupKind.ONE, code: cleanLookupCode(view().typed), items: [product] }, isSearching: false });
      await show(product, search);
    },
    clear() {
      last += 1;
      change(NOTHING);
    },
    forgetProblem: () => change({ problem: null }),
  });
}
