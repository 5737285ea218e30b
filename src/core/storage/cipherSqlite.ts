// Opens an account's encrypted database: SQLCipher 4 format with the account's raw 32-byte key, so that any SQLCipher 4 tool
// opens a copy of it. After the program was killed, its old process may hold the file for a few seconds: opening is then retried
// for 10 s instead of frightening the cashier with "data locked".

import { createRequire } from 'node:module';
import { setTimeout as sleepFor } from 'node:timers/promises';
import type { Log } from '../../contracts/log.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { textOf } from '../../rules/values.ts';
import { applyPragmas, type Connection, type ConnectionConstructor, MEMORY_DB, wrapConnection } from './connection.ts';
import { CipherDriverMissing, DbBusy, DbKeyRejected } from './storageErrors.ts';

export interface OpenOptions {
  /** How long a file held by another process is tried again, in ms. */
  readonly retryMs?: number;
  readonly sleep?: (ms: number) => Promise<unknown>;
  /** Monotonic milliseconds. */
  readonly now?: () => number;
  readonly log?: Log;
}

export const KEY_BYTES = 32;
/** The SQLCipher scheme in its version 4 settings; applied in this order before the key. */
export const CIPHER_PRAGMAS: readonly string[] = Object.freeze(["cipher='sqlcipher'", 'legacy=4']);
export const OPEN_BUSY_TIMEOUT_MS = 2000; // without it the first read fails at once on another process's lock
export const OPEN_RETRY_MS = 10_000; // a killed process loses its hold on the file within a few seconds
export const OPEN_RETRY_STEPS_MS: readonly number[] = Object.freeze([150, 300, 600, 1000]); // the last one repeats

const LIBRARY = 'better-sqlite3-multiple-ciphers';

const TRANSIENT_CODE = /^SQLITE_(BUSY|LOCKED|CANTOPEN|IOERR|PROTOCOL)(_.*)?$/;
const TRANSIENT_MESSAGE =
  /database is locked|database table is locked|database schema is locked|unable to open database file|disk I\/O error|locking protocol|\b(EBUSY|EPERM|EACCES)\b/i;

function fieldOf(error: unknown, field: 'code' | 'message' | 'cause'): unknown {
  return typeof error === 'object' && error !== null ? Reflect.get(error, field) : undefined;
}

/** Loads the library together with its binary, so that a missing one is found before any file is written. */
export function loadCipherPackage(load: (name: string) => unknown = createRequire(import.meta.url)): ConnectionConstructor {
  try {
    const library = load(LIBRARY);
    if (typeof library !== 'function') throw new CipherDriverMissing(LIBRARY);
    const Database = library as ConnectionConstructor;
    new Database(MEMORY_DB).close();
    return Database;
  } catch (error) {
    const code = fieldOf(error, 'code');
    if (code === 'MODULE_NOT_FOUND' || code === 'ERR_MODULE_NOT_FOUND') throw new CipherDriverMissing(LIBRARY, error);
    throw error;
  }
}

/** Whether an open failed only because another process holds the file right now. */
export function isTransientOpenError(error: unknown): boolean {
  if (!error) return false;
  const code = textOf(fieldOf(error, 'code'));
  if (code === 'SQLITE_NOTADB' || code === 'DB_KEY_REJECTED') return false;
  if (TRANSIENT_CODE.test(code)) return true;
  const message = textOf(fieldOf(error, 'message'));
  if (/file is not a database/i.test(message)) return false;
  return TRANSIENT_MESSAGE.test(message) || isTransientOpenError(fieldOf(error, 'cause'));
}

function probe(connection: Connection): void {
  try {
    connection.prepare('SELECT count(*) AS n FROM sqlite_master').get();
  } catch (error) {
    throw isTransientOpenError(error) ? error : new DbKeyRejected(error);
  }
}

export function openOnce(library: ConnectionConstructor, file: string, keyHex: string): StorageDriver {
  const connection = new library(file);
  try {
    for (const pragma of CIPHER_PRAGMAS) connection.pragma(pragma);
    // The library takes no key for a database in memory, which never reaches the disk.
    if (file !== MEMORY_DB) {
      connection.pragma(`key = "x'${keyHex}'"`); // a raw key: it is random already, so none is derived from it
      connection.pragma(`busy_timeout=${OPEN_BUSY_TIMEOUT_MS}`);
    }
    probe(connection);
    applyPragmas(connection, file);
  } catch (error) {
    try {
      connection.close();
    } catch {
      // the first error says what is wrong
    }
    throw error;
  }
  return wrapConnection(connection, file, file === MEMORY_DB ? undefined : { kind: 'encrypted', file, keyHex });
}

export async function openCipherSqlite(file: string, key: Uint8Array, options: OpenOptions = {}): Promise<StorageDriver> {
  if (!(key instanceof Uint8Array) || key.length !== KEY_BYTES) {
    throw new TypeError(`openCipherSqlite: the key must be ${KEY_BYTES} bytes`);
  }
  const keyHex = Buffer.from(key).toString('hex');
  const { retryMs, sleep = sleepFor, now = () => performance.now(), log = () => {} } = options;
  const budget = retryMs !== undefined && Number.isFinite(retryMs) && retryMs >= 0 ? retryMs : OPEN_RETRY_MS;
  const library = loadCipherPackage();
  const startedAt = now();
  for (let attempt = 0; ; attempt += 1) {
    try {
      const driver = openOnce(library, file, keyHex);
      if (attempt > 0) log('db-open-retried', { attempts: attempt + 1, ms: now() - startedAt });
      return driver;
    } catch (error) {
      if (!isTransientOpenError(error)) throw error;
      const ms = now() - startedAt;
      if (ms >= budget) {
        log('db-open-busy', { attempts: attempt + 1, ms, code: textOf(fieldOf(error, 'code')).slice(0, 40) });
        throw new DbBusy(error);
      }
      const step = OPEN_RETRY_STEPS_MS[Math.min(attempt, OPEN_RETRY_STEPS_MS.length - 1)] ?? 0;
      await sleep(Math.max(1, Math.min(step, budget - ms)));
    }
  }
}
