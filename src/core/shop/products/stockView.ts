// Computes the stock to show for each product from the pulled stock and the outbox. After months of trading, the outbox has an
// uploaded row for nearly every bill, and reading them all at each tap would block the counter. So a new bill costs the parsing
// of one payload, and a rebuild runs in steps of 15 ms between the requests.

import { Entity, type EntityRepo, type SyncStateStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import type { BillRecord, ProductRecord } from '../../../contracts/records.ts';
import type { SqlValue, StorageDriver } from '../../../contracts/storageDriver.ts';
import { linesOf } from '../../../rules/shop/billing/billParts.ts';
import {
  addMovements,
  movementsOf,
  type OrderLine,
  orderLinesOfPayload,
  rowCounts,
  type StockDeltas,
  type StockMovement,
  type StockRow,
  stockWith,
} from '../../../rules/shop/products/stockMovements.ts';
import { parse, parseRecord } from '../../../rules/values.ts';
import { IN_OPEN_STATUSES } from '../../db/openStatuses.ts';
import { MAYBE_SENT, MAYBE_THERE_THOUGH_REFUSED } from '../../db/outbox/openHeads.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export interface StockViewOptions {
  readonly driver: Pick<StorageDriver, 'all' | 'get'>;
  readonly repos: { readonly entities: Pick<EntityRepo, 'getByUuid'>; readonly syncState: Pick<SyncStateStore, 'get'> };
  /** Runs a build step in a later turn of the event loop. */
  readonly defer?: (step: () => void) => void;
  /** Delivered rows read in one build step. */
  readonly chunk?: number;
  readonly countEveryMs?: number;
  readonly log?: Log;
  /** Monotonic ms. */
  readonly now?: () => number;
}

export interface StockView {
  stockOf(product: ProductRecord, uuid?: string | null): number;
  /** By how much the bills that wait for upload change the product's stock. */
  unsentChangeOf(productUuid: string): number;
  /** Changes by product uuid. All callers share this map: never change it. */
  deltasNow(): StockDeltas;
  /**
   * The changes by bills that were uploaded before `beforeMs`: a stock that the server read at that time contains them already.
   */
  doneDeltasBefore(beforeMs: number): StockDeltas;
  /**
   * The products of bills that were being uploaded between the two times, or still are. It is unknown whether a stock that the
   * server read in between contains these bills.
   */
  onTheWay(fromMs: number, toMs: number): ReadonlySet<string>;
  /**
   * Like `onTheWay`, with the products of bills that were refused after an attempt without an answer. Not for pulls: such a bill
   * may wait for days, and a pull that kept the old stock of its products would hide what others sell and take in.
   */
  inDoubt(fromMs: number, toMs: number): ReadonlySet<string>;
  /** False while delivered rows are still being added up in background steps. */
  ready(): boolean;
}

export const STOCK_BUILD_CHUNK = 1000;
/** Rows read at once; after each page, the build step checks its time. */
export const STOCK_BUILD_PAGE = 100;
export const STOCK_BUILD_STEP_MS = 15;
const COUNT_EVERY_MS = 1000;

const STATUS_INDEX = 'ix_outbox_status';
const DONE_INDEX = 'ix_outbox_status_updated';
/** The unary plus makes SQLite use the status indexes: with the unique key, it would read every bill ever uploaded. */
const MOVES_STOCK = `+entityType IN ('${EntityType.Order}', '${EntityType.Refund}') AND +op = '${Op.Create}'`;
const ROW_COLUMNS = 'id, entityType, entityUuid, op, status, updatedAt';

type LightRow = Pick<OutboxRow, 'id' | 'status' | 'updatedAt'>;
type DoneRow = Omit<StockRow, 'payloadJson'> & { readonly id: number; readonly payloadJson: string | null };

interface OpenPart {
  readonly signature: string;
  readonly marker: number | null;
  readonly byRow: ReadonlyMap<number, { readonly version: string; readonly movements: readonly StockMovement[] }>;
  readonly deltas: StockDeltas;
}

