// All products of the business, kept between two looks at a price: whoever scans one after the other waits for the first alone.

import type { Product } from '../../../rules/shop/products/productRecord.ts';
import type { CatalogCalls } from '../api/catalog.ts';
import { type CatalogStamp, isCatalogStale } from './catalogAge.ts';

export interface KeptProducts {
  /** As old as they may be, but of this business and with all changes made here; null when there are none such. */
  known(): readonly Product[] | null;
  /** Reads them when they are not known or old. Who asks meanwhile gets the same answer. */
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
    const asked = stamp(); // what is changed meanwhile makes them old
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
