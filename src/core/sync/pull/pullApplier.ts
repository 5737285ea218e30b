// Writes pulled data into the account's tables. A record that was changed at this counter is neither overwritten nor deleted
// unless the server's answer is known to contain the change. A collection that is missing in the answer leaves its table as it
// is; an empty one means that the server has no rows.

import { setImmediate as nextTurn } from 'node:timers/promises';
import type { IdMap, KvStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { isRecord, type JsonRecord, parse, recordsOf } from '../../../rules/values.ts';
import { snapshotKey } from '../../db/pullSnapshots.ts';
import type { EntityRepository } from '../../db/records/entityRepo.ts';
import { CASH_CATEGORIES_KEY } from '../uploads/sendTimeResolver.ts';
import { CHUNK_ROWS, type ChunkedApplyDeps, type ChunkWriter, createChunkedApply } from './chunkedApply.ts';
import { forgetFutureStamps } from './futureStamps.ts';
import type { PullChunkJob, PullChunkReport } from './pullChunk.ts';
import { createPulledStock, type PulledStockDeps } from './pulledStock.ts';
import { deltaOf, ENTITY_SPECS, posInt, readNumber, SNAPSHOT_COLLECTIONS } from './pullMap.ts';
import {
  createServerRows,
  type EntityReport,
  emptyCounts,
  type GonePage,
  type ServerRowsDeps,
  type Writing,
} from './serverRows.ts';

export interface PullApplierDeps extends Pick<PulledStockDeps, 'stockBase' | 'stockInDoubt'> {
  readonly driver: StorageDriver;
  readonly repos: {
    readonly entities: ServerRowsDeps['entities'] & Pick<EntityRepository, 'updateJson'>;
    readonly kv: Pick<KvStore, 'get' | 'set'>;
    readonly idMap: Pick<IdMap, 'serverIdOf' | 'put'>;
  };
  readonly log?: Log;
  /** Before each chunk; without it one turn of the event loop, so that a waiting sale goes first. */
  readonly pause?: () => Promise<unknown>;
  /** Keeps the write-ahead log short; without it nothing is checkpointed here. */
  readonly checkpoint?: ChunkedApplyDeps['checkpoint'];
  /** The maintenance thread; without it every chunk is written on this connection. */
  readonly chunkWriter?: ChunkWriter;
  readonly now?: ChunkedApplyDeps['now'];
  readonly sleep?: ChunkedApplyDeps['sleep'];
}

export interface ApplyOptions {
  readonly businessId: number | null;
  /** Local wall-clock time at which the request began. */
  readonly startedAt?: number | null;
  /** Local wall-clock time by which the server had read the data of its answer. */
  readonly readBy?: number;
}

export interface ChunkedOptions extends ApplyOptions {
  readonly chunked: true;
  readonly chunkRows?: number;
  readonly pause?: () => Promise<unknown>;
}

export interface ApplyReport {
  readonly kind: 'full' | 'delta';
  /** By the server's name of the collection; only collections that the answer contained. */
  readonly entities: Readonly<Record<string, EntityReport>>;
  readonly snapshots: readonly string[];
  readonly protectedCount: number;
}

export interface PullApplier {
  /** Called before a pull is sent: times in the future would make earlier changes pass for newer than the pull. */
  forgetFuture(now: number): void;
  protectedSet(startedAt?: number | null): Set<string>;
  applyFull(data: unknown, options: ChunkedOptions): Promise<ApplyReport>;
  applyFull(data: unknown, options: ApplyOptions): ApplyReport;
  applyChanges(changes: unknown, options: ApplyOptions): ApplyReport;
  /** Stores the settings that the server had at `now`. A pull that began earlier has older ones, and leaves these. */
  keepSettings(settings: readonly JsonRecord[], businessId: number | null, now: number): void;
  /** Applies a stock movement that was made here, before the server's new stock can be read back. */
  moveStock(uuid: string, change: number, at: number): void;
  /**
   * Removes from the last chunked snapshot what was added back to its stock. Has to run in one transaction with the new time of
   * the last full pull: from then on, the screens no longer subtract the bills before it.
   */
  settleStock(): void;
  /** One chunk of a full snapshot in one transaction; the maintenance thread calls it on its own connection. */
  writeChunk(job: PullChunkJob): PullChunkReport;
  /** A collection that is kept whole; undefined when it was never pulled or can't be read. */
  snapshot(businessId: number | null, name: string): unknown;
}

const SETTINGS_READ_KEY = 'settings.readAt';

/** For the upload of cash movements; the id may have any of three names. */
const cashCategoriesOf = (categories: readonly unknown[]) =>
  recordsOf(categories).flatMap(({ id, categoryId, expensesCategoryId, type }) => {
    const known = posInt(id ?? categoryId ?? expensesCategoryId);
    return known === null ? [] : [{ id: known, type: readNumber(type) ?? 0 }];
  });

function requireRecord(value: unknown, message: string): JsonRecord {
  if (!isRecord(value)) throw new TypeError(message);
  return value;
}

export function createPullApplier(deps: PullApplierDeps): PullApplier {
  const { driver, repos, log = () => {} } = deps;
  if (!driver || !repos?.entities || !repos.kv) throw new TypeError('createPullApplier: driver and repos are required');
  const { kv, entities, idMap } = repos;
  const rows = createServerRows({ driver, entities, idMap, log });
  const { protectedSet } = rows;
  const stock = createPulledStock({ ...deps, entities, log });

  const hasNewer = (entity: string, startedAt: number | null): boolean =>
    entity === 'setting' && startedAt !== null && Number(kv.get(SETTINGS_READ_KEY) ?? 0) > startedAt;

  function writeChunk({ op, entity, items, businessId = null, startedAt = null }: PullChunkJob): PullChunkReport {
    const spec = ENTITY_SPECS.find(({ name }) => name === entity);
    if (!spec) throw new TypeError(`writeChunk: unknown entity ${entity}`);
    if (op !== 'upsert' && op !== 'gone') throw new TypeError('writeChunk: op must be upsert or gone');
    const list = Array.isArray(items) ? items : [];
    return driver.transaction(() => {
      // Read anew for each chunk: what was sold or edited since the last one is protected too.
      const protectedUuids = protectedSet(startedAt);
      const writing: Writing = { spec, businessId, startedAt, protectedUuids, counts: emptyCounts(), seen: new Set() };
      if (hasNewer(entity, startedAt)) log('pull-settings-older', {});
      else if (op === 'upsert') rows.upsert(writing, list);
      else rows.markGone(writing, list);
      return { rep: writing.counts, keys: [...writing.seen], protectedCount: protectedUuids.size };
    });
  }

  const applyChunks = createChunkedApply({ ...deps, rows, writeChunk, log });

  function writeSnapshots(data: JsonRecord, businessId: number | null): string[] {
    const names = SNAPSHOT_COLLECTIONS.filter((name) => data[name] !== undefined);
    for (const name of names) kv.set(snapshotKey(businessId, name), JSON.stringify(data[name]));
    const categories = data.expensesCategory;
    if (Array.isArray(categories)) kv.set(CASH_CATEGORIES_KEY, JSON.stringify(cashCategoriesOf(categories)));
    return names;
  }

  async function applyFullChunked(snapshot: JsonRecord, options: ChunkedOptions): Promise<ApplyReport> {
    const { businessId, startedAt = null, chunkRows = CHUNK_ROWS, pause = deps.pause ?? nextTurn } = options;
    const { product } = snapshot;
    const products = stock.ofSnapshot(Array.isArray(product) ? product : [], options);
    const data = Array.isArray(product) ? { ...snapshot, product: products } : snapshot;
    const protectedAtStart = protectedSet(startedAt).size;
    const knownStart = Number.isFinite(startedAt) ? startedAt : null;
    const { entities: reports, protectedCount } = await applyChunks(data, {
      businessId,
      startedAt: knownStart,
      chunkRows,
      pause,
      asOfNow: (name, items) => (name === 'product' ? stock.asMoved(items, options) : items),
    });
    await pause();
    const snapshots = driver.transaction(() => writeSnapshots(data, businessId));
    return { kind: 'full', entities: reports, snapshots, protectedCount: protectedCount ?? protectedAtStart };
  }

  /** Calls `write` for each collection, inside the caller's transaction, and reports those for which it returns true. */
  function applyAtOnce({ businessId, startedAt = null }: ApplyOptions, write: (writing: Writing) => boolean) {
    const protectedUuids = protectedSet(startedAt);
    const reports: Record<string, EntityReport> = {};
    for (const spec of ENTITY_SPECS) {
      const writing: Writing = { spec, businessId, startedAt, protectedUuids, counts: emptyCounts(), seen: new Set() };
      if (write(writing)) reports[spec.name] = writing.counts;
    }
    return { entities: reports, protectedCount: protectedUuids.size };
  }

  function applyFull(data: unknown, options: ChunkedOptions): Promise<ApplyReport>;
  function applyFull(data: unknown, options: ApplyOptions): ApplyReport;
  function applyFull(data: unknown, options: ApplyOptions | ChunkedOptions): ApplyReport | Promise<ApplyReport> {
    const collections = requireRecord(data, 'applyFull: snapshot data must be an object');
    if ('chunked' in options && options.chunked) return applyFullChunked(collections, options);
    return driver.transaction(() => {
      const written = applyAtOnce(options, (writing) => {
        const list = collections[writing.spec.name];
        if (!Array.isArray(list) || hasNewer(writing.spec.name, writing.startedAt)) return false;
        rows.upsert(writing, list);
        for (let from: number | null = 0; from !== null; ) {
          const page: GonePage = rows.gonePage(writing, from);
          rows.markGone(writing, page.uuids);
          from = page.next;
        }
        return true;
      });
      return { kind: 'full', ...written, snapshots: writeSnapshots(collections, options.businessId) };
    });
  }

  function applyChanges(changes: unknown, options: ApplyOptions): ApplyReport {
    const collections = requireRecord(changes, 'applyChanges: delta data must be an object');
    return driver.transaction(() => {
      const written = applyAtOnce(options, (writing) => {
        const { name } = writing.spec;
        const delta = deltaOf(collections[name]);
        if (!delta || delta.upsert.length + delta.delete.length === 0 || hasNewer(name, writing.startedAt)) return false;
        rows.upsert(writing, name === 'product' ? stock.ofChanges(delta.upsert, options) : delta.upsert);
        rows.deleteByServerId(writing, delta.delete);
        return true;
      });
      return { kind: 'delta', ...written, snapshots: [] };
    });
  }

  return Object.freeze({
    forgetFuture(now) {
      forgetFutureStamps(driver, now);
      stock.forgetFuture(now);
      if (Number(kv.get(SETTINGS_READ_KEY) ?? 0) > now) kv.set(SETTINGS_READ_KEY, '0');
    },
    protectedSet,
    applyFull,
    writeChunk,
    applyChanges,

    keepSettings(settings, businessId, now) {
      kv.set(SETTINGS_READ_KEY, String(now));
      applyChanges({ setting: settings }, { businessId });
    },

    moveStock: stock.move,
    settleStock: stock.settle,

    snapshot(businessId, name) {
      return parse(kv.get(snapshotKey(businessId, name)) ?? null) ?? undefined;
    },
  } satisfies PullApplier);
}
