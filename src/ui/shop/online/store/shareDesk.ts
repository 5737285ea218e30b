// The link to the store and its QR code, to be sent, printed and put up.

import { DEFAULT_QR_DESIGN } from '../../../../rules/shop/online/store/qrDesign.ts';
import type { SharedStore } from '../../../../rules/shop/online/store/storefrontRecord.ts';
import type { TvLanguage } from '../../../../rules/shop/online/store/tvRecord.ts';
import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { createDraft } from '../storeLook/draft.ts';

export interface ShareView {
  /** Null until it has loaded. */
  readonly store: SharedStore | null;
  readonly problem: Said | null;
  /** The language of the menu on the television. Its readers are those of the poster too. Null when none was chosen. */
  readonly tvLanguage: TvLanguage | null;
}

export type ShareDeps = Pick<Shop, 'storeLinkBook' | 'log'> & { readonly calls: Pick<Shop['calls'], 'storefront'> };

/** `businessName`: shown for a store without a name of its own. */
export function createShareDesk({ calls: { storefront }, storeLinkBook, log }: ShareDeps, businessName: string) {
  const { change, ...shown } = createView<ShareView>({ store: null, problem: null, tvLanguage: null });
  const draft = createDraft({
    first: DEFAULT_QR_DESIGN,
    read: async () => (await storefront.getQrDesign()).qr,
    save: storefront.saveQrDesign,
    reset: storefront.resetQrDesign,
    savedText: 'share.saved',
    resetText: 'share.resetDone',
    log,
  });
  let told: SharedStore | null = null; // the store as the server sent it

  function showStore(): void {
    if (!told) return;
    const { storeUrl } = storeLinkBook.storeLinks(told);
    change({ store: { ...told, name: told.name || businessName, storeUrl } });
  }

  async function load(): Promise<void> {
    try {
      told = await storefront.getQrDesign();
      draft.put(told.qr);
      showStore();
    } catch (error) {
      log('share.notLoaded', { error: String(error) });
      change({ problem: saidBy(error, 'share.loadFailed') });
    }
  }

  async function loadTvLanguage(): Promise<void> {
    try {
      const display = await storefront.getTvDisplay();
      storeLinkBook.rememberStoreBase(display);
      showStore();
      change({ tvLanguage: display.tv.lang || null });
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
