// The catalog page by page, as the server or this computer answers it: searched and filtered there, since a shop may have thousands of
// products.

import type { CategoryRecord, ProductRecord } from '../../../contracts/records.ts';
import { idParam, isRecord, numberOf, recordsOf, text } from '../../../rules/values.ts';
import type { CatalogCalls } from '../../base/api/catalog.ts';

export interface ProductsWanted {
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  /** Its server's id; empty for all. */
  readonly categoryId: string;
  /** Part of a name or code. */
  readonly sought: string;
}

export interface ProductsFound {
  readonly rows: readonly ProductRecord[];
  /** Null where the answer doesn't tell. */
  readonly info: { readonly totalRecords: number; readonly totalPages: number } | null;
}

type Read = Pick<CatalogCalls, 'listProductsPaged' | 'listCategories'>;

export const PRODUCT_TYPING_PAUSE_MS = 500;

export async function readProducts(catalog: Read, wanted: ProductsWanted): Promise<ProductsFound> {
  const { page, pageSize, categoryId, sought } = wanted;
  const { data, info } = await catalog.listProductsPaged({
    page,
    pageSize,
    categoryId: categoryId === '' ? null : idParam(categoryId),
    title: text(sought),
  });
  return {
    rows: recordsOf(data),
    info: isRecord(info) ? { totalRecords: numberOf(info.totalRecords), totalPages: numberOf(info.totalPages) || 1 } : null,
  };
}

export const readCategories = async (catalog: Read): Promise<readonly CategoryRecord[]> =>
  recordsOf((await catalog.listCategories()).data);

export const productKeyOf = ({ uuid, serverId }: ProductRecord): string => String(uuid ?? serverId);
