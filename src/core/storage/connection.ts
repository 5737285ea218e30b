// Implements `StorageDriver` on one SQLite connection, encrypted or plain. Preparing a statement costs more than running it, so
// prepared ones are kept. A transaction takes the write lock at its start: the worker and the maintenance thread then wait for
// each other there, and never fail half-way.

import type { MaintenanceSpec, RunResult, SqlParams, StorageDriver } from '../../contracts/storageDriver.ts';

/** The part of the SQLite library that is used here; Node's module resolution doesn't find the library's own declarations. */
export interface Connection {
  readonly inTransaction: boolean;
  prepare(sql: string): Statement;
  exec(sql: string): unknown;
  pragma(text: string): unknown;
  close(): unknown;
}

export interface Statement {
  run(...params: unknown[]): { readonly changes: number; readonly lastInsertRowid: number | bigint };
  get(...params: unknown[]): unknown;
  all(...params: unknown[]): unknown[];
}

export type ConnectionConstructor = new (file: string) => Connection;

export const MEMORY_DB = ':memory:';

const JOURNAL_MODE = 'journal_mode=WAL';

/** In the order in which every driver applies them when it opens. */
export const PRAGMAS: readonly string[] = Object.freeze([
  JOURNAL_MODE,
  'synchronous=FULL',
  'foreign_keys=ON',
  'temp_store=MEMORY',
  'busy_timeout=5000', // ms
  'cache_size=-65536', // 64 MiB; with less, each search and each receipts page decrypts tens of megabytes anew
]);

const STATEMENT_CACHE_SIZE = 256; // more than the number of distinct statements of a working day

export function applyPragmas(connection: Connection, file: string): void {
  for (const pragma of PRAGMAS) {
    if (file === MEMORY_DB && pragma === JOURNAL_MODE) continue;
    connection.pragma(pragma);
  }
}

function isAwaitable(value: unknown): boolean {
  return typeof value === 'object' && value !== null && 'then' in value && typeof value.then === 'function';
}

export function wrapConnection(connection: Connection, file: string, spec: MaintenanceSpec | undefined): StorageDriver {
  const statements = new Map<string, Statement>();
  let closed = false;
  let depth = 0;
  let savepoints = 0;
  // Set when SQLite has ended the running transaction by itself, as it does on a full disk. A caller that caught the error and
  // went on would commit each further write separately, so every further call in this transaction throws the same error.
  let lost: { readonly error: unknown } | null = null;

  function attempt<T>(work: () => T): T {
    if (lost) throw lost.error;
    try {
      return work();
    } catch (error) {
      if (depth > 0 && !connection.inTransaction) lost = { error };
      throw error;
    }
  }

  function prepared(sql: string) {
    const known = statements.get(sql);
    if (known) return known;
    const statement = connection.prepare(sql);
    if (statements.size >= STATEMENT_CACHE_SIZE) {
      const oldest = statements.keys().next();
      if (!oldest.done) statements.delete(oldest.value);
    }
    statements.set(sql, statement);
    return statement;
  }

  const bound = (params: SqlParams): unknown[] => (params ? [params] : []);

  function undo(savepoint: string | null): void {
    if (!connection.inTransaction) return;
    connection.exec(savepoint ? `ROLLBACK TO ${savepoint}; RELEASE ${savepoint}` : 'ROLLBACK');
  }

  function transaction<T>(fn: () => T): T {
    let savepoint: string | null = null;
    if (depth > 0) {
      savepoints += 1;
      savepoint = `sp_${savepoints}`;
    }
    attempt(() => connection.exec(savepoint ? `SAVEPOINT ${savepoint}` : 'BEGIN IMMEDIATE'));
    depth += 1;
    try {
      const result = fn();
      if (isAwaitable(result)) throw new TypeError('transaction(fn): fn must be synchronous');
      attempt(() => connection.exec(savepoint ? `RELEASE ${savepoint}` : 'COMMIT'));
      return result;
    } catch (error) {
      undo(savepoint);
      throw error;
    } finally {
      depth -= 1;
      if (depth === 0) lost = null;
    }
  }

  return Object.freeze({
    file,
    exec(sql: string): void {
      attempt(() => connection.exec(sql));
    },
    run(sql: string, params?: SqlParams): RunResult {
      return attempt(() => {
        const { changes, lastInsertRowid } = prepared(sql).run(...bound(params));
        return { changes, lastInsertRowid: Number(lastInsertRowid) };
      });
    },
    get<T>(sql: string, params?: SqlParams): T | undefined {
      return attempt(() => prepared(sql).get(...bound(params))) as T | undefined;
    },
    all<T>(sql: string, params?: SqlParams): T[] {
      return attempt(() => prepared(sql).all(...bound(params))) as T[];
    },
    transaction,
    maintenanceSpec: () => (closed ? undefined : spec),
    close(): void {
      if (closed) return;
      closed = true;
      statements.clear();
      connection.close();
    },
  });
}
