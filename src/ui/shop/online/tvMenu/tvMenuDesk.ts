// The menu on the shop's television, while it is being set. What stands in the preview is made of the store's own products, asked for once.

import { isRecord, type JsonRecord, text } from '../../../../rules/values.ts';
import { createView } from '../../../base/desk.ts';
import type { StoreLinks } from '../../../base/links/storeLinks.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { createDraft } from '../storeLook/draft.ts';
import { normaliseQrDesign, type QrDesign } from '../storeLook/qrDesign.ts';
import { buildTvModel, type TvModel } from './slides/tvModel.ts';
import { DEFAULT_TV, normaliseTvRecord } from './slides/tvRecord.ts';

export interface TvStore {
  readonly slug: string;
  readonly isLive: boolean;
  /** False: this account has no TV menu yet. */
  readonly available: boolean;
  readonly links: StoreLinks;
  readonly qr: QrDesign;
  readonly model: TvModel;
}

export interface TvMenuView {
  /** Null until it is there. */
  readonly store: TvStore | null;
  readonly problem: Said | null;
}

export type TvMenuDeps = Pick<Shop, 'storeLinkBook' | 'log'> & { readonly calls: Pick<Shop['calls'], 'storefront'> };

const dataOf = ({ data }: JsonRecord): JsonRecord => (isRecord(data) ? data : {});

export function createTvMenuDesk({ calls: { storefront }, storeLinkBook, log }: TvMenuDeps) {
  const { change, ...shown } = createView<TvMenuView>({ store: null, problem: null });
  const draft = createDraft({
    first: DEFAULT_TV,
    read: async () => normaliseTvRecord(dataOf(await storefront.getTvDisplay()).tv),
    save: async (record) => normaliseTvRecord(dataOf(await storefront.saveTvDisplay(record)).tv),
    reset: async () => normaliseTvRecord(dataOf(await storefront.resetTvDisplay()).tv),
    savedText: 'tvMenu.saved',
    resetText: 'tvMenu.resetDone',
    log,
  });

  async function load(): Promise<void> {
    try {
      const [display, preview] = (await Promise.all([storefront.getTvDisplay(), storefront.getStorefrontPreview()])).map(dataOf);
      const { tv, slug, isLive, available, qr, currencySymbol } = display ?? {};
      draft.put(normaliseTvRecord(tv));
      change({
        store: {
          slug: (text(slug) ?? '').trim(),
          isLive: isLive === true,
          available: available !== false,
          links: storeLinkBook.storeLinks(display ?? {}),
          qr: normaliseQrDesign(qr),
          model: buildTvModel({ ...preview, currencySymbol }),
        },
      });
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

/** After a tick: all of them, or none, are all of them again. */
export function tickCategory(chosen: readonly string[] | null, all: readonly string[], id: string): readonly string[] | null {
  const ticked = chosen?.length ? chosen : all;
  const next = ticked.includes(id) ? ticked.filter((one) => one !== id) : [...ticked, id];
  return next.length === 0 || all.every((one) => next.includes(one)) ? null : next;
}
