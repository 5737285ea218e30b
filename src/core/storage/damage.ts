// A database whose file is damaged still opens when the damage lies behind its first pages. Whatever statement meets it fails, and
// would fail after each start anew, while the rest of the till works on: so it has to be noticed here, under all of them.

import type { SqlParams, StorageDriver } from '../../contracts/storageDriver.ts';
import { errorCodeOf } from '../errorCode.ts';

export const isDamage = (error: unknown) => /^SQLITE_(CORRUPT|NOTADB)/.test(errorCodeOf(error) ?? '');

/** `onDamage` hears of every statement that met damage. */
export function withDamageWatch(driver: StorageDriver, onDamage: () => void): StorageDriver {
  function watched<T>(call: () => T): T {
    try {
      return call();
    } catch (error) {
      if (isDamage(error)) onDamage();
      throw error;
    }
  }

  return Object.freeze({
    ...driver,
    exec: (sql: string) => watched(() => driver.exec(sql)),
    run: (sql: string, params?: SqlParams) => watched(() => driver.run(sql, params)),
    get: <T>(sql: string, params?: SqlParams) => watched(() => driver.get<T>(sql, params)),
    all: <T>(sql: string, params?: SqlParams) => watched(() => driver.all<T>(sql, params)),
    transaction: <T>(fn: () => T) => watched(() => driver.transaction(fn)),
  });
}
