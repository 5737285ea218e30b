// Corrects the stock of pulled products. This till's delivered bills are already taken off the server's stock, but the screens
// take off all that was delivered since the last full pull, and would count those bills twice; so they are added back here. Once
// a full pull is complete, the screens count from it, and what was added back is removed in the same transaction: the stock shown
// is right before, during and after the pull.

import { Entity } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { roundQuantity } from '../../../rules/rounding.ts';
import type { StockDeltas } from '../../../rules/shop/products/stockMovements.ts';
import { isRecord, type JsonRecord, parseRecord } from '../../../rules/values.ts';
import type { EntityRepository } from '../../db/records/entityRepo.ts';
import { errorTextOf } from '../../errorCode.ts';
import { quietly } from '../../quietly.ts';
import { readNumber } from './pullMap.ts';

export interface PulledStockDeps {
  readonly entities: Pick<EntityRepository, 'getByUuid' | 'updateJson'>;
  /** Product uuid to the stock change of the bills delivered since the last full pull and before the given time. */
  readonly stockBase?: (beforeMs: number) => StockDeltas;
  /** Products whose stock the server may have read with or without this till's latest bills. */
  readonly stockInDoubt?: (fromMs: number, toMs: number) => ReadonlySet<string>;
  readonly log: Log;
}

export interface StockTimes {
  readonly businessId: number | null;
  /** Local times: when the server was asked, and by when it had read the data of its answer. */
  readonly startedAt?: number | null;
  readonly readBy?: number;
}

export interface PulledStock {
  ofChanges(products: readonly unknown[], times: StockTimes): readonly unknown[];
  ofSnapshot(products: readonly unknown[], times: StockTimes): readonly unknown[];
  /** Applies a stock movement that was made here; the server's answer to an earlier request lacks it. */
  move(uuid: string, change: number, at: number): void;
  /** After the clock was put back: a correction must not pass for newer than the pull that begins now. */
  forgetFuture(now: number): void;
  /** Called right before some of a snapshot's products are written: a stock that was moved here since the request is kept. */
  asMoved(products: readonly unknown[], times: StockTimes): readonly unknown[];
  /** Removes what was added back to the last snapshot. Has to run in one transaction with the new time of the last full pull. */
  settle(): void;
}

const NO_CHANGES: StockDeltas = new Map();
const uuidOf = (product: JsonRecord) => String(product.uuid).trim();

function withStockChange(product: JsonRecord, change: number): JsonRecord {
  const stock = readNumber(product.stockInHand);
  return change === 0 || stock === null ? product : { ...product, stockInHand: roundQuantity(stock + change) };
}

export function createPulledStock({ entities, stockBase, stockInDoubt, log }: PulledStockDeps): PulledStock {
  let addedBack = NO_CHANGES; // to the last snapshot
  const movedAt = new Map<string, number>(); // by the product's uuid

  function deliveredBefore(startedAt: number | null | undefined): StockDeltas {
    if (!stockBase || typeof startedAt !== 'number' || !Number.isFinite(startedAt)) return NO_CHANGES;
    try {
      return stockBase(startedAt);
    } catch (error) {
      // A wrong stock until the next full pull is better than no pull.
      log('pull-stock-not-netted', { message: errorTextOf(error) });
      return NO_CHANGES;
    }
  }

  function netOfDelivered(
    products: readonly unknown[],
    delivered: StockDeltas,
    { businessId, startedAt, readBy }: StockTimes,
  ): readonly unknown[] {
    const inDoubt = startedAt == null || readBy === undefined ? null : quietly(() => stockInDoubt?.(startedAt, readBy));
    if (delivered.size === 0 && !inDoubt?.size) return products;
    return products.map((product) => {
      if (!isRecord(product)) return product;
      // A product in doubt keeps the stock that it has here, which is exact together with all bills since.
      const ours = inDoubt?.has(uuidOf(product)) ? withKnownStock(product, businessId) : null;
      return ours ?? withStockChange(product, -(delivered.get(uuidOf(product)) ?? 0));
    });
  }

  function withKnownStock(product: JsonRecord, businessId: number | null): JsonRecord | null {
    const known = entities.getByUuid(Entity.Product, uuidOf(product));
    const isOurs = known && known.deleted === 0 && known.businessId === businessId;
    return isOurs ? { ...product, stockInHand: parseRecord(known.json).stockInHand } : null;
  }

  function asMoved(products: readonly unknown[], { businessId, startedAt }: StockTimes): readonly unknown[] {
    if (startedAt == null || movedAt.size === 0) return products;
    const isMoved = (product: JsonRecord) => (movedAt.get(uuidOf(product)) ?? Number.NEGATIVE_INFINITY) >= startedAt;
    return products.map((product) => (isRecord(product) && isMoved(product) && withKnownStock(product, businessId)) || product);
  }

  return Object.freeze({
    ofChanges: (products, times) =>
      products.length === 0 ? products : asMoved(netOfDelivered(products, deliveredBefore(times.startedAt), times), times),

    ofSnapshot(products, times) {
      addedBack = deliveredBefore(times.startedAt);
      return netOfDelivered(products, addedBack, times);
    },

    move(uuid, change, at) {
      movedAt.set(uuid, at);
      entities.updateJson(Entity.Product, uuid, (product) => withStockChange(product, change));
    },

    forgetFuture(now) {
      for (const [uuid, at] of movedAt) if (at > now) movedAt.delete(uuid);
    },

    asMoved,

    settle() {
      for (const [uuid, change] of addedBack) {
        entities.updateJson(Entity.Product, uuid, (product) => withStockChange(product, change));
      }
      addedBack = NO_CHANGES;
    },
  } satisfies PulledStock);
}
