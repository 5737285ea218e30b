// Opens the shop data of a running program from outside: a test can store years of sales in seconds, where selling would take
// hours.

import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { join } from 'node:path';
import type { StorageDriver } from '../../src/contracts/storageDriver.ts';
import { ACCOUNTS_DIR, createAccountKeyring, isAccountId } from '../../src/core/session/accounts/accountKeyring.ts';
import { openCipherSqlite } from '../../src/core/storage/cipherSqlite.ts';
import { createKeyStore } from '../../src/platform/keyStore.ts';
import { openNativeCalls } from '../../src/platform/native/windows.ts';
import { runProgram } from '../../src/platform/runProgram.ts';
import { KEY_FILE_NAME } from '../../src/shell/worker/keyProvider.ts';

/** Opens the database of the only account that has signed in there. */
export async function openAccountOf(userDataDir: string): Promise<StorageDriver> {
  const dataDir = join(userDataDir, 'data');
  const keys = createKeyStore({
    system: process.platform,
    name: 'zelmar',
    keyFolder: join(userDataDir, 'keys'),
    native: await openNativeCalls(() => {}),
    run: runProgram,
  });
  const deviceKey = Buffer.from(await keys.decrypt(fs.readFileSync(join(dataDir, KEY_FILE_NAME))), 'hex');
  const accountId = fs.readdirSync(join(dataDir, ACCOUNTS_DIR)).find(isAccountId);
  if (!accountId) throw new Error('Nobody has signed in there.');
  const account = createAccountKeyring({ fs, randomBytes, deviceKey, dataDir }).load(accountId);
  if (account.state !== 'ready') throw new Error(account.message);
  return openCipherSqlite(account.paths.dbFile, account.key);
}
