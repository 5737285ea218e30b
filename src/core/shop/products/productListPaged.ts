// Returns one page of the products screen. Online the server answers, so that a changed price shows at once; offline the same
// page comes from this computer, with the same search, order and fields.

import { Entity } from '../../../contracts/entities.ts';
import type { ProductRecord } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { success } from '../../../rules/routes/replies.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import { idParam, parseRecord, recordOf, text } from '../../../rules/values.ts';
import type { ProductRow } from '../../db/records/productQuery.ts';
import { screenIdOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerContext, HandlerDeps } from '../../routes/handlerTypes.ts';
import { withShownStock } from './shownStock.ts';
import { stockFnFor } from './stockView.ts';

export const TITLE_MAX = 64; // characters of a search text
export const PAGE_SIZE_MAX = 500;
const DEFAULT_PAGE_SIZE = 20;
export const COST_VIEW = 'ACCESS_PRODUCT_COST_VIEW';

/** All fields of a product record that show what the shop paid for it. */
const COST_FIELDS: ReadonlySet<string> = new Set([
  'purchasePrice',
  'buyingPrice',
  'costPrice',
  'cost',
  'margin',
  'marginPercent',
  'profitMargin',
  'profit',
]);

export interface ProductFilter {
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  readonly title: string | null;
  /** A server id, or the alias of a category made here. */
  readonly categoryId: number | null;
}

function wholeOr(value: unknown, fallback: number): number {
  const number = Math.floor(Number(value));
  return Number.isFinite(number) && number !== 0 ? number : fallback;
}

export function filterOf(body: unknown): ProductFilter {
  const { page, pageSize, title, categoryId } = recordOf(body);
  const id = idParam(categoryId);
  return {
    page: Math.max(1, wholeOr(page, 1)),
    pageSize: Math.max(1, Math.min(PAGE_SIZE_MAX, wholeOr(pageSize, DEFAULT_PAGE_SIZE))),
    title: text(title)?.slice(0, TITLE_MAX) ?? null,
    categoryId: Number.isSafeInteger(id) ? id : null,
  };
}

export function minimalProductOf(
  deps: Pick<HandlerDeps, 'idMap'>,
  row: ProductRow,
  canSeeCost: boolean,
  stockOf: HandlerDeps['stockOf'],
): ProductRecord {
  const json = parseRecord(row.json);
  const product: ProductRecord = {
    uuid: json.uuid ?? row.uuid,
    serverId: screenIdOf(deps, Entity.Product, row),
    title: json.title ?? json.name ?? '',
    localName: json.localName ?? '',
    soldBy: json.soldBy ?? 0,
    categoryUUId: json.categoryUUId ?? null,
    trackStock: json.trackStock ?? false,
    barCode: json.barCode ?? null,
    skuCode: json.skuCode ?? null,
    purchasePrice: json.purchasePrice ?? 0,
    sellingPrice: json.sellingPrice ?? 0,
    stockInHand: json.stockInHand ?? 0,
    lowStockReminder: json.lowStockReminder ?? 0,
    preventSaleWhenOutOfStock: json.preventSaleWhenOutOfStock ?? false,
    photoDisplayType: json.photoDisplayType ?? 0,
    color: json.color ?? null,
    photoShape: json.photoShape ?? 0,
    photo: json.photo ?? null,
    modifiedDate: json.modifiedDate ?? null,
  };
  const shown = withShownStock(product, row.uuid, stockOf);
  return canSeeCost ? shown : Object.fromEntries(Object.entries(shown).filter(([field]) => !COST_FIELDS.has(field)));
}

export function localProductPage(deps: HandlerDeps, { body, session }: Pick<HandlerContext, 'body' | 'session'>): OkReply {
  const { page, pageSize, title, categoryId } = filterOf(body);
  const answer = (data: readonly ProductRecord[], total: number): OkReply =>
    success({
      data,
      info: {
        page,
        pageSize,
        pageNumber: page,
        totalRecords: total,
        totalPages: Math.ceil(total / pageSize),
        desktopLocal: true,
      },
    });

  const category = categoryId === null ? null : deps.repo.getByAnyId(Entity.Category, categoryId);
  if (category === undefined || category?.deleted) return answer([], 0);
  const { rows, total } = deps.products.page({
    businessId: session.businessId,
    search: title,
    categoryUuid: category?.uuid ?? null,
    offset: (page - 1) * pageSize,
    limit: pageSize,
  });
  if (rows.length === 0) return answer([], total);
  const canSeeCost = holdsAny(session, [COST_VIEW]);
  const stockOf = stockFnFor(deps);
  return answer(
    rows.map((row) => minimalProductOf(deps, row, canSeeCost, stockOf)),
    total,
  );
}

export function createProductListPaged(deps: HandlerDeps): Handler {
  return (context) => {
    if (!context.online) return localProductPage(deps, context);
    return { ok: true, passThrough: true, kind: 'online', data: null, fallback: () => localProductPage(deps, context) };
  };
}
