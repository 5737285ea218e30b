// Answers the pages' requests for the catalog from this computer, online and offline alike: the pull keeps it fresh, and a screen
// must open without waiting for the internet. The server is asked first only for a single product, since other tills may have
// sold the last piece, and for records that a page is going to change.

import { Entity } from '../../../contracts/entities.ts';
import type { ProductRecord } from '../../../contracts/records.ts';
import type { OkReply, RouterReply } from '../../../contracts/requests.ts';
import { businessError, NO_DATA_FOUND, success } from '../../../rules/routes/replies.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { stockWith } from '../../../rules/shop/products/stockMovements.ts';
import { idParam, parseRecord, text } from '../../../rules/values.ts';
import { noteLoss } from '../../quietly.ts';
import { screenJsonOf, uploadTimeOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { withServerRecord } from '../../routes/serverRecord.ts';
import { holdUploads, withoutHold } from '../../routes/uploadHold.ts';
import { productDetailOf } from './productDetail.ts';
import { withShownStock } from './shownStock.ts';
import { stockFnFor } from './stockView.ts';

export const PRODUCT_GET_TIMEOUT_MS = 2500; // a sale waits for this read
/**
 * The text names both cases: a bill that is being uploaded, which takes a moment, and a refused one, which stays in doubt until
 * somebody settles it.
 */
export const STOCK_IN_DOUBT =
  'It is not certain yet that the server has every sale of this item. Please try again in a moment, or look at Sync problems.';
/**
 * For counting a shelf. The count is booked as a difference from this stock, so the stock has to be right, and the person who
 * counts can wait.
 */
const COUNT_UPLOAD_HOLD = Object.freeze({ waitMs: 3000, maxHoldMs: 6000 });

const FROM_SERVER = Object.freeze({ ok: true, passThrough: true, kind: 'online', data: null });
/**
 * For pages that send a whole record back: another till may have changed it since the last pull, and this computer doesn't store
 * all its fields.
 */
const TO_BE_CHANGED = Object.freeze({ ...FROM_SERVER, offlineMessage: RouterText.NEEDS_INTERNET_WRITE });

export function createEntityList(deps: HandlerDeps, entity: Entity): Handler {
  return ({ query, session: { businessId } }) =>
    query.whole
      ? TO_BE_CHANGED
      : success({ data: deps.repo.list(entity, { businessId }).map((row) => screenJsonOf(deps, entity, row)) });
}

export function createEntityGet(deps: HandlerDeps, entity: Entity): Handler {
  return ({ params }) => {
    const id = idParam(params.id);
    const row = id === null ? undefined : deps.repo.getByAnyId(entity, id);
    return row && !row.deleted ? success({ data: screenJsonOf(deps, entity, row) }) : businessError(NO_DATA_FOUND);
  };
}

export function createProductList(deps: HandlerDeps): Handler {
  return ({ session: { businessId } }) => {
    const stockOf = stockFnFor(deps);
    const data = deps.repo
      .list(Entity.Product, { businessId })
      .map((row) => withShownStock(screenJsonOf(deps, Entity.Product, row), row.uuid, stockOf));
    return success({ data });
  };
}

/**
 * The server's stock contains every bill that was uploaded before it was asked, so only the bills that still wait here are added
 * to it.
 */
function withUnsentStock(deps: HandlerDeps, product: ProductRecord, askedAt: number): ProductRecord {
  const uuid = text(product.uuid);
  if (uuid === null) return product;
  try {
    // A bill was uploaded meanwhile, and the server's stock may or may not contain it. The stock of the product list is used
    // instead: it has all sales of this till, but may lack the last ones of others.
    if (deps.stockInDoubt(uploadTimeOf(deps, askedAt) + 1, Number.MAX_SAFE_INTEGER).has(uuid)) {
      const known = deps.repo.getByUuid(Entity.Product, uuid);
      if (known && !known.deleted) {
        const { stockInHand } = parseRecord(known.json);
        return withShownStock({ ...product, stockInHand, stockInDoubt: STOCK_IN_DOUBT }, uuid, deps.stockOf);
      }
    }
    const change = deps.unsentStockOf(uuid);
    return change === 0 ? product : { ...product, stockInHand: stockWith(product.stockInHand, uuid, () => change) };
  } catch (error) {
    noteLoss(error);
    return product;
  }
}

export function createProductGet(deps: HandlerDeps): Handler {
  return async ({ params, query, session: { businessId }, clock, online }) => {
    const id = idParam(params.id);
    const isCount = Boolean(query.whole) && online;
    const { startedAt, thenRelease } = isCount
      ? await holdUploads(deps, businessId, clock, COUNT_UPLOAD_HOLD)
      : withoutHold(clock);
    const withOwnSales = (product: ProductRecord) => withUnsentStock(deps, product, startedAt);
    const fromServer = {
      ...FROM_SERVER,
      merge: (reply: RouterReply) => thenRelease(() => withServerRecord(reply, 'product', withOwnSales)),
    } as const;
    if (query.whole) return { ...fromServer, ...TO_BE_CHANGED };

    const localAnswer = (): OkReply | null => {
      const row = id === null ? undefined : deps.repo.getByAnyId(Entity.Product, id);
      if (!row || row.deleted) return null;
      const product = productDetailOf(deps, screenJsonOf(deps, Entity.Product, row), businessId);
      return success({ product: withShownStock(product, row.uuid, deps.stockOf) });
    };
    const notFound = () => businessError(NO_DATA_FOUND);

    if (!online || id === null || id < 0) return localAnswer() ?? notFound();
    return {
      ...fromServer,
      timeoutMs: PRODUCT_GET_TIMEOUT_MS,
      fallback: () => localAnswer() ?? notFound(),
      merge: (reply) => fromServer.merge(reply) ?? localAnswer(),
    };
  };
}
