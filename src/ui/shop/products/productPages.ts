// The catalog page by page. The server or this computer searches and filters it, since a shop may have thousands of products.

import { idParam, text } from '../../../rules/values.ts';
import type { CatalogCalls, ProductPage } from '../../base/api/catalog.ts';

export interface ProductsWanted {
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  /** The server's id of the category; empty for all. */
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
