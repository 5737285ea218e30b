// Computes the shown stock of one product from the whole outbox: the simple form of what the stock view updates step by step. The
// rows are read once for each change of the outbox, not once for each product.

import { Entity, type EntityRepo, type SyncStateStore } from '../../../contracts/entities.ts';
import { EntityType } from '../../../contracts/outbox.ts';
import type { ProductRecord } from '../../../contracts/records.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { orderLinesOfPayload, type StockRow, shownStock } from '../../../rules/shop/products/stockMovements.ts';
import { parse } from '../../../rules/values.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';

export interface StockRepositories {
  readonly entities: Pick<EntityRepo, 'getByUuid'>;
  readonly syncState: Pick<SyncStateStore, 'get'>;
}

const BILL_ROWS = `FROM outbox WHERE entityType IN ('${EntityType.Order}', '${EntityType.Refund}')`;
const VERSION = `SELECT count(*) || '|' || COALESCE(MAX(updatedAt), 0) || '|' || COALESCE(MAX(id), 0) AS version ${BILL_ROWS}`;

export function createStockOf(
  driver: Pick<StorageDriver, 'get' | 'all'>,
  { entities, syncState }: StockRepositories,
): (product: ProductRecord, uuid?: string) => number {
  let known: { readonly version: string | undefined; readonly rows: readonly StockRow[] } | null = null;

  function billRows(): readonly StockRow[] {
    const version = driver.get<{ version: string }>(VERSION)?.version;
    if (known?.version !== version) known = { version, rows: driver.all<StockRow>(`SELECT * ${BILL_ROWS}`) };
    return known?.rows ?? [];
  }

  return (product, uuid) => {
    const startedAt = Number(syncState.get(PULL_STARTED_KEY) || Number.NaN);
    return shownStock({ ...product, uuid: uuid || product.uuid }, billRows(), {
      lastPullStartedAt: Number.isFinite(startedAt) ? startedAt : null,
      orderLinesOf: (billUuid) => orderLinesOfPayload(parse(entities.getByUuid(Entity.SalesOrder, billUuid)?.json)),
    });
  };
}
