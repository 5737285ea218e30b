// A damaged database still opens when its first pages are intact. Every statement that reaches the damage then fails, after each
// start again, while the rest of the till goes on working. So all statements are watched here.

import type { SqlParams, StorageDriver } from '../../contracts/storageDriver.ts';
import { errorCodeOf } from '../errorCode.ts';

export const isDamage = (error: unknown) => /^SQLITE_(CORRUPT|NOTADB)/.test(errorCodeOf(error) ?? '');

/** Calls `onDamage` for every statement that fails because of damage. */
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
