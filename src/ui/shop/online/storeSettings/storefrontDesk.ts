// The store's page while it is being set up. Another screen changes the QR code and the poster's colours in the same record, and a second till
// may have this screen open. So the record is read again before it is saved, and only the changes made here are laid over it.

import {
  readStorefront,
  type Storefront,
  type StorefrontSettings,
} from '../../../../rules/shop/online/store/storefrontRecord.ts';
import type { StorePreview } from '../../../../rules/shop/online/store/storePreview.ts';
import { changedFields } from '../../../base/changedFields.ts';
import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { storefrontBody, storeSaveErrorKey, tidyStorefront } from './storefront.ts';

export interface StorefrontView {
  /** The page as it is typed. Null until it has loaded: nobody may save over a page that he has not seen. */
  readonly store: Storefront | null;
  /** The link under which customers will find the store; empty without one. */
  readonly address: string;
  readonly isChanged: boolean;
  /** Why the page could not be loaded. */
  readonly notLoaded: Said | null;
  readonly isSaving: boolean;
  /** Why the page was not saved. */
  readonly refusal: Said | null;
  readonly isPreviewing: boolean;
  readonly preview: StorePreview | null;
}

export interface StorefrontDeps extends Pick<Shop, 'storeLinkBook' | 'events' | 'log'> {
  readonly calls: Pick<Shop['calls'], 'storefront'>;
}

export function createStorefrontDesk({ calls: { storefront }, storeLinkBook, events, log }: StorefrontDeps) {
  let saved = readStorefront({}); // the latest version that the server had
  let { address } = saved; // as the server sent it; the link is made from it
  const { change, ...shown } = createView<StorefrontView>({
    store: null,
    address: '',
    isChanged: false,
    notLoaded: null,
    isSaving: false,
    refusal: null,
    isPreviewing: false,
    preview: null,
  });

  function addressOf(slug: string): string {
    const { storeBaseUrl } = address;
    return slug === '' ? '' : storeLinkBook.storeLinks(slug === address.slug ? address : { slug, storeBaseUrl }).storeUrl;
  }

  function show(store: Storefront): void {
    const tidy = tidyStorefront(store);
    const isChanged = Object.keys(changedFields(saved.store, tidy)).length > 0;
    change({ store, isChanged, address: addressOf(tidy.slug) });
  }

  async function settingsNow(): Promise<StorefrontSettings> {
    const settings = await storefront.getStorefrontSettings();
    if (!settings) throw new Error('');
    return settings;
  }

  async function load(): Promise<void> {
    change({ notLoaded: null });
    try {
      saved = await settingsNow();
      address = saved.address;
      show(saved.store);
    } catch (error) {
      log('storefront.notLoaded', { error: String(error) });
      change({ notLoaded: saidBy(error, 'settings.failedLoadSettings') });
    }
  }

  async function send(store: Storefront): Promise<void> {
    const changes = changedFields(saved.store, tidyStorefront(store));
    const now = await settingsNow();
    const body = storefrontBody({ ...now.store, ...changes }, now.record);
    const reply = await storefront.saveStorefrontSettings(body);
    saved = readStorefront({ ...now.record, ...body });
    const told = reply?.address;
    if (told?.storeUrl || told?.storeBaseUrl) address = { ...told, slug: told.slug || body.slug };
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    load,
    fill(answers: Partial<Storefront>): void {
      const { store } = shown.view();
      if (store) show({ ...store, ...answers });
    },
    /** Resolves to true when it is saved. */
    async save(): Promise<boolean> {
      const { store, isSaving } = shown.view();
      if (!store || isSaving) return false;
      change({ isSaving: true, refusal: null });
      try {
        await send(store);
        show({ ...saved.store, ...changedFields(store, shown.view().store ?? store) }); // keep what was typed during the save
        events.emit('zelmar:online-orders-poke', { settings: true });
        return true;
      } catch (error) {
        log('storefront.notSaved', { error: String(error) });
        change({ refusal: storeSaveErrorKey(error) ?? saidBy(error, 'settings.failedUpdateSettings') });
        return false;
      } finally {
        change({ isSaving: false });
      }
    },
    /** Resolves to null when the preview is shown, else to the reason. */
    async openPreview(): Promise<Said | null> {
      change({ isPreviewing: true });
      try {
        change({ preview: await storefront.getStorefrontPreview() });
        return null;
      } catch (error) {
        log('storefront.noPreview', { error: String(error) });
        return saidBy(error, 'addons.previewFailed');
      } finally {
        change({ isPreviewing: false });
      }
    },
    closePreview: () => change({ preview: null }),
  });
}

export type StorefrontDesk = ReturnType<typeof createStorefrontDesk>;
