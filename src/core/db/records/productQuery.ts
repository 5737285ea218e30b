// Reads one page of the catalog with SQL: a shop with twenty thousand products would wait seconds if each page parsed them all.
// Search and order match the server's, so that a page looks the same with and without the internet.

import type { Entity, RowOf } from '../../../contracts/entities.ts';
import type { SqlValue, StorageDriver } from '../../../contracts/storageDriver.ts';
import type { Statement } from './salesOrderQuery.ts';

export interface ProductPageRequest {
  /** Null matches the products without a business. */
  readonly businessId: number | null;
  /** Part of a name, SKU code, barcode or local name; null = every product. */
  readonly search: string | null;
  readonly categoryUuid: string | null;
  readonly offset: number;
  readonly limit: number;
}

export type ProductRow = Pick<RowOf<typeof Entity.Product>, 'uuid' | 'serverId' | 'businessId' | 'json'>;

export interface ProductPage {
  readonly rows: readonly ProductRow[];
  /** Number of all matching products, not only those on this page. */
  readonly total: number;
}

export interface ProductQuery {
  /** Newest server id first; products that the server doesn't know yet stand last. */
  page(request: ProductPageRequest): ProductPage;
  /** The statements for a page of one product, used to check their query plans. */
  sqlOf(request: ProductPageRequest): { readonly page: Statement; readonly count: Statement };
}

const TABLE = 'entity_product';
const SEARCHED = ['name', ...['skuCode', 'barCode', 'localName'].map((field) => `json_extract(json, '$.${field}')`)];

/** Characters that stored JSON escapes. */
const ESCAPED_IN_JSON = /["\\\u0000-\u001f]/;

type Condition = readonly [sql: string, ...params: SqlValue[]];

/** A LIKE pattern for texts that contain this one; wildcards in it are taken literally. */
export function likeContains(text: string): string {
  return `%${text.replace(/[\\%_]/g, '\\$&')}%`;
}

function searchConditions(search: string): Condition[] {
  if (search.includes('\0')) return [['0']]; // LIKE reads a pattern up to its first NUL: it would find everything
  const pattern = likeContains(search);
  const fields = SEARCHED.map((field) => `${field} LIKE ? ESCAPE '\\'`).join(' OR ');
  const match: Condition = [`(${fields})`, ...SEARCHED.map(() => pattern)];
  // Searching the whole record first rules out most products before any field is extracted from the JSON.
  return ESCAPED_IN_JSON.test(search) ? [match] : [["json LIKE ? ESCAPE '\\'", pattern], match];
}

function conditionsOf({ businessId, search, categoryUuid }: ProductPageRequest): Statement {
  const conditions: Condition[] = [['businessId IS ?', businessId], ['deleted = 0']];
  if (categoryUuid !== null) conditions.push(["lower(json_extract(json, '$.categoryUUId')) = ?", categoryUuid.toLowerCase()]);
  if (search !== null) conditions.push(...searchConditions(search));
  return { sql: conditions.map(([sql]) => sql).join(' AND '), params: conditions.flatMap(([, ...params]) => params) };
}

export function createProductQuery(driver: Pick<StorageDriver, 'all' | 'get'>): ProductQuery {
  function statementsOf(request: ProductPageRequest): { readonly page: Statement; readonly count: Statement } {
    const { sql, params } = conditionsOf(request);
    return {
      count: { sql: `SELECT COUNT(*) AS n FROM ${TABLE} WHERE ${sql}`, params },
      page: {
        sql: `SELECT uuid, serverId, businessId, json FROM ${TABLE} WHERE ${sql} ORDER BY serverId DESC LIMIT ? OFFSET ?`,
        params: [...params, request.limit, request.offset],
      },
    };
  }

  return Object.freeze({
    sqlOf: (request: ProductPageRequest) => statementsOf({ ...request, limit: 1, offset: 0 }),

    page(request: ProductPageRequest) {
      const { count } = statementsOf(request);
      const total = driver.get<{ n: number }>(count.sql, count.params)?.n ?? 0;
      const left = total - request.offset;
      if (left <= 0) return { rows: [], total };
      // With a limit no higher than the number of matches, SQLite stops at the last match and doesn't read the older products.
      const { page } = statementsOf({ ...request, limit: Math.min(request.limit, left) });
      return { rows: driver.all<ProductRow>(page.sql, page.params), total };
    },
  });
}
