// The program's one log. Every event of the data worker passes through the main thread, which also carries the pages'
// messages: so `write` only queues, and scrubbing, JSON and disk come later, in slices of a few milliseconds.

import type { Timers } from '../../contracts/clock.ts';
import { recordOf } from '../../rules/values.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { createLogFiles, type LogFileSystem } from './logFiles.ts';
import { scrub, scrubString } from './scrub.ts';

export interface RotatingLogDeps {
  readonly dir: string;
  readonly fs?: LogFileSystem;
  readonly now?: () => number;
  readonly maxBytes?: number;
  /** Files kept, the current one included. */
  readonly files?: number;
  readonly timers?: Timers;
  readonly maxPending?: number;
  readonly linesPerTurn?: number;
}

export interface LogStats {
  readonly pending: number;
  /** Lines dropped since the log last reported dropped lines. */
  readonly dropped: number;
  /** Bytes of the current file; -1 while unknown. */
  readonly size: number;
}

export interface RotatingLog {
  readonly file: string;
  write(event: string, data?: Readonly<Record<string, unknown>>): void;
  /** Resolves when everything queued so far is written. */
  flush(): Promise<void>;
  /** Writes the whole queue synchronously, for the moment before the program ends. */
  flushSync(): void;
  close(): Promise<void>;
  stats(): LogStats;
}

interface Entry {
  readonly at: number;
  readonly event: string;
  readonly data: Readonly<Record<string, unknown>> | undefined;
}

export const LOG_FILE_NAME = 'zelmar-desktop.log';
export const LOG_MAX_BYTES = 2 * 1024 * 1024;
export const LOG_FILES = 5;
export const MAX_PENDING_LINES = 5_000;
export const LINES_PER_TURN = 100;
export const SLICE_BUDGET_MS = 8; // half a frame: a slow computer gets smaller slices, not longer ones

const FLUSH_DELAY_MS = 1_000;
const FLUSH_LINES = 200; // about 64 kB
const EVENT_LENGTH = 80; // characters
const LINE_LENGTH = 4_096;
const CUT_LENGTH = 4_076;
const CUT_MARK = '...","cut":true}';

function lineOf({ at, event, data }: Entry): string {
  const t = new Date(at).toISOString();
  const ev = scrubString(String(event).slice(0, EVENT_LENGTH));
  let json: string;
  try {
    const fields = scrub(data);
    json = JSON.stringify({ t, ev, ...recordOf(fields) });
  } catch {
    json = JSON.stringify({ t, ev, note: 'unserialisable' });
  }
  return `${json.length > LINE_LENGTH ? json.slice(0, CUT_LENGTH) + CUT_MARK : json}\n`;
}

const nextTurn = () => new Promise<void>((resolve) => setImmediate(resolve));

export function createRotatingLog(deps: RotatingLogDeps): RotatingLog {
  const { dir, fs, now = Date.now, maxBytes = LOG_MAX_BYTES, timers = backgroundTimers } = deps;
  const count = Math.max(2, deps.files ?? LOG_FILES);
  const maxPending = Math.max(10, deps.maxPending ?? MAX_PENDING_LINES);
  const linesPerTurn = Math.max(1, deps.linesPerTurn ?? LINES_PER_TURN);
  const files = createLogFiles({ dir, name: LOG_FILE_NAME, fs, maxBytes, count });

  let queue: Entry[] = [];
  let dropped = 0;
  let timer: unknown = null;
  let flushes: Promise<void> = Promise.resolve(); // one runs at a time
  let closed = false;

  function cancelTimer(): void {
    if (timer !== null) timers.clearTimeout(timer);
    timer = null;
  }

  function takeSlice(maxLines: number, budgetMs: number): string[] {
    const startedAt = performance.now();
    const lines: string[] = [];
    for (const entry of queue) {
      lines.push(lineOf(entry));
      if (lines.length >= maxLines || performance.now() - startedAt >= budgetMs) break;
    }
    queue = queue.slice(lines.length);
    if (queue.length === 0 && dropped > 0) {
      const data = { lines: dropped, note: 'too many log lines at once; these were not written' };
      lines.push(lineOf({ at: now(), event: 'log.dropped', data }));
      dropped = 0;
    }
    return lines;
  }

  const hasWork = () => queue.length > 0 || dropped > 0;

  async function flushInSlices(): Promise<void> {
    cancelTimer();
    if (!hasWork()) return;
    try {
      await files.makeFolder();
    } catch {
      queue = []; // without its folder the log must not grow in memory instead
      dropped = 0;
      return;
    }
    while (hasWork()) {
      await files.write(takeSlice(linesPerTurn, SLICE_BUDGET_MS)).catch(() => {}); // this slice is lost; the next one is tried
      if (queue.length > 0) await nextTurn();
    }
  }

  function flush(): Promise<void> {
    flushes = flushes.then(flushInSlices);
    return flushes;
  }

  return Object.freeze({
    file: files.file,

    write(event, data) {
      if (closed) return;
      if (queue.length >= maxPending) {
        dropped += 1;
        return;
      }
      queue.push({ at: now(), event, data });
      if (queue.length >= FLUSH_LINES) flush();
      else timer ??= timers.setTimeout(flush, FLUSH_DELAY_MS);
    },

    flush,

    flushSync() {
      cancelTimer();
      if (!hasWork()) return;
      try {
        files.makeFolderNow();
        files.writeNow(takeSlice(Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY));
      } catch {
        // the program ends; there is nobody left to tell
      }
    },

    async close() {
      await flush();
      closed = true;
    },

    stats: () => ({ pending: queue.length, dropped, size: files.size() }),
  } satisfies RotatingLog);
}
