// All products of the business, kept between two looks at a price: whoever scans one after the other waits for the first alone.

import type { ProductDetail } from '../../../contracts/records.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../../rules/values.ts';
import type { CatalogCalls } from '../api/catalog.ts';
import { type CatalogStamp, isCatalogStale } from './catalogAge.ts';

export interface KeptProducts {
  /** As old as they may be, but of this business and with all changes made here; null when there are none such. */
  known(): readonly ProductDetail[] | null;
  /** Reads them when they are not known or old. Who asks meanwhile gets the same answer. */
  fresh(): Promise<readonly ProductDetail[]>;
}

export interface KeptProductsDeps {
  readonly catalog: Pick<CatalogCalls, 'listProducts' | 'catalogVersion'>;
  readonly businessId: () => string;
  /** Epoch ms. */
  readonly now: () => number;
}

interface Kept extends CatalogStamp {
  readonly businessId: string;
  readonly products: readonly ProductDetail[];
}

/** A list as this computer or the server sends it. */
export const productsIn = (reply: JsonRecord): readonly ProductDetail[] => recordsOf(Array.isArray(reply) ? reply : reply.data);

/** The one that was asked for, with everything it only names; null when the answer holds none. */
export function productIn({ product, data }: JsonRecord): ProductDetail | null {
  const found = product ?? data;
  return isRecord(found) ? found : null;
}

export function createKeptProducts({ catalog, businessId, now }: KeptProductsDeps): KeptProducts {
  let kept: Kept | null = null;
  let reading: Promise<readonly ProductDetail[]> | null = null;

  const stamp = () => ({ businessId: businessId(), version: catalog.catalogVersion(), at: now() });
  const ours = () => (kept?.businessId === businessId() ? kept : null);

  async function read(): Promise<readonly ProductDetail[]> {
    const asked = stamp(); // what is changed meanwhile makes them old
    const products = productsIn(await catalog.listProducts());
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
