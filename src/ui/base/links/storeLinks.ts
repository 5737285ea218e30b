// The addresses of the shop's online store and its TV menu. The server sends them with the store's settings; screens that show a link
// before these are loaded use the address of the last answer.

import type { StoreAddress } from '../../../rules/shop/online/store/storefrontRecord.ts';
import type { PageStore } from '../pageStore.ts';
import { cleanHttpUrl } from './webAddress.ts';

export interface StoreLinks {
  readonly base: string;
  readonly storeUrl: string;
  readonly tvUrl: string;
}

export interface StoreLinkBook {
  /** Builds the links from the fields that are known. A link is empty when its address isn't known yet. */
  storeLinks(told: Partial<StoreAddress>): StoreLinks;
  /** Returns the common address of all stores and remembers it; empty when the server has never sent it. */
  rememberStoreBase(told: Partial<StoreAddress>): string;
}

const STORE_BASE_KEY = 'zelmar_store_base_url';

/** The store's own part of its address. */
export const encodeSlug = (slug = ''): string => encodeURIComponent(slug.trim().replace(/^\/+|\/+$/g, ''));

function toldBase({ storeBaseUrl, storeUrl, slug }: Partial<StoreAddress>): string {
  const told = cleanHttpUrl(storeBaseUrl);
  const store = cleanHttpUrl(storeUrl);
  const ending = `/${encodeSlug(slug)}`;
  if (told !== '' || ending === '/' || !store.endsWith(ending)) return told;
  return cleanHttpUrl(store.slice(0, -ending.length));
}

/** `fallbackBase`: the address that was set when the program was built. */
export function createStoreLinks(store: Pick<PageStore, 'get' | 'set'>, fallbackBase: string): StoreLinkBook {
  function rememberStoreBase(told: Partial<StoreAddress>): string {
    const known = cleanHttpUrl(store.get(STORE_BASE_KEY));
    const base = toldBase(told);
    if (base === '' || base === known) return known;
    store.set(STORE_BASE_KEY, base);
    return base;
  }

  return Object.freeze<StoreLinkBook>({
    rememberStoreBase,
    storeLinks(told) {
      const remembered = rememberStoreBase(told);
      const base = cleanHttpUrl(told.storeBaseUrl) || remembered || fallbackBase;
      const slug = encodeSlug(told.slug);
      const storeUrl = cleanHttpUrl(told.storeUrl) || (slug && base && `${base}/${slug}`);
      return { base, storeUrl, tvUrl: cleanHttpUrl(told.tvUrl) || (storeUrl && `${storeUrl}/tv`) };
    },
  });
}
