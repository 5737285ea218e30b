// The store's page while it is being set up. The QR code and the colours of the poster lie in the same record and are made on another
// screen, and a second till may have this one open: so the record is read once more before it is saved, and only what was changed here is
// laid over it.

import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { changedFields } from '../../../base/changedFields.ts';
import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { type Storefront, storefrontBody, storefrontOf, storeSaveErrorKey, tidyStorefront } from './storefront.ts';
import { type StorePreview, storePreviewOf } from './storePreview.ts';

export interface StorefrontView {
  /** As it is typed. Null until it was read: nothing can be saved over what nobody has seen. */
  readonly store: Storefront | null;
  /** Where customers will find it; empty without a link. */
  readonly address: string;
  readonly isChanged: boolean;
  /** Why there is nothing to see. */
  readonly notLoaded: Said | null;
  readonly isSaving: boolean;
  /** Why it was not saved. */
  readonly refusal: Said | null;
  readonly isPreviewing: boolean;
  readonly preview: StorePreview | null;
}

export interface StorefrontDeps extends Pick<Shop, 'storeLinkBook' | 'events' | 'log'> {
  readonly calls: Pick<Shop['calls'], 'storefront'>;
}

export function createStorefrontDesk({ calls: { storefront }, storeLinkBook, events, log }: StorefrontDeps) {
  let record: JsonRecord = {}; // as the server had it last
  let links: JsonRecord = {}; // the addresses that the server told, and the link that they belong to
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

  const linksIn = ({ slug, storeUrl, tvUrl, storeBaseUrl }: JsonRecord) => ({ slug, storeUrl, tvUrl, storeBaseUrl });
  function addressOf(slug: string): string {
    const isKnown = slug === storefrontOf(links).slug;
    return slug === '' ? '' : storeLinkBook.storeLinks(isKnown ? links : { slug, storeBaseUrl: links.storeBaseUrl }).storeUrl;
  }

  function show(store: Storefront): void {
    const tidy = tidyStorefront(store);
    const isChanged = Object.keys(changedFields(storefrontOf(record), tidy)).length > 0;
    change({ store, isChanged, address: addressOf(tidy.slug) });
  }

  async function recordNow(): Promise<JsonRecord> {
    const { data } = await storefront.getStorefrontSettings();
    if (!isRecord(data)) throw new Error('');
    return data;
  }

  async function load(): Promise<void> {
    change({ notLoaded: null });
    try {
      record = await recordNow();
      links = linksIn(record);
      show(storefrontOf(record));
    } catch (error) {
      log('storefront.notLoaded', { error: String(error) });
      change({ notLoaded: saidBy(error, 'settings.failedLoadSettings') });
    }
  }

  async function send(store: Storefront): Promise<void> {
    const changes = changedFields(storefrontOf(record), tidyStorefront(store));
    const now = await recordNow();
    const body = storefrontBody({ ...storefrontOf(now), ...changes }, now);
    const { data } = await storefront.saveStorefrontSettings(body);
    record = { ...now, ...body };
    if (isRecord(data) && ('storeUrl' in data || 'storeBaseUrl' in data))
      links = linksIn({ ...data, slug: data.slug || body.slug });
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
    /** True when it is saved. */
    async save(): Promise<boolean> {
      const { store, isSaving } = shown.view();
      if (!store || isSaving) return false;
      change({ isSaving: true, refusal: null });
      try {
        await send(store);
        show({ ...storefrontOf(record), ...changedFields(store, shown.view().store ?? store) }); // what was typed meanwhile stays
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
    /** Gives why it can't be shown; null when it is. */
    async openPreview(): Promise<Said | null> {
      change({ isPreviewing: true });
      try {
        const { data } = await storefront.getStorefrontPreview();
        change({ preview: storePreviewOf(data) });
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
