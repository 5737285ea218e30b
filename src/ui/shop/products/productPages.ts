// The catalog page by page, as the server or this computer answers it: searched and filtered there, since a shop may have thousands of
// products.

import { idParam, text } from '../../../rules/values.ts';
import type { CatalogCalls, ProductPage } from '../../base/api/catalog.ts';

export interface ProductsWanted {
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  /** Its server's id; empty for all. */
  readonly categoryId: string;
  /** Part of a name or code. */
  readonly sought: string;
}

export const PRODUCT_TYPING_PAUSE_MS = 500;

export const readProducts = (
  catalog: Pick<CatalogCalls, 'listProductsPaged'>,
  { page, pageSize, categoryId, sought }: ProductsWanted,
): Promise<ProductPage> =>
  catalog.listProductsPaged({
    page,
    pageSize,
    categoryId: categoryId === '' ? null : idParam(categoryId),
    title: text(sought),
  });