interface DonePart {
  readonly marker: number | null;
  /** Raised by every reset, so that the merged changes of an older build are not used again. */
  readonly generation: number;
  readonly deltas: Map<string, number>;
  /** How many delivered rows of the range were read, of any type. */
  seen: number;
  /** The last row read. */
  cursor: { readonly updatedAt: number; readonly id: number };
  ready: boolean;
  building: boolean;
  /** Monotonic ms of the last row count; null until the first one after a reset. */
  countedAt: number | null;
}

const BEFORE_EVERY_ROW = Object.freeze({ updatedAt: Number.MIN_SAFE_INTEGER, id: -1 });

/** Every row that the server's stock may lack, in one statement; `doneIndex` false for a database without the range index. */
export function countingRowsSql(
  lastPullStartedAt: number | null,
  { doneIndex = true }: { readonly doneIndex?: boolean } = {},
): { readonly sql: string; readonly params: readonly SqlValue[] } {
  const isRange = lastPullStartedAt !== null;
  const moves = '+entityType IN (?, ?) AND +op = ?';
  const types = [EntityType.Order, EntityType.Refund, Op.Create];
  return {
    sql:
      `SELECT * FROM outbox INDEXED BY ${STATUS_INDEX} WHERE ${IN_OPEN_STATUSES} AND ${moves} UNION ALL ` +
      `SELECT * FROM outbox INDEXED BY ${isRange && doneIndex ? DONE_INDEX : STATUS_INDEX} ` +
      `WHERE status = 'Done'${isRange ? ' AND updatedAt >= ?' : ''} AND ${moves}`,
    params: [...types, ...(isRange ? [lastPullStartedAt] : []), ...types],
  };
}

