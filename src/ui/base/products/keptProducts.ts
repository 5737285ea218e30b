// All products of the business, kept between price checks, so that only the first of several scans has to wait.

import type { Product } from '../../../rules/shop/products/productRecord.ts';
import type { CatalogCalls } from '../api/catalog.ts';
import { type CatalogStamp, isCatalogStale } from './catalogAge.ts';

export interface KeptProducts {
  /** The products, however old, if they belong to this business and include all changes made here; else null. */
  known(): readonly Product[] | null;
  /** Loads the products when they are unknown or outdated. Callers share one load. */
  fresh(): Promise<readonly Product[]>;
}

export interface KeptProductsDeps {
  readonly catalog: Pick<CatalogCalls, 'listProducts' | 'catalogVersion'>;
  readonly businessId: () => string;
  /** Epoch ms. */
  readonly now: () => number;
}

interface Kept extends CatalogStamp {
  readonly businessId: string;
  readonly products: readonly Product[];
}

export function createKeptProducts({ catalog, businessId, now }: KeptProductsDeps): KeptProducts {
  let kept: Kept | null = null;
  let reading: Promise<readonly Product[]> | null = null;

  const stamp = () => ({ businessId: businessId(), version: catalog.catalogVersion(), at: now() });
  const ours = () => (kept?.businessId === businessId() ? kept : null);

  async function read(): Promise<readonly Product[]> {
    const asked = stamp(); // the stamp from before the load, so that changes made meanwhile count
    const products = await catalog.listProducts();
    kept = { ...asked, products };
    return products;
  }

  return Object.freeze<KeptProducts>({
    known() {
      const own = ours();
      return own?.version === catalog.catalogVersion() ? own.products : null;
    },
    fresh() {
      const own = ours();
      if (own && !isCatalogStale(own, stamp())) return Promise.resolve(own.products);
      reading ??= read().finally(() => {
        reading = null;
      });
      return reading;
    },
  });
}
