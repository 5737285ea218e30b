// SQLite is reached through one synchronous interface: a call runs to its end on the thread that opened the connection,
// so a bill's check and its write can't be interleaved with another request.

export type SqlValue = number | string | bigint | null | Uint8Array;
export type SqlParams = readonly SqlValue[] | Readonly<Record<string, SqlValue>> | null | undefined;

/** A new object for each row, from column name to value; the caller may change it. */
export type Row = Record<string, SqlValue>;

export interface RunResult {
  readonly changes: number;
  readonly lastInsertRowid: number;
}

/** Tells the maintenance thread how to open its own connection to the same file; goes to that thread only. */
export type MaintenanceSpec =
  | { readonly kind: 'encrypted'; readonly file: string; readonly keyHex: string }
  | { readonly kind: 'plain'; readonly file: string };

export interface StorageDriver {
  exec(sql: string): void;
  run(sql: string, params?: SqlParams): RunResult;
  get<T = Row>(sql: string, params?: SqlParams): T | undefined;
  all<T = Row>(sql: string, params?: SqlParams): T[];
  /** Runs `fn`, which must be synchronous, in one transaction; a nested call is a savepoint. */
  transaction<T>(fn: () => T): T;
  close(): void;
  /** The file name that the driver was opened with; ":memory:" for an in-memory database. */
  readonly file: string;
  /** Undefined for an in-memory or a closed database. */
  maintenanceSpec(): MaintenanceSpec | undefined;
}
