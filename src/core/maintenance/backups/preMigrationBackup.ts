// Makes the copy from which a database can be restored after a migration. It is made while the database opens, before anything
// else uses the file, so it may block the thread. Unlike other backups it throws when it fails, and then nothing is migrated.

import { join } from 'node:path';
import { moveFileNow } from '../../../files/moveFile.ts';
import { flushFile } from '../../flushFile.ts';
import { quietly } from '../../quietly.ts';
import type { BackupHook } from '../../storage/migrations.ts';
import { type BackupFs, BackupKind, backupDirOf, backupName, pruneBackups, TMP_END } from './backupFiles.ts';

export interface MadeCopy {
  readonly file: string;
  readonly fromVersion: number;
  readonly toVersion: number;
}

export interface PreMigrationOptions {
  readonly now?: () => number;
  readonly keep?: number;
  /** Called when the copy is in place. */
  readonly onBackup?: (copy: MadeCopy) => void;
}

export function preMigrationBackup(fs: BackupFs, { now = Date.now, keep, onBackup }: PreMigrationOptions = {}): BackupHook {
  return ({ file, fromVersion, toVersion }) => {
    const dir = backupDirOf(file);
    fs.mkdirSync(dir, { recursive: true });
    const name = backupName(BackupKind.PreMigrate, now(), `v${fromVersion}-to-v${toVersion}`);
    const copy = join(dir, name);
    const tmp = copy + TMP_END;
    try {
      fs.copyFileSync(file, tmp);
      if (fs.statSync(tmp).size !== fs.statSync(file).size) throw new Error('pre-migration backup is incomplete');
      flushFile(fs, tmp); // a power cut after the renaming would otherwise leave an empty file under a backup's name
      moveFileNow(fs, tmp, copy);
    } catch (error) {
      quietly(() => fs.rmSync(tmp, { force: true })); // on a full disk it would take the space that the next start needs
      throw error;
    }
    pruneBackups(fs, dir, BackupKind.PreMigrate, { keep, justMade: name });
    onBackup?.({ file: copy, fromVersion, toVersion });
  };
}
