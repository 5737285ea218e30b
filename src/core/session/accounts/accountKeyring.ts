// Every account has its own encrypted database. The database's key is stored in a file beside it, encrypted with the computer's
// device key. An existing key file is never overwritten, and an account whose key or database can't be read is locked, not
// emptied. The only way on is a fresh start that the user confirmed: it renames the locked files and deletes nothing.

import { createCipheriv, createDecipheriv, createHash } from 'node:crypto';
import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import type { Log } from '../../../contracts/log.ts';
import type { ProfileName } from '../../../contracts/profile.ts';
import { onceFreeNow } from '../../../files/heldFile.ts';
import { moveFileNow } from '../../../files/moveFile.ts';
import { isRecord, parse } from '../../../rules/values.ts';
import { BACKUP_DIR_NAME } from '../../maintenance/backups/backupFiles.ts';
import { noteLoss, quietLog } from '../../quietly.ts';

export type RandomBytes = (count: number) => Uint8Array;
export type KeyringFs = Pick<
  typeof nodeFs,
  'existsSync' | 'readdirSync' | 'readFileSync' | 'writeFileSync' | 'mkdirSync' | 'renameSync' | 'statSync'
>;

export interface AccountIdentity {
  readonly profileName: ProfileName;
  /** Includes the API base path when the profile has one. */
  readonly apiOrigin: string;
  readonly orgKey: string;
  readonly userId: number;
}

export interface AccountPaths {
  readonly dir: string;
  readonly dbFile: string;
  readonly keyFile: string;
}

const LockReason = Object.freeze({
  ReadFailed: 'read-failed',
  /** The key file was made with another device key or for another account, or its bytes have changed. */
  UnwrapFailed: 'unwrap-failed',
  /** A database without its key file. */
  KeyMissing: 'key-missing',
  /** The key file is there and the database once had data, but it is now missing or empty. */
  DatabaseMissing: 'database-missing',
});
export type LockReason = (typeof LockReason)[keyof typeof LockReason];

export interface ReadyKey {
  readonly state: 'ready';
  /** The caller's own copy, to be zeroed after use. */
  readonly key: Uint8Array;
  readonly created: boolean;
  readonly paths: AccountPaths;
}

export interface LockedKey {
  readonly state: 'locked';
  readonly reason: LockReason;
  readonly message: string;
  readonly paths: AccountPaths;
}

export type AccountKeyResult = ReadyKey | LockedKey;

export interface AccountKeyringDeps {
  readonly fs: KeyringFs;
  readonly randomBytes: RandomBytes;
  /** Copied, so the caller may zero its own array. */
  readonly deviceKey: Uint8Array;
  /** The folder of the shop data. */
  readonly dataDir: string;
  readonly log?: Log;
}

export interface AccountKeyring {
  load(accountId: string): AccountKeyResult;
  /** Only for an account reported as locked, after the user confirmed; `kept` names the renamed files. */
  startFresh(
    accountId: string,
    now: number,
    options?: { readonly isReported?: boolean },
  ): { readonly kept: readonly string[]; readonly result: AccountKeyResult };
  /** Path that the old data, with the bills not yet uploaded, gets at a fresh start; "…" stands for the time stamp. */
  keptAs(accountId: string): string;
  /** Zeroes the device key; nothing may be called afterwards. */
  dispose(): void;
}

export const ACCOUNT_KEY_BYTES = 32;
export const ACCOUNTS_DIR = 'accounts';
export const ACCOUNT_DB_NAME = 'pos-local.db';
export const ACCOUNT_KEY_NAME = 'db-key.bin';
export const LAST_ACCOUNT_FILE = 'last-account.json';
export const AccountKeyMessage = Object.freeze({
  LOCKED:
    'Local data locked for this account. Its bills are kept on this computer. You can start a fresh local copy beside it; the locked copy is never deleted.',
  MISSING:
    'The shop data of this account is gone from this computer, or empty. A virus scanner may have taken it: let it put the file back and start the app again. A fresh local copy needs the internet, and bills that had not uploaded are then only in what is kept.',
});

// The key file: magic, IV, authentication tag, encrypted key.
const MAGIC = Buffer.from('DSK1', 'latin1');
const IV_BYTES = 12;
const TAG_BYTES = 16;
const WRAPPED_BYTES = MAGIC.length + IV_BYTES + TAG_BYTES + ACCOUNT_KEY_BYTES;
const CIPHER = 'aes-256-gcm';

/** Suffix of the files that a fresh start has renamed; the time stamp follows it. */
const ASIDE = '.locked-';

/** A hash, so that no file or folder name tells the organisation's key. */
export function accountIdOf({ profileName, apiOrigin, orgKey, userId }: AccountIdentity): string {
  if (!Number.isSafeInteger(userId) || typeof orgKey !== 'string' || orgKey === '') {
    throw new TypeError('accountIdOf: orgKey and userId are required');
  }
  const text = ['zelmar-desktop-account', profileName, apiOrigin, orgKey, String(userId)].join('\n');
  return `acct-${createHash('sha256').update(text).digest('hex').slice(0, 32)}`;
}

