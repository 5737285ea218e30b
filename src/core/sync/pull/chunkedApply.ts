// Writes a full snapshot in chunks: in a big shop it takes seconds, and no bill may wait that long. Each chunk is one short
// transaction, on the maintenance thread if possible, and the cashier's requests go first in between. A crash leaves whole rows,
// some old and some new; the next start pulls everything again.

import { setTimeout as sleepFor } from 'node:timers/promises';
import type { Log } from '../../../contracts/log.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { errorTextOf } from '../../errorCode.ts';
import type { PullChunkAnswer, PullChunkJob, PullChunkReport } from './pullChunk.ts';
import { ENTITY_SPECS } from './pullMap.ts';
import { addCounts, type EntityReport, emptyCounts, type GonePage, type ServerRows, type Writing } from './serverRows.ts';

export type ChunkWriter = (job: PullChunkJob) => Promise<PullChunkAnswer>;

export interface ChunkedApplyDeps {
  readonly rows: Pick<ServerRows, 'gonePage'>;
  /** One chunk in one transaction on this connection. */
  readonly writeChunk: (job: PullChunkJob) => PullChunkReport;
  /** The same on the maintenance thread. */
  readonly chunkWriter?: ChunkWriter;
  readonly checkpoint?: () => Promise<unknown>;
  readonly log: Log;
  /** Monotonic ms. */
  readonly now?: () => number;
  readonly sleep?: (ms: number) => Promise<unknown>;
}

export interface ChunkedApply {
  readonly businessId: number | null;
  readonly startedAt: number | null;
  readonly chunkRows: number;
  readonly pause: () => Promise<unknown>;
  /** Puts changes that were made here since the snapshot was requested into its rows, right before they are written. */
  readonly asOfNow: (collection: string, items: readonly unknown[]) => readonly unknown[];
}

export interface ChunkedResult {
  readonly entities: Record<string, EntityReport>;
  /** How many records were protected when the last chunk was written; null when there was none. */
  readonly protectedCount: number | null;
}

type Collection = Pick<Writing, 'spec' | 'counts' | 'seen'>;
type TimedReport = PullChunkReport & { readonly ms: number };

export const CHUNK_ROWS = 200; // at about 0.2 ms a row, far below a delay that one can feel
const CHUNK_TARGET_MS = 25;
const CHUNK_MIN_ROWS = 10;
const THREAD_FIRST_CHUNK = 25;
const CHECKPOINT_EVERY = 2;
const RETRY_WAIT_MS = 250; // a bill had the write lock, or the till was not quiet
const ERROR_TEXT_MAX = 120;

const failed = (error: unknown): PullChunkAnswer => ({
  ran: false,
  reason: 'error',
  message: errorTextOf(error),
});

/** Halves after a slow chunk, doubles after a quick one. */
function nextChunkSize(size: number, ms: number, largest: number): number {
  if (ms > CHUNK_TARGET_MS) return Math.max(Math.floor(size / 2), Math.min(CHUNK_MIN_ROWS, largest));
  return ms < CHUNK_TARGET_MS / 3 ? Math.min(size * 2, largest) : size;
}

export function createChunkedApply(deps: ChunkedApplyDeps) {
  const { rows, writeChunk, checkpoint, log, now = () => performance.now(), sleep = sleepFor } = deps;

  return async (data: JsonRecord, options: ChunkedApply): Promise<ChunkedResult> => {
    const { businessId, startedAt, pause } = options;
    const largest = Math.max(1, Math.trunc(options.chunkRows));
    let thread = deps.chunkWriter; // undefined for the rest of this snapshot once it has failed
    let size = thread ? Math.min(largest, THREAD_FIRST_CHUNK) : largest;
    let commits = 0;
    let protectedCount: number | null = null;

    function writeHere(job: PullChunkJob): TimedReport {
      const beganAt = now();
      const report = writeChunk(job);
      return { ...report, ms: now() - beganAt };
    }

    async function writePart(job: PullChunkJob): Promise<TimedReport> {
      while (thread) {
        const answer = await thread(job).catch(failed);
        if (answer.ran) return answer;
        if (answer.reason === 'error' || answer.reason === 'closed') {
          log('pull-chunk-thread-failed', { reason: answer.reason, message: (answer.message ?? '').slice(0, ERROR_TEXT_MAX) });
          thread = undefined;
        } else {
          await sleep(RETRY_WAIT_MS);
          await pause();
        }
      }
      return writeHere(job);
    }

    async function writeAll(
      { spec, counts, seen }: Collection,
      op: PullChunkJob['op'],
      items: readonly unknown[],
    ): Promise<void> {
      let from = 0;
      while (from < items.length) {
        // The uuids of gone rows were read right after a pause: their first chunk needs none of its own.
        if (op === 'upsert' || from > 0) await pause();
        const part = options.asOfNow(spec.name, items.slice(from, from + size));
        from += part.length;
        const chunk = await writePart({ op, entity: spec.name, items: part, businessId, startedAt });
        addCounts(counts, chunk.rep);
        for (const key of chunk.keys) seen.add(key);
        protectedCount = chunk.protectedCount;
        size = nextChunkSize(size, chunk.ms, largest);
        commits += 1;
        if (commits % CHECKPOINT_EVERY === 0) await checkpoint?.();
      }
    }

    const entities: Record<string, EntityReport> = {};
    for (const spec of ENTITY_SPECS) {
      const items = data[spec.name];
      if (!Array.isArray(items)) continue;
      const collection: Collection = { spec, counts: emptyCounts(), seen: new Set() };
      await writeAll(collection, 'upsert', items);
      const gone: string[] = [];
      for (let from: number | null = 0; from !== null; ) {
        await pause();
        const page: GonePage = rows.gonePage({ ...collection, businessId }, from);
        gone.push(...page.uuids);
        from = page.next;
      }
      await writeAll(collection, 'gone', gone);
      entities[spec.name] = collection.counts;
    }
    return { entities, protectedCount };
  };
}
