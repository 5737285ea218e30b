// Where customers find the shop's online store and its TV menu. The server tells the address with the store's settings; screens that show a
// link before these are there use the one that was told last.

import { type JsonRecord, text } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import { cleanHttpUrl } from './webAddress.ts';

export interface StoreLinks {
  readonly base: string;
  readonly storeUrl: string;
  readonly tvUrl: string;
}

export interface StoreLinkBook {
  /** Of the store's settings, also of incomplete ones. Empty where there is no link yet. */
  storeLinks(settings: Readonly<JsonRecord>): StoreLinks;
  /** The address under which all stores stand; empty when it was never told. */
  rememberStoreBase(settings: Readonly<JsonRecord>): string;
}

const STORE_BASE_KEY = 'zelmar_store_base_url';

/** The store's own part of its address. */
export const encodeSlug = (slug: unknown): string => encodeURIComponent((text(slug) ?? '').replace(/^\/+|\/+$/g, ''));

function toldBase({ storeBaseUrl, storeUrl, slug }: Readonly<JsonRecord>): string {
  const told = cleanHttpUrl(storeBaseUrl);
  const store = cleanHttpUrl(storeUrl);
  const ending = `/${encodeSlug(slug)}`;
  if (told !== '' || ending === '/' || !store.endsWith(ending)) return told;
  return cleanHttpUrl(store.slice(0, -ending.length));
}

/** `fallbackBase`: what the program was built with. */
export function createStoreLinks(store: Pick<PageStore, 'get' | 'set'>, fallbackBase: string): StoreLinkBook {
  function rememberStoreBase(settings: Readonly<JsonRecord>): string {
    const known = cleanHttpUrl(store.get(STORE_BASE_KEY));
    const told = toldBase(settings);
    if (told === '' || told === known) return known;
    store.set(STORE_BASE_KEY, told);
    return told;
  }

  return Object.freeze<StoreLinkBook>({
    rememberStoreBase,
    storeLinks(settings) {
      const remembered = rememberStoreBase(settings);
      const base = cleanHttpUrl(settings.storeBaseUrl) || remembered || fallbackBase;
      const slug = encodeSlug(settings.slug);
      const storeUrl = cleanHttpUrl(settings.storeUrl) || (slug && base && `${base}/${slug}`);
      return { base, storeUrl, tvUrl: cleanHttpUrl(settings.tvUrl) || (storeUrl && `${storeUrl}/tv`) };
    },
  });
}
