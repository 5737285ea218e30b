// The settings of the menu on the shop's television. The preview shows the store's own products, which are loaded once.

import type { TvDisplay } from '../../../../rules/shop/online/store/storefrontRecord.ts';
import { DEFAULT_TV } from '../../../../rules/shop/online/store/tvRecord.ts';
import { createView } from '../../../base/desk.ts';
import type { StoreLinks } from '../../../base/links/storeLinks.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { createDraft } from '../storeLook/draft.ts';
import type { TvModel } from './slides/tvSlides.ts';

export interface TvStore extends TvDisplay {
  readonly links: StoreLinks;
  readonly model: TvModel;
}

export interface TvMenuView {
  /** Null until it has loaded. */
  readonly store: TvStore | null;
  readonly problem: Said | null;
}

export type TvMenuDeps = Pick<Shop, 'storeLinkBook' | 'log'> & { readonly calls: Pick<Shop['calls'], 'storefront'> };

export function createTvMenuDesk({ calls: { storefront }, storeLinkBook, log }: TvMenuDeps) {
  const { change, ...shown } = createView<TvMenuView>({ store: null, problem: null });
  const draft = createDraft({
    first: DEFAULT_TV,
    read: async () => (await storefront.getTvDisplay()).tv,
    save: storefront.saveTvDisplay,
    reset: storefront.resetTvDisplay,
    savedText: 'tvMenu.saved',
    resetText: 'tvMenu.resetDone',
    log,
  });

  async function load(): Promise<void> {
    try {
      const [display, preview] = await Promise.all([storefront.getTvDisplay(), storefront.getStorefrontPreview()]);
      draft.put(display.tv);
      const model = { ...preview, currency: display.currency };
      change({ store: { ...display, links: storeLinkBook.storeLinks(display), model } });
    } catch (error) {
      log('tvMenu.notLoaded', { error: String(error) });
      change({ problem: saidBy(error, 'tvMenu.loadFailed') });
    }
  }

  return Object.freeze({
    ...shown,
    draft,
    open() {
      void load();
      return () => undefined;
    },
    closeProblem: () => change({ problem: null }),
  });
}

/** The categories that are chosen after a tick. Null means all, which is also the result when none is left. */
export function tickCategory(chosen: readonly string[] | null, all: readonly string[], id: string): readonly string[] | null {
  const ticked = chosen?.length ? chosen : all;
  const next = ticked.includes(id) ? ticked.filter((one) => one !== id) : [...ticked, id];
  return next.length === 0 || all.every((one) => next.includes(one)) ? null : next;
}
