// A database whose file is damaged still opens when the damage lies behind its first pages. The statement that meets it fails each
// time, so the first one is told.

import type { SqlParams, StorageDriver } from '../../contracts/storageDriver.ts';
import { errorCodeOf } from '../errorCode.ts';

export const isDamage = (error: unknown) => /^SQLITE_(CORRUPT|NOTADB)/.test(errorCodeOf(error) ?? '');

export function withDamageReport(driver: StorageDriver, report: () => void): StorageDriver {
  let isTold = false;

  function watched<T>(call: () => T): T {
    try {
      return call();
    } catch (error) {
      if (!isTold && isDamage(error)) {
        isTold = true;
        report();
      }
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
