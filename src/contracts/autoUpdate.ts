// New versions are downloaded by the data worker and installed by the main process: these are the messages between the two.

export const UpdateChannel = Object.freeze({ Stable: 'stable', Beta: 'beta' });
export type UpdateChannel = (typeof UpdateChannel)[keyof typeof UpdateChannel];

/** The worker's calls. */
export const AutoUpdateRpc = Object.freeze({
  Status: 'updateAutoStatus',
  Run: 'updateAutoRun',
  Ready: 'updateAutoReady',
  Prepare: 'updateAutoPrepare',
});
export type AutoUpdateRpc = (typeof AutoUpdateRpc)[keyof typeof AutoUpdateRpc];

/** The worker's event; it carries an `AutoUpdateStatus`. */
export const AUTO_UPDATE_EVENT = 'updateAuto';

export const AutoState = Object.freeze({
  /** This copy never updates itself. */
  Off: 'off',
  Idle: 'idle',
  Checking: 'checking',
  Downloading: 'downloading',
  /** The download was interrupted and goes on by itself. */
  Waiting: 'waiting',
  Ready: 'ready',
});
export type AutoState = (typeof AutoState)[keyof typeof AutoState];

export interface AutoUpdateStatus {
  readonly enabled: boolean;
  readonly state: AutoState;
  readonly currentVersion: string;
  /** The newer version that is being downloaded or is ready. */
  readonly target: string | null;
  /** Of the download. */
  readonly percent: number;
  readonly ready: { readonly version: string } | null;
  readonly minimumVersion: string | null;
  readonly belowMinimum: boolean;
  readonly graceEndsAt: number | null;
  readonly blocksNewBills: boolean;
}

/** The answer to `Ready`: a version that was verified, with the folder that holds it. */
export interface ReadyRelease {
  readonly version: string;
  readonly dir: string;
}

/** The answer to `Run`; it comes after the whole download. */
export type AutoRunReply =
  { readonly ran: true; readonly result: string } | { readonly ran: false; readonly skipped: 'off' | 'offline' };

/** The answer to `Prepare`. */
export interface PrepareReply {
  readonly ok: boolean;
  readonly reason: 'bill-in-progress' | 'backup-failed' | 'prepare-failed' | null;
  /** Items that will be uploaded only after the update. */
  readonly unsent: number;
  /** True when waiting items were uploaded just now. */
  readonly uploaded: boolean;
  /** The copy made of the account's database. */
  readonly backup: string | null;
}
