// One computer serves several accounts, but the data worker has exactly one database open. A switch opens the new one first
// and closes the old one only after that worked, so a locked or failing database never leaves the till with nothing open.
// Until somebody signs in, what the pages store is kept here in memory and goes to the first account that opens.

import type { Clock } from '../../../contracts/clock.ts';
import type { KvStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import type { OutboxStore } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { errorCodeOf } from '../../errorCode.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { isDamage } from '../../storage/damage.ts';
import { oneAtATime } from '../oneAtATime.ts';
import { type AccountKeyring, type KeyringFs, readLastAccount, writeLastAccount } from './accountKeyring.ts';
import { type AccountTexts, handOverBills, settleBills } from './counterBills.ts';
import { createGuestStorage } from './guestStorage.ts';
import { copyDeviceKeys, copyTables, deviceKeysOf, kvSnapshot } from './pageStorage.ts';

/** The part of a data core that opening, switching and closing use; the session layer uses more of it. */
export interface CoreLike {
  readonly repos: { readonly kv: KvStore; readonly outbox: Pick<OutboxStore, 'countUnsent'> };
  readonly services: { kvWrite(delta: unknown): Touched };
  start(): void;
  close(): Promise<void>;
}

export interface Touched {
  readonly touched: number;
}

export interface AccountManagerDeps<Core extends CoreLike> {
  /** The folder of the shop data. */
  readonly dataDir: string;
  readonly fs: KeyringFs;
  readonly keyring: Pick<AccountKeyring, 'load'>;
  /** Opens an encrypted database and brings it up to date. */
  readonly openDriver: (file: string, key: Uint8Array) => Promise<StorageDriver>;
  readonly createCore: (account: { readonly driver: StorageDriver; readonly accountId: string }) => Core;
  readonly clock: Pick<Clock, 'now'>;
  readonly log?: Log;
  /** False = an opened core's background work is not started. */
  readonly autoStart?: boolean;
}

export const AccountOpenError = Object.freeze({
  Locked: 'ACCOUNT_LOCKED',
  OpenFailed: 'ACCOUNT_OPEN_FAILED',
  UpdateFailed: 'UPDATE_MIGRATION_FAILED',
  DbNewer: 'DB_NEWER_THAN_APP',
});
export type AccountOpenError = (typeof AccountOpenError)[keyof typeof AccountOpenError];

export interface OpenRefusal {
  readonly ok: false;
  /** "NONE" = no account was ever opened here; only `restoreLast` gives it. */
  readonly reason: AccountOpenError | 'NONE';
  readonly message: string;
}

export interface OpenedAccount<Core> {
  readonly ok: true;
  readonly core: Core;
  /** False when the account was open already. */
  readonly changed: boolean;
  /** The account is new on this computer. */
  readonly created: boolean;
}

export type OpenResult<Core> = OpenedAccount<Core> | OpenRefusal;

export interface CurrentAccount<Core> {
  readonly accountId: string;
  readonly core: Core;
}

export interface AccountManager<Core extends CoreLike> {
  current(): CurrentAccount<Core> | null;
  core(): Core | null;
  /** `sharedShops`: businesses that this account and the open one have in common; their tables and open bills are taken over. */
  open(accountId: string, sharedShops?: readonly number[]): Promise<OpenResult<Core>>;
  /** Opens the account that was open last, offline too. */
  restoreLast(): Promise<OpenResult<Core>>;
  /** Number of rows that wait to upload, of all businesses; huge when it can't be read, so that no row is left behind. */
  unsent(): number;
  kvLoad(): Record<string, string>;
  /**
   * Stores what a page changed in its storage. After an account switch the page still holds the previous account's values, so
   * only the counter's settings are stored until `pageFollows()`.
   */
  kvWrite(delta: unknown): Promise<Touched>;
  /** Call when the page has been told of the open account and takes over its values. */
  pageFollows(): void;
  /** Closes this account if it is open; another account, or a fresh copy of this one, may then be opened. */
  leave(accountId: string): Promise<void>;
  /** Final: every later open is refused. */
  close(): Promise<void>;
}

const OPEN_FAILED = 'Local data could not be opened. Nothing was deleted.';
const DAMAGED =
  'The shop data on this computer is damaged and does not open. You can start a fresh local copy: it needs the internet. Bills that have not uploaded, and held bills, then stay in the kept file only.';
const DB_NEWER = 'This shop data was made by a newer Zelmar POS. Install the newest version. Nothing was changed.';

export function createAccountManager<Core extends CoreLike>(deps: AccountManagerDeps<Core>): AccountManager<Core> {
  const { dataDir, fs, keyring, clock, log } = deps;
  const inTurn = oneAtATime();
  const guest = createGuestStorage();
  let current: (CurrentAccount<Core> & { readonly texts: AccountTexts }) | null = null;
  let isPageBehind = false; // the page still holds the previous account's values
  let closed = false;

  async function openNow(accountId: string, sharedShops: readonly number[] = []): Promise<OpenResult<Core>> {
    if (closed) return refusal(AccountOpenError.OpenFailed, 'The app is closing.');
    if (current?.accountId === accountId) return Object.freeze({ ok: true, core: current.core, changed: false, created: false });

    const loaded = keyring.load(accountId);
    if (loaded.state !== 'ready') {
      log?.('account-open-refused', { reason: loaded.reason });
      return refusal(AccountOpenError.Locked, loaded.message);
    }
    let driver: StorageDriver | undefined;
    let core: Core;
    try {
      fs.mkdirSync(loaded.paths.dir, { recursive: true });
      driver = await deps.openDriver(loaded.paths.dbFile, loaded.key);
      core = deps.createCore({ driver, accountId });
    } catch (error) {
      quietly(() => driver?.close()); // the open has failed already, and its own error is the one to show
      log?.('account-open-failed', { code: errorCodeOf(error) });
      return refusalOf(error);
    } finally {
      loaded.key.fill(0);
    }

    const opened = driver;
    const texts: AccountTexts = { kv: core.repos.kv, transaction: (fn) => opened.transaction(fn) };
    const previous = current;
    const last = previous?.accountId ?? readLastAccount(fs, dataDir) ?? accountId;
    attempt('bills-not-settled', () => settleBills(texts, last === accountId));
    isPageBehind ||= previous !== null;
    const finish = previous && attempt('counter-not-handed-over', () => handOver(previous.texts, texts, sharedShops));
    attempt('last-account-write-failed', () => writeLastAccount(fs, dataDir, accountId, clock.now()));
    if (finish) attempt('counter-not-handed-over', finish);
    await previous?.core.close().catch((error: unknown) => log?.('account-close-failed', { code: errorCodeOf(error) }));
    // These are only the language and layout chosen before the sign-in: not worth refusing an account that opened.
    attempt('guest-storage-not-kept', () => guest.flushInto(texts.kv, texts.transaction));
    current = Object.freeze({ accountId, core, texts });
    if (deps.autoStart !== false) core.start();
    log?.('account-opened', { created: loaded.created, switched: previous !== null });
    return Object.freeze({ ok: true, core, changed: true, created: loaded.created });
  }

  /** Logs a failure and goes on: an account that has opened is not refused because of the page's bills and settings. */
  function attempt<T>(failure: string, act: () => T): T | null {
    try {
      return act();
    } catch (error) {
      log?.(failure, { code: errorCodeOf(error) });
      return null;
    }
  }

  /** Takes the counter's settings, tables and open bills over, so that the next user finds the counter as it was left. */
  function handOver(from: AccountTexts, to: AccountTexts, sharedShops: readonly number[]): () => void {
    to.transaction(() => {
      copyDeviceKeys(from.kv, to.kv);
      copyTables(from.kv, to.kv, sharedShops);
    });
    return handOverBills(from, to, sharedShops);
  }

  async function closeNow(): Promise<void> {
    closed = true;
    const open = current;
    current = null;
    await open?.core.close();
  }

  async function leaveNow(accountId: string): Promise<void> {
    if (current?.accountId !== accountId) return;
    const { core } = current;
    current = null;
    await core.close().catch((error: unknown) => log?.('account-close-failed', { code: errorCodeOf(error) }));
  }

  function unsent(): number {
    if (!current) return 0;
    try {
      return current.core.repos.outbox.countUnsent();
    } catch (error) {
      noteLoss(error);
      return Number.MAX_SAFE_INTEGER;
    }
  }

  return Object.freeze({
    current: () => current,
    core: () => current?.core ?? null,
    open: (accountId: string, sharedShops?: readonly number[]) => inTurn(() => openNow(accountId, sharedShops)),
    restoreLast: () =>
      inTurn(async () => {
        const last = readLastAccount(fs, dataDir);
        return last === null ? refusal('NONE', '') : openNow(last);
      }),
    unsent,
    kvLoad: () => (current ? kvSnapshot(current.core.repos.kv) : guest.snapshot()),
    async kvWrite(delta: unknown) {
      if (!current) return { touched: guest.write(delta) };
      return current.core.services.kvWrite(isPageBehind ? deviceKeysOf(delta) : delta);
    },
    pageFollows() {
      isPageBehind = false;
    },
    leave: (accountId: string) => inTurn(() => leaveNow(accountId)),
    close: () => inTurn(closeNow),
  });
}

function refusal(reason: OpenRefusal['reason'], message: string): OpenRefusal {
  return Object.freeze({ ok: false, reason, message });
}

function refusalOf(error: unknown): OpenRefusal {
  const message = error instanceof Error ? error.message : OPEN_FAILED;
  if (isDamage(error)) return refusal(AccountOpenError.Locked, DAMAGED);
  switch (errorCodeOf(error)) {
    case 'DB_KEY_REJECTED':
      return refusal(AccountOpenError.Locked, message);
    case 'DB_BUSY':
      return refusal(AccountOpenError.OpenFailed, message);
    case 'UPDATE_MIGRATION_FAILED':
      return refusal(AccountOpenError.UpdateFailed, message);
    case 'DB_NEWER_THAN_APP':
      return refusal(AccountOpenError.DbNewer, DB_NEWER);
    default:
      return refusal(AccountOpenError.OpenFailed, OPEN_FAILED);
  }
}