export function createStockView(options: StockViewOptions): StockView {
  const { driver, repos, defer = setImmediate, countEveryMs = COUNT_EVERY_MS, now = () => performance.now() } = options;
  const chunk = Number.isInteger(options.chunk) && Number(options.chunk) > 0 ? Number(options.chunk) : STOCK_BUILD_CHUNK;
  const hasDoneIndex = driver.get("SELECT 1 FROM sqlite_master WHERE type = 'index' AND name = ?", [DONE_INDEX]) !== undefined;
  const doneRows = `outbox INDEXED BY ${hasDoneIndex ? DONE_INDEX : STATUS_INDEX}`;

  let open: OpenPart | null = null;
  let done: DonePart | null = null;
  let merged: { readonly key: string; readonly deltas: StockDeltas } | null = null;

  function log(event: string, data: Record<string, unknown>): void {
    try {
      options.log?.(event, data);
    } catch {
      // the stock must be computed even when logging fails
    }
  }

  function markerNow(): number | null {
    const stored = repos.syncState.get(PULL_STARTED_KEY);
    const marker = stored === undefined || stored.trim() === '' ? Number.NaN : Number(stored);
    return Number.isFinite(marker) ? marker : null;
  }

  const doneRange = (marker: number | null) =>
    marker === null ? { sql: "status = 'Done'", params: [] } : { sql: "status = 'Done' AND updatedAt >= ?", params: [marker] };

  function contributionOf(row: StockRow, marker: number | null): StockMovement[] {
    return movementsOf(row, (billUuid): readonly OrderLine[] => {
      const sale = driver.get<StockRow>(
        'SELECT status, updatedAt, payloadJson FROM outbox WHERE entityType = ? AND entityUuid = ? AND op = ?',
        [EntityType.Order, billUuid, Op.Create],
      );
      const body = sale && rowCounts(sale, marker) ? parse(sale.payloadJson) : null;
      const lines = orderLinesOfPayload(body ?? parse(repos.entities.getByUuid(Entity.SalesOrder, billUuid)?.json));
      return lines.length > 0 ? lines : linesTakenBack(row.entityUuid);
    });
  }

  /** For a refund of a sale that was made on another till and is not stored here: the refund names the goods too. */
  function linesTakenBack(refundUuid: string): readonly OrderLine[] {
    const refund: BillRecord = parseRecord(repos.entities.getByUuid(Entity.SalesOrder, refundUuid)?.json);
    return orderLinesOfPayload({
      listOrderItems: linesOf(refund).map((line) => ({ ...line, uuid: line.refundedOrderItemUUID })),
    });
  }

  function openPartOf(marker: number | null): OpenPart {
    const rows = driver.all<LightRow>(
      `SELECT id, status, updatedAt FROM outbox INDEXED BY ${STATUS_INDEX} WHERE ${IN_OPEN_STATUSES} AND ${MOVES_STOCK}`,
    );
    const signature = [marker, rows.length, ...rows.map((row) => `${row.id}:${row.status}:${row.updatedAt}`)].join('|');
    if (open?.signature === signature) return open;

    // After a new pull, the lines of a refunded bill may come from another record.
    const known = open?.marker === marker ? open.byRow : null;
    const deltas = new Map<string, number>();
    const byRow = new Map(
      rows.map(({ id, status, updatedAt }) => {
        const version = `${status}:${updatedAt}`;
        const cached = known?.get(id);
        if (cached?.version === version) return [id, cached];
        const row = driver.get<StockRow>(`SELECT ${ROW_COLUMNS}, payloadJson FROM outbox WHERE id = ?`, [id]);
        return [id, { version, movements: row ? contributionOf(row, marker) : [] }];
      }),
    );
    for (const { movements } of byRow.values()) addMovements(deltas, movements);
    open = { signature, marker, byRow, deltas };
    return open;
  }

  /** Adds the next delivered rows in the order of their upload, and returns how many there were. */
  function readDone(part: DonePart, limit: number): number {
    const { sql, params } = doneRange(part.marker);
    const rows = driver.all<DoneRow>(
      `SELECT ${ROW_COLUMNS}, CASE WHEN ${MOVES_STOCK} THEN payloadJson END AS payloadJson FROM ${doneRows} ` +
        `WHERE ${sql} AND (updatedAt, id) > (?, ?) ORDER BY updatedAt, id LIMIT ?`,
      [...params, part.cursor.updatedAt, part.cursor.id, limit],
    );
    for (const { payloadJson, ...row } of rows) {
      part.seen += 1;
      part.cursor = { updatedAt: row.updatedAt, id: row.id };
      if (payloadJson !== null) addMovements(part.deltas, contributionOf({ ...row, payloadJson }, part.marker));
    }
    return rows.length;
  }

  /** True when the last delivered row is reached. */
  function readStep(part: DonePart): boolean {
    const startedAt = now();
    const page = Math.min(STOCK_BUILD_PAGE, chunk);
    for (let read = 0; read < chunk; read += page) {
      if (readDone(part, page) < page) return true;
      if (now() - startedAt >= STOCK_BUILD_STEP_MS) return false;
    }
    return false;
  }

  function continueBuild(part: DonePart): void {
    if (part !== done || part.ready) return;
    try {
      if (!readStep(part)) {
        defer(() => continueBuild(part));
        return;
      }
      part.ready = true;
      log('stock-view-built', { rows: part.seen });
    } catch (error) {
      log('stock-view-build-failed', { message: error instanceof Error ? error.message : String(error) });
    }
    part.building = false;
  }

  function resetDone(marker: number | null): DonePart {
    const generation = (done?.generation ?? 0) + 1;
    const cursor = BEFORE_EVERY_ROW;
    done = { marker, generation, deltas: new Map(), seen: 0, cursor, ready: false, building: false, countedAt: null };
    return done;
  }

  function donePartOf(marker: number | null): DonePart {
    const part = done && done.marker === marker ? done : resetDone(marker);
    if (part.building) return part;
    if (!part.ready) {
      part.ready = readStep(part);
      if (!part.ready) {
        part.building = true;
        defer(() => continueBuild(part));
        return part;
      }
    } else if (readDone(part, chunk) === chunk) {
      return part; // many uploads at once: the next call reads the rest
    }
    const at = now();
    if (part.countedAt !== null && at - part.countedAt < countEveryMs) return part;
    part.countedAt = at;
    // Only the count reveals rows that were deleted, or that were uploaded with an older time after the clock was set back.
    const { sql, params } = doneRange(marker);
    const count = driver.get<{ n: number }>(`SELECT count(*) AS n FROM ${doneRows} WHERE ${sql}`, params)?.n;
    if (count === part.seen) return part;
    resetDone(marker);
    return donePartOf(marker);
  }

  function partsNow() {
    const marker = markerNow();
    return { waiting: openPartOf(marker), delivered: donePartOf(marker) };
  }

  function deltasNow(): StockDeltas {
    const { waiting, delivered } = partsNow();
    const { generation, seen, cursor } = delivered;
    const key = `${waiting.signature}#${generation}:${seen}:${cursor.updatedAt}:${cursor.id}`;
    if (merged?.key !== key) {
      const deltas = new Map(delivered.deltas);
      for (const [uuid, change] of waiting.deltas) deltas.set(uuid, (deltas.get(uuid) ?? 0) + change);
      merged = { key, deltas };
    }
    return merged.deltas;
  }

  /** The change for one product, without `deltasNow`: merging the two maps costs more than everything else here. */
  function changeOf(uuid: string): number {
    const { waiting, delivered } = partsNow();
    return (delivered.deltas.get(uuid) ?? 0) + (waiting.deltas.get(uuid) ?? 0);
  }

  const maybeThere =
    (openRows: string) =>
    (fromMs: number, toMs: number): ReadonlySet<string> => {
      const marker = markerNow();
      const rows = driver.all<StockRow>(
        `SELECT ${ROW_COLUMNS}, payloadJson FROM ${doneRows} WHERE status = 'Done' AND updatedAt BETWEEN ? AND ? AND ${MOVES_STOCK} ` +
          `UNION ALL SELECT ${ROW_COLUMNS}, payloadJson FROM outbox INDEXED BY ${STATUS_INDEX} ` +
          `WHERE ${IN_OPEN_STATUSES} AND ${openRows} AND ${MOVES_STOCK}`,
        [fromMs, toMs],
      );
      return new Set(rows.flatMap((row) => contributionOf(row, marker)).map(({ productUuid }) => productUuid));
    };

  return Object.freeze({
    deltasNow,
    stockOf: (product, uuid) => stockWith(product.stockInHand, uuid || product.uuid, changeOf),
    unsentChangeOf: (uuid) => openPartOf(markerNow()).deltas.get(uuid) ?? 0,

    doneDeltasBefore(beforeMs) {
      const deltas = new Map<string, number>();
      if (!Number.isFinite(beforeMs)) return deltas;
      const marker = markerNow();
      const { sql, params } = doneRange(marker);
      const rows = driver.all<StockRow>(
        `SELECT ${ROW_COLUMNS}, payloadJson FROM ${doneRows} WHERE ${sql} AND updatedAt < ? AND ${MOVES_STOCK}`,
        [...params, beforeMs],
      );
      for (const row of rows) addMovements(deltas, contributionOf(row, marker));
      return deltas;
    },

    onTheWay: maybeThere(MAYBE_SENT),
    inDoubt: maybeThere(`(${MAYBE_SENT} OR ${MAYBE_THERE_THOUGH_REFUSED})`),
    ready: () => done?.ready ?? false,
  } satisfies StockView);
}

/** One stock function for a whole list of products. */
export function stockFnFor({ stockDeltasNow }: Pick<HandlerDeps, 'stockDeltasNow'>): HandlerDeps['stockOf'] {
  const deltas = stockDeltasNow();
  return (product, uuid) => stockWith(product.stockInHand, uuid, (productUuid) => deltas.get(productUuid) ?? 0);
}
