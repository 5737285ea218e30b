// Opens a database without encryption, for development. The data worker never opens an account with it.

import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { loadCipherPackage } from './cipherSqlite.ts';
import { applyPragmas, MEMORY_DB, wrapConnection } from './connection.ts';

export function openPlainSqlite(file: string): StorageDriver {
  const library = loadCipherPackage();
  const connection = new library(file);
  applyPragmas(connection, file);
  return wrapConnection(connection, file, file === MEMORY_DB ? undefined : { kind: 'plain', file });
}
