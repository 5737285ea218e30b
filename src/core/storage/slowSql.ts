// Logs each database call that blocked the worker for a noticeable time, with its statement. Only the beginning of the statement
// is logged, never its values, so that no customer and no token gets into the log.

import type { Log } from '../../contracts/log.ts';
import type { SqlParams, StorageDriver } from '../../contracts/storageDriver.ts';

export interface SlowSqlOptions {
  readonly thresholdMs?: number;
  /** Monotonic milliseconds. */
  readonly now?: () => number;
}

export const SLOW_SQL_MS = 100;
const HEAD_LENGTH = 80; // characters; enough to find the statement in the code

const TIMED = Symbol('timed driver'); // so that a driver is never wrapped twice

const headOf = (sql: string) => String(sql).replace(/\s+/g, ' ').trim().slice(0, HEAD_LENGTH);

export function withSlowSqlLog(driver: StorageDriver, log: Log, options: SlowSqlOptions = {}): StorageDriver {
  if (TIMED in driver) return driver;
  const { thresholdMs = SLOW_SQL_MS, now = () => performance.now() } = options;
  let openTransactions = 0;

  function timed<T>(kind: string, sql: string, call: () => T): T {
    const startedAt = now();
    try {
      return call();
    } finally {
      const ms = now() - startedAt;
      if (ms > thresholdMs) report({ kind, ms: Math.round(ms), sql: headOf(sql), inTx: openTransactions > 0 });
    }
  }

  function report(line: Readonly<Record<string, unknown>>): void {
    try {
      log('slow-sql', line);
    } catch {
      // a log that fails must not fail the bill
    }
  }

  function transaction<T>(fn: () => T): T {
    const counted = () =>
      driver.transaction(() => {
        openTransactions += 1;
        try {
          return fn();
        } finally {
          openTransactions -= 1;
        }
      });
    return openTransactions > 0 ? counted() : timed('transaction', 'BEGIN IMMEDIATE ... COMMIT', counted);
  }

  return Object.freeze({
    [TIMED]: true,
    file: driver.file,
    exec: (sql: string) => timed('exec', sql, () => driver.exec(sql)),
    run: (sql: string, params?: SqlParams) => timed('run', sql, () => driver.run(sql, params)),
    get: <T>(sql: string, params?: SqlParams) => timed('get', sql, () => driver.get<T>(sql, params)),
    all: <T>(sql: string, params?: SqlParams) => timed('all', sql, () => driver.all<T>(sql, params)),
    transaction,
    maintenanceSpec: () => driver.maintenanceSpec(),
    close: () => driver.close(),
  });
}
