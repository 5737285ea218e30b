// Opens an account's database, and returns it only when it is encrypted, survives a power cut and has this version's layout. A
// copy is made before the first change of the layout, and put back when the update fails.

import type * as nodeFs from 'node:fs';
import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { createKvStore } from '../db/kvStore.ts';
import type { BackupFs } from '../maintenance/backups/backupFiles.ts';
import { preMigrationBackup } from '../maintenance/backups/preMigrationBackup.ts';
import { kvSnapshot } from '../session/accounts/pageStorage.ts';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';
import { assertDurable } from '../storage/durability.ts';
import { migrate } from '../storage/migrations.ts';
import { guardMigration, type OpenDatabase, type RestoreFs } from '../updates/dataStamp.ts';

export interface DatabaseOpenerDeps {
  readonly fs: BackupFs & RestoreFs & Pick<typeof nodeFs, 'existsSync'>;
  readonly clock: Pick<Clock, 'now'>;
  readonly log: Log;
}

export function createDatabaseOpener({ fs, clock: { now }, log }: DatabaseOpenerDeps): OpenDatabase {
  return guardMigration(
    async (file, key, onBackup) => {
      const driver = await openCipherSqlite(file, key, { log });
      try {
        assertDurable(driver);
        migrate(driver, { backupBeforeMigrate: preMigrationBackup(fs, { now, onBackup }) });
        kvSnapshot(createKvStore(driver)); // every page needs these values when it opens: damage there has to show now
        return driver;
      } catch (error) {
        driver.close(); // the guard may have to move the file
        throw error;
      }
    },
    { fs, now, log },
  );
}
