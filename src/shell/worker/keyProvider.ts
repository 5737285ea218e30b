// The computer's own key, with which the data worker encrypts the key of every account: 32 random bytes, made once and stored
// only as encrypted by the operating system's key store. A new key, made unnoticed, would lock every account and its unsent
// bills, so an existing key file is never written again. When it can't be read any more, the only way on is a fresh start that
// the user confirms; it renames the old files and deletes nothing.

import { dirname, join, parse } from 'node:path';
import type { Log } from '../../contracts/log.ts';
import { quietLog, quietly } from '../../core/quietly.ts';
import type { KeyringFs, RandomBytes } from '../../core/session/accounts/accountKeyring.ts';
import { oneAtATime } from '../../core/session/oneAtATime.ts';
import { onceFreeNow } from '../../files/heldFile.ts';
import { moveFileNow } from '../../files/moveFile.ts';
import type { KeyStore } from '../../platform/index.ts';

export interface KeyProviderDeps {
  readonly keyStore: KeyStore;
  readonly fs: KeyringFs;
  /** Absolute. */
  readonly keyFile: string;
  readonly randomBytes: RandomBytes;
  readonly platform?: NodeJS.Platform;
  /** Whether a Linux computer without a key ring may keep the key in a plain file. */
  readonly ownerAllowsBasicText?: boolean;
  readonly log?: Log;
}

export interface ReadyDeviceKey {
  readonly state: 'ready';
  /** The caller's own copy, to be zeroed after use. */
  readonly key: Uint8Array;
  readonly created: boolean;
}

export interface LockedDeviceKey {
  readonly state: 'locked';
  readonly reason: 'read-failed' | 'empty-key-file' | 'unwrap-failed' | 'bad-key-format';
  readonly message: string;
  readonly keyFile: string;
}

export interface RefusedDeviceKey {
  readonly state: 'refused';
  readonly reason: string;
  readonly message: string;
}

export type KeyResult = ReadyDeviceKey | LockedDeviceKey | RefusedDeviceKey;

export interface FreshStart {
  /** The new paths of the renamed files. */
  readonly kept: readonly string[];
  readonly result: KeyResult;
}

export interface KeyProvider {
  load(): Promise<KeyResult>;
  /** Only for a locked key, after the user confirmed. */
  startFresh(options: { readonly dbFile: string; readonly now: Date }): Promise<FreshStart>;
}

const KEY_BYTES = 32;
export const KEY_FILE_NAME = 'pos_db_key.bin';
const KeyMessage = Object.freeze({
  LOCKED:
    "Local data locked: the computer's key store changed. Your bills are kept on this computer. " +
    'You can start a fresh local copy beside it; the locked copy is never deleted.',
  REFUSED_NO_ENCRYPTION:
    'This computer cannot protect the local data (no secure key store). The app will not store shop data here.',
  REFUSED_BASIC_TEXT:
    'This computer has no key ring (Linux basic_text). The app will not store shop data here unless the owner allows it.',
});

const KEY_TEXT = /^[0-9a-f]{64}$/;
const NO_KEY_RING: ReadonlySet<string> = new Set(['basic_text', 'unknown']);

export function createKeyProvider(deps: KeyProviderDeps): KeyProvider {
  const { keyStore, fs, keyFile, randomBytes, platform = process.platform, ownerAllowsBasicText = false } = deps;
  if (!keyStore || !fs || !keyFile || typeof randomBytes !== 'function') {
    throw new TypeError('createKeyProvider: keyStore, fs, keyFile and randomBytes are required');
  }
  const log = quietLog(deps.log);
  const inTurn = oneAtATime(); // two first loads at once would make two keys
  let held: Uint8Array | null = null;

  /** Keeps a copy of the key and zeroes the given one. */
  function ready(key: Uint8Array, created: boolean): ReadyDeviceKey {
    held = Uint8Array.from(key);
    key.fill(0);
    log('key-ready', { created });
    return { state: 'ready', key: Uint8Array.from(held), created };
  }

  function refused(reason: string, message: string): RefusedDeviceKey {
    log('key-refused', { reason });
    return { state: 'refused', reason, message };
  }

  function locked(reason: LockedDeviceKey['reason']): LockedDeviceKey {
    log('key-locked', { reason });
    return { state: 'locked', reason, message: KeyMessage.LOCKED, keyFile };
  }

  async function refusal(): Promise<RefusedDeviceKey | null> {
    const isAvailable = await keyStore.available().catch(() => false);
    if (isAvailable !== true) return refused('encryption-unavailable', KeyMessage.REFUSED_NO_ENCRYPTION);
    if (platform !== 'linux' || ownerAllowsBasicText) return null;
    const backend = await keyStore.backend().catch(() => 'unknown');
    return NO_KEY_RING.has(backend) ? refused(`linux-backend-${backend}`, KeyMessage.REFUSED_BASIC_TEXT) : null;
  }

  async function unwrap(): Promise<KeyResult> {
    const wrapped = quietly(() => onceFreeNow(() => fs.readFileSync(keyFile)), 'ENOENT');
    if (!wrapped) return locked('read-failed');
    if (wrapped.length === 0) return locked('empty-key-file');
    const text = await keyStore.decrypt(wrapped).catch(() => null);
    if (text === null) return locked('unwrap-failed');
    return KEY_TEXT.test(text) ? ready(Buffer.from(text, 'hex'), false) : locked('bad-key-format');
  }

  async function make(): Promise<KeyResult> {
    const key = randomBytes(KEY_BYTES);
    if (key.length !== KEY_BYTES) throw new Error('randomBytes returned the wrong length');
    const wrapped = await keyStore.encrypt(Buffer.from(key).toString('hex'));
    fs.mkdirSync(dirname(keyFile), { recursive: true });
    // Flushed before it is moved into place: after a power cut an empty key file would lock every account.
    fs.writeFileSync(`${keyFile}.tmp`, wrapped, { mode: 0o600, flush: true });
    moveFileNow(fs, `${keyFile}.tmp`, keyFile);
    return ready(key, true);
  }

  async function load(): Promise<KeyResult> {
    if (held) return { state: 'ready', key: Uint8Array.from(held), created: false };
    return (await refusal()) ?? (fs.existsSync(keyFile) ? unwrap() : make());
  }

  async function startFresh({ dbFile, now }: { readonly dbFile: string; readonly now: Date }): Promise<FreshStart> {
    const { state } = await load();
    if (state !== 'locked') throw new Error(`startFresh is only allowed when locked (state=${state})`);
    const stamp = now.toISOString().slice(0, 19).replace(/[-:]/g, '').replace('T', '-');
    const { dir, name, ext } = parse(dbFile);
    const lockedDb = join(dir, `${name}.locked-${stamp}${ext}`);
    const moves = [
      [dbFile, lockedDb],
      [`${dbFile}-wal`, `${lockedDb}-wal`],
      [`${dbFile}-shm`, `${lockedDb}-shm`],
      [keyFile, `${keyFile}.locked-${stamp}`],
    ] as const;
    const kept: string[] = [];
    for (const [file, aside] of moves) {
      if (!fs.existsSync(file)) continue;
      if (fs.existsSync(aside)) throw new Error('A locked copy with this time stamp already exists');
      moveFileNow(fs, file, aside);
      kept.push(aside);
    }
    log('key-start-fresh', { kept: kept.length });
    held = null;
    return { kept, result: await load() };
  }

  return Object.freeze<KeyProvider>({
    load: () => inTurn(load),
    startFresh: (options) => inTurn(() => startFresh(options)),
  });
}