/** A login token begins with the organisation's key, followed by "|". */
export function orgKeyFromToken(token: unknown): string | null {
  return (typeof token === 'string' && /^([A-Za-z0-9_-]{1,128})\|/.exec(token)?.[1]) || null;
}

export function isAccountId(id: unknown): id is string {
  return typeof id === 'string' && /^acct-[0-9a-f]{32}$/.test(id);
}

export function accountPaths(dataDir: string, accountId: string): AccountPaths {
  if (!isAccountId(accountId)) throw new TypeError('accountPaths: bad account id');
  const dir = join(dataDir, ACCOUNTS_DIR, accountId);
  return Object.freeze({ dir, dbFile: join(dir, ACCOUNT_DB_NAME), keyFile: join(dir, ACCOUNT_KEY_NAME) });
}

/** The account id is authenticated with the key: a key file copied into another account's folder does not open there. */
export function wrapAccountKey(
  deviceKey: Uint8Array,
  accountKey: Uint8Array,
  accountId: string,
  randomBytes: RandomBytes,
): Uint8Array {
  const iv = randomBytes(IV_BYTES);
  const cipher = createCipheriv(CIPHER, deviceKey, iv, { authTagLength: TAG_BYTES }).setAAD(Buffer.from(accountId));
  const encrypted = Buffer.concat([cipher.update(accountKey), cipher.final()]);
  return Buffer.concat([MAGIC, iv, cipher.getAuthTag(), encrypted]);
}

export function unwrapAccountKey(deviceKey: Uint8Array, blob: Uint8Array, accountId: string): Uint8Array {
  const bytes = Buffer.from(blob);
  const ivEnd = MAGIC.length + IV_BYTES;
  const tagEnd = ivEnd + TAG_BYTES;
  if (bytes.length !== WRAPPED_BYTES || !bytes.subarray(0, MAGIC.length).equals(MAGIC)) throw new Error('bad key file');
  const decipher = createDecipheriv(CIPHER, deviceKey, bytes.subarray(MAGIC.length, ivEnd), { authTagLength: TAG_BYTES })
    .setAAD(Buffer.from(accountId))
    .setAuthTag(bytes.subarray(ivEnd, tagEnd));
  const key = decipher.update(bytes.subarray(tagEnd));
  decipher.final();
  return key;
}

