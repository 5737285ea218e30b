// Encrypts short texts so that only this user on this computer can read them. Windows has a call for it. On Linux the keys are in
// the user's key ring, one new key for every text: no entry is ever overwritten, because a text can't be read without its key.
// Without a key ring, the keys are stored in files that only the user can read, and `backend` returns "basic_text": the caller
// decides whether that is good enough.
//
// Takes: the program's name, the folder for keys without a key ring (null: the keys last as long as the process), and the Windows
// calls, where there are any.

import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { mkdir, open, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { NativeCalls } from './native/calls.ts';
import type { RunProgram } from './runProgram.ts';
import type { KeyStore } from './types.ts';

export interface KeyStoreDeps {
  readonly system: NodeJS.Platform;
  readonly name: string;
  readonly keyFolder: string | null;
  readonly native: Pick<NativeCalls, 'protect' | 'unprotect'> | null;
  readonly run: RunProgram;
}

/**
 * A place that stores keys. Each encrypted text names its place, so it can still be read after a key ring was added or removed.
 */
interface KeyPlace {
  readonly mark: number;
  put(id: string, key: Buffer): Promise<void>;
  /** Returns null when the key doesn't exist or can't be read now. */
  get(id: string): Promise<Buffer | null>;
}

const KEY_BYTES = 32;
const ID_BYTES = 16;
const IV_BYTES = 12;
const TAG_BYTES = 16;
const HEAD_BYTES = 1 + ID_BYTES + IV_BYTES + TAG_BYTES;
const KEY_RING = 1;
const KEY_FILES = 2;
const KEY_RING_MS = 120_000; // the system may first ask the user for the key ring's password

export function createKeyStore({ system, name, keyFolder, native, run }: KeyStoreDeps): KeyStore {
  if (system === 'win32') return windowsKeyStore(native);

  const places = [keyRing(name, run), keyFolder === null ? memory() : keyFiles(keyFolder)] as const;
  let chosen: Promise<KeyPlace> | null = null; // decided once per run, so that `backend` tells where `encrypt` stores its keys

  const place = () => {
    chosen ??= works(places[0]).then((ok) => (ok ? places[0] : places[1]));
    return chosen;
  };

  return Object.freeze<KeyStore>({
    available: async () => true,
    backend: async () => ((await place()).mark === KEY_RING ? 'secret_service' : 'basic_text'),
    encrypt: async (text) => {
      const keys = await place();
      const id = randomBytes(ID_BYTES);
      const key = randomBytes(KEY_BYTES);
      await keys.put(id.toString('hex'), key);
      if (!(await keys.get(id.toString('hex')))?.equals(key)) throw new Error('The key store did not keep a new key.');
      const iv = randomBytes(IV_BYTES);
      const cipher = createCipheriv('aes-256-gcm', key, iv);
      const body = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      return Buffer.concat([Buffer.of(keys.mark), id, iv, cipher.getAuthTag(), body]);
    },
    decrypt: async (bytes) => {
      const sealed = Buffer.from(bytes);
      const keys = places.find((p) => p.mark === sealed[0]);
      if (!keys || sealed.length < HEAD_BYTES) throw new Error('These bytes are not from this key store.');
      const [id, iv, tag] = [sealed.subarray(1, 17), sealed.subarray(17, 29), sealed.subarray(29, HEAD_BYTES)];
      const key = await keys.get(id.toString('hex'));
      if (!key) throw new Error('The key of this text is missing, or the key ring is locked.');
      const decipher = createDecipheriv('aes-256-gcm', key, iv).setAuthTag(tag);
      return Buffer.concat([decipher.update(sealed.subarray(HEAD_BYTES)), decipher.final()]).toString('utf8');
    },
  });
}

function windowsKeyStore(native: KeyStoreDeps['native']): KeyStore {
  const calls = () => {
    if (!native) throw new Error('The Windows calls are missing, so nothing can be encrypted.');
    return native;
  };
  return Object.freeze<KeyStore>({
    available: async () => native !== null,
    backend: async () => 'dpapi',
    encrypt: async (text) => calls().protect(Buffer.from(text, 'utf8')),
    decrypt: async (bytes) => Buffer.from(calls().unprotect(bytes)).toString('utf8'),
  });
}

/** Tests the place with one "probe" entry, which every start overwrites; no text is ever encrypted with it. */
async function works(place: KeyPlace): Promise<boolean> {
  try {
    await place.put('probe', randomBytes(KEY_BYTES));
    return (await place.get('probe')) !== null;
  } catch {
    return false;
  }
}

function keyRing(name: string, run: RunProgram): KeyPlace {
  return {
    mark: KEY_RING,
    put: async (id, key) => {
      // The key goes through standard input: command lines can be read by every user of the computer.
      const args = ['store', `--label=${name}`, 'app', name, 'id', id];
      const end = await run('secret-tool', args, { input: key.toString('hex'), ms: KEY_RING_MS });
      if (end.code !== 0) throw new Error(`The key ring did not take a key (${end.code}). ${end.err}`);
    },
    get: async (id) => {
      const end = await run('secret-tool', ['lookup', 'app', name, 'id', id], { ms: KEY_RING_MS });
      return end.code === 0 ? keyOf(end.out) : null;
    },
  };
}

function keyFiles(folder: string): KeyPlace {
  return {
    mark: KEY_FILES,
    put: async (id, key) => {
      await mkdir(folder, { recursive: true, mode: 0o700 });
      const file = await open(join(folder, id), 'wx', 0o600);
      try {
        await file.writeFile(key.toString('hex'));
        await file.sync(); // else the encrypted text could reach the disk before its key
      } finally {
        await file.close();
      }
    },
    get: (id) => readFile(join(folder, id), 'utf8').then(keyOf, () => null),
  };
}

function memory(): KeyPlace {
  const keys = new Map<string, Buffer>();
  return {
    mark: KEY_FILES,
    put: async (id, key) => void keys.set(id, key),
    get: async (id) => keys.get(id) ?? null,
  };
}

function keyOf(text: string): Buffer | null {
  const key = Buffer.from(text.trim(), 'hex');
  return key.length === KEY_BYTES ? key : null;
}
