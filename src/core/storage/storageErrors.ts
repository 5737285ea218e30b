// The errors that opening or migrating an account's database can throw. Callers switch on the code and show the message as it is,
// so each message says what happened to the shop's data.

export class CipherDriverMissing extends Error {
  override readonly name = 'CipherDriverMissing';
  readonly code = 'CIPHER_DRIVER_NOT_INSTALLED';
  constructor(library: string, cause?: unknown) {
    super(`The encrypted database driver is not installed (${library}).`, { cause });
  }
}

export class DbKeyRejected extends Error {
  override readonly name = 'DbKeyRejected';
  readonly code = 'DB_KEY_REJECTED';
  constructor(cause?: unknown) {
    super('Local data locked: the database key does not open this file. The file is kept.', { cause });
  }
}

export class DbBusy extends Error {
  override readonly name = 'DbBusy';
  readonly code = 'DB_BUSY';
  constructor(cause?: unknown) {
    super(
      'Local data is still in use by the app that was just closed. Nothing was deleted - start the app again in a few seconds.',
      { cause },
    );
  }
}

export class DbNotDurable extends Error {
  override readonly name = 'DbNotDurable';
  readonly code = 'DB_NOT_DURABLE';
  constructor(detail: string) {
    super(`Local database is not in safe-write mode (${detail}).`);
  }
}

export class DbNewerThanApp extends Error {
  override readonly name = 'DbNewerThanApp';
  readonly code = 'DB_NEWER_THAN_APP';
  readonly dbVersion: number;
  readonly appVersion: number;
  constructor(dbVersion: number, appVersion: number) {
    super(
      `Local database version ${dbVersion} is newer than this app (knows up to ${appVersion}). Install the newer app; the data is kept.`,
    );
    this.dbVersion = dbVersion;
    this.appVersion = appVersion;
  }
}

export class MigrationSetError extends Error {
  override readonly name = 'MigrationSetError';
  readonly code = 'MIGRATION_SET_INVALID';
}

export class MigrationDataLoss extends Error {
  override readonly name = 'MigrationDataLoss';
  readonly code = 'MIGRATION_DATA_LOSS';
  readonly detail: string;
  constructor(detail: string) {
    super(`Update stopped: the new database version would lose local data (${detail}). Nothing was changed.`);
    this.detail = detail;
  }
}