export function createAccountKeyring(deps: AccountKeyringDeps): AccountKeyring {
  const { fs, randomBytes, deviceKey, dataDir } = deps;
  if (!fs || typeof randomBytes !== 'function' || typeof dataDir !== 'string' || dataDir === '') {
    throw new TypeError('createAccountKeyring: fs, randomBytes and dataDir are required');
  }
  if (!(deviceKey instanceof Uint8Array) || deviceKey.length !== ACCOUNT_KEY_BYTES) {
    throw new TypeError('createAccountKeyring: deviceKey must be 32 bytes');
  }
  const ownDeviceKey = Uint8Array.from(deviceKey);
  const log = quietLog(deps.log);
  const sizeOf = (file: string) => (fs.existsSync(file) ? fs.statSync(file).size : 0);

  function load(accountId: string): AccountKeyResult {
    const paths = accountPaths(dataDir, accountId);
    if (fs.existsSync(paths.keyFile)) return loadExisting(accountId, paths);
    // A new key would make the bills in the existing database unreadable.
    if (fs.existsSync(paths.dbFile)) return locked(LockReason.KeyMissing, paths);
    return makeKey(accountId, paths);
  }

  function loadExisting(accountId: string, paths: AccountPaths): AccountKeyResult {
    let blob: Uint8Array;
    try {
      blob = onceFreeNow(() => fs.readFileSync(paths.keyFile)); // waits for a virus scanner: a failed read would lock the account
    } catch (error) {
      noteLoss(error);
      return locked(LockReason.ReadFailed, paths);
    }
    let key: Uint8Array;
    try {
      key = unwrapAccountKey(ownDeviceKey, blob, accountId);
    } catch {
      return locked(LockReason.UnwrapFailed, paths); // a wrong key shows only as a failed decryption
    }
    if (isDatabaseGone(paths)) return locked(LockReason.DatabaseMissing, paths);
    return Object.freeze({ state: 'ready', key, created: false, paths });
  }

  /** SQLite would create a new database in place of the missing or empty one and delete the log beside it, with its bills. */
  function isDatabaseGone({ dir, dbFile }: AccountPaths): boolean {
    return sizeOf(dbFile) === 0 && (sizeOf(`${dbFile}-wal`) > 0 || fs.existsSync(join(dir, BACKUP_DIR_NAME)));
  }

  function makeKey(accountId: string, paths: AccountPaths): AccountKeyResult {
    const random = randomBytes(ACCOUNT_KEY_BYTES);
    if (random.length !== ACCOUNT_KEY_BYTES) throw new Error('randomBytes returned the wrong length');
    const key = Uint8Array.from(random);
    random.fill(0);
    fs.mkdirSync(paths.dir, { recursive: true });
    replaceFile(fs, paths.keyFile, wrapAccountKey(ownDeviceKey, key, accountId, randomBytes));
    log('account-key-ready', { created: true });
    return Object.freeze({ state: 'ready', key, created: true, paths });
  }

  function startFresh(accountId: string, now: number, { isReported = false } = {}) {
    const before = load(accountId);
    if (before.state === 'ready') {
      before.key.fill(0);
      if (!isReported) throw new Error(`startFresh is only allowed when locked (state=${before.state})`);
    }
    const { dir, dbFile, keyFile } = accountPaths(dataDir, accountId);
    const stamp = new Date(now).toISOString().slice(0, 19).replace(/[-:]/g, '').replace('T', '-');
    const kept: string[] = [];
    // The backups are renamed too: they open only with the old key, and new backups would soon push them out.
    const ofOld = [dbFile, `${dbFile}-wal`, `${dbFile}-shm`, join(dir, BACKUP_DIR_NAME), keyFile];
    for (const file of ofOld.filter((name) => fs.existsSync(name))) {
      const aside = `${file}${ASIDE}${stamp}`;
      if (fs.existsSync(aside)) throw new Error('A locked copy with this time stamp already exists');
      moveFileNow(fs, file, aside);
      kept.push(aside);
    }
    log('account-key-start-fresh', { kept: kept.length });
    return Object.freeze({ kept, result: load(accountId) });
  }

  function locked(reason: LockReason, paths: AccountPaths): LockedKey {
    log('account-key-locked', { reason });
    const message = reason === LockReason.DatabaseMissing ? AccountKeyMessage.MISSING : AccountKeyMessage.LOCKED;
    return Object.freeze({ state: 'locked', reason, message, paths });
  }

  function keptAs(accountId: string): string {
    const { dir, dbFile } = accountPaths(dataDir, accountId);
    const kept = [dbFile, `${dbFile}-wal`].find((file) => sizeOf(file) > 0) ?? join(dir, BACKUP_DIR_NAME);
    return `${kept}${ASIDE}…`;
  }

  return Object.freeze({ load, startFresh, keptAs, dispose: () => void ownDeviceKey.fill(0) });
}

/** The account opened last on this computer; null when none ever was. */
export function readLastAccount(fs: KeyringFs, dataDir: string): string | null {
  try {
    const record = parse(fs.readFileSync(lastAccountFile(dataDir), 'utf8'));
    if (isRecord(record) && isAccountId(record.accountId)) return record.accountId;
  } catch (error) {
    noteLoss(error, 'ENOENT');
  }
  return accountWrittenLast(fs, dataDir);
}

/** Used when the record of the last account is missing or damaged: the next user must still be told of bills that wait here. */
function accountWrittenLast(fs: KeyringFs, dataDir: string): string | null {
  const writtenAt = (accountId: string) => {
    const { dbFile } = accountPaths(dataDir, accountId);
    const times = [dbFile, `${dbFile}-wal`].map((file) => fs.statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0);
    return Math.max(...times);
  };
  try {
    const ids = fs.readdirSync(join(dataDir, ACCOUNTS_DIR)).filter(isAccountId);
    return ids.sort((one, other) => writtenAt(other) - writtenAt(one))[0] ?? null;
  } catch (error) {
    noteLoss(error, 'ENOENT');
    return null;
  }
}

export function writeLastAccount(fs: KeyringFs, dataDir: string, accountId: string, atMs: number): void {
  if (!isAccountId(accountId)) throw new TypeError('writeLastAccount: bad account id');
  const [file, record] = [lastAccountFile(dataDir), JSON.stringify({ accountId, at: atMs })];
  fs.mkdirSync(join(dataDir, ACCOUNTS_DIR), { recursive: true });
  replaceFile(fs, file, record);
  fs.writeFileSync(file, record, { flag: 'r+', flush: true }); // flushes the rename too: the move of open bills relies on it
}

function lastAccountFile(dataDir: string): string {
  return join(dataDir, ACCOUNTS_DIR, LAST_ACCOUNT_FILE);
}

/** Flushed before it is moved into place: after a power cut an empty key file would lock bills that are already stored. */
function replaceFile(fs: KeyringFs, file: string, content: string | Uint8Array): void {
  fs.writeFileSync(`${file}.tmp`, content, { mode: 0o600, flush: true });
  moveFileNow(fs, `${file}.tmp`, file);
}
