// The store's address and its code, ready to be sent, printed and hung up.

import { isRecord, type JsonRecord, text } from '../../../../rules/values.ts';
import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { createDraft } from '../storeLook/draft.ts';
import { DEFAULT_QR_DESIGN, normaliseQrDesign } from '../storeLook/qrDesign.ts';
import { type TvLanguage, tvLanguageOf } from '../storeLook/tvWords.ts';

export interface SharedStore {
  readonly slug: string;
  readonly isLive: boolean;
  readonly name: string;
  readonly storeUrl: string;
}

export interface ShareView {
  /** Null until it is there. */
  readonly store: SharedStore | null;
  readonly problem: Said | null;
  /** Customers read it on the television, so they read the poster in it too; null when none was chosen. */
  readonly tvLanguage: TvLanguage | null;
}

export type ShareDeps = Pick<Shop, 'storeLinkBook' | 'log'> & { readonly calls: Pick<Shop['calls'], 'storefront'> };

const dataOf = ({ data }: JsonRecord): JsonRecord => (isRecord(data) ? data : {});

/** `businessName`: for a store without a name of its own. */
export function createShareDesk({ calls: { storefront }, storeLinkBook, log }: ShareDeps, businessName: string) {
  const { change, ...shown } = createView<ShareView>({ store: null, problem: null, tvLanguage: null });
  const draft = createDraft({
    first: DEFAULT_QR_DESIGN,
    read: async () => normaliseQrDesign(dataOf(await storefront.getQrDesign()).qr),
    save: async (design) => normaliseQrDesign(dataOf(await storefront.saveQrDesign(design)).qr),
    reset: async () => normaliseQrDesign(dataOf(await storefront.resetQrDesign()).qr),
    savedText: 'share.saved',
    resetText: 'share.resetDone',
    log,
  });
  let told: JsonRecord | null = null; // what the server said of the store

  function showStore(): void {
    if (!told) return;
    const { slug, isLive, storeName } = told;
    const { storeUrl } = storeLinkBook.storeLinks(told);
    change({
      store: { slug: (text(slug) ?? '').trim(), isLive: isLive === true, name: text(storeName) || businessName, storeUrl },
    });
  }

  async function load(): Promise<void> {
    try {
      told = dataOf(await storefront.getQrDesign());
      draft.put(normaliseQrDesign(told.qr));
      showStore();
    } catch (error) {
      log('share.notLoaded', { error: String(error) });
      change({ problem: saidBy(error, 'share.loadFailed') });
    }
  }

  async function loadTvLanguage(): Promise<void> {
    try {
      const display = dataOf(await storefront.getTvDisplay());
      storeLinkBook.rememberStoreBase(display);
      showStore();
      change({ tvLanguage: tvLanguageOf(isRecord(display.tv) ? display.tv.lang : null) });
    } catch (error) {
      log('share.noTvLanguage', { error: String(error) });
    }
  }

  return Object.freeze({
    ...shown,
    draft,
    open() {
      void load();
      void loadTvLanguage();
      return () => undefined;
    },
    closeProblem: () => change({ problem: null }),
  });
}
