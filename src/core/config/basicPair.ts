// The access pair that the server wants besides the user's login. It lives in the data worker alone: never in a page, a
// reply, a log line or an export. A developer's pair goes only to a server on this computer; a shop build's pair only to
// the server that it was made for.

import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Profile, ProfileName } from '../../contracts/profile.ts';
import { isRecord } from '../../rules/values.ts';
import { errorCodeOf } from '../errorCode.ts';
import { isLoopbackOrigin } from './addresses.ts';
import type { Environment } from './runProfile.ts';

export interface AccessPair {
  readonly username: string;
  readonly password: string;
}

export interface LoadedPair {
  readonly source: PairSource;
  /** Why there is none; null when a pair was found. */
  readonly reason: NoPairReason | null;
  get(): AccessPair | null;
}

export interface PairReaders {
  readonly env?: Environment;
  readonly readFile?: (file: string) => string;
  /** The pair record inside the package; undefined when the package holds none. */
  readonly readPackaged?: () => unknown;
}

export const BASIC_PAIR_ENV = Object.freeze({
  USER: 'ZELMAR_API_BASIC_USER',
  PASS: 'ZELMAR_API_BASIC_PASS',
  /** Names a JSON file with the keys `username` and `password`. */
  FILE: 'ZELMAR_API_BASIC_FILE',
});

export const PairSource = Object.freeze({ Env: 'env', File: 'file', Bundle: 'bundle', None: 'none' });
export type PairSource = (typeof PairSource)[keyof typeof PairSource];

export type NoPairReason =
  | 'no-profile'
  | 'dev-pair-loopback-only'
  | 'not-set'
  | 'bad-pair-file'
  | 'pair-file-unreadable'
  | 'not-bundled'
  | 'bundle-error'
  | 'origin-mismatch'
  | 'bad-bundled-pair';

/** Written by packaging, with the origin that the pair is made for; never part of the source tree. */
export const PACKAGED_PAIR_FILE = join(dirname(fileURLToPath(import.meta.url)), 'accessPair.generated.json');

const PART_LENGTH = 256; // characters
const CONTROL_CHARACTER = /[\x00-\x1f\x7f]/;

const readText = (file: string) => readFileSync(file, 'utf8');

function readPackagedPair(): unknown {
  let json: string;
  try {
    json = readText(PACKAGED_PAIR_FILE);
  } catch (error) {
    if (errorCodeOf(error) === 'ENOENT') return undefined;
    throw error;
  }
  return JSON.parse(json);
}

const isUsable = (part: unknown): part is string =>
  typeof part === 'string' && part !== '' && part.length <= PART_LENGTH && !CONTROL_CHARACTER.test(part);

export function validPair(username: unknown, password: unknown): AccessPair | null {
  return isUsable(username) && isUsable(password) && !username.includes(':') ? { username, password } : null;
}

const pairIn = (record: unknown) => (isRecord(record) ? validPair(record.username, record.password) : null);

const none = (reason: NoPairReason): LoadedPair => Object.freeze({ source: PairSource.None, reason, get: () => null });

const found = (source: PairSource, pair: AccessPair): LoadedPair =>
  Object.freeze({ source, reason: null, get: () => ({ ...pair }) });

function developerPair(env: Environment, readFile: (file: string) => string): LoadedPair {
  const own = validPair(env[BASIC_PAIR_ENV.USER], env[BASIC_PAIR_ENV.PASS]);
  if (own) return found(PairSource.Env, own);
  const file = env[BASIC_PAIR_ENV.FILE];
  if (!file) return none('not-set');
  try {
    const pair = pairIn(JSON.parse(readFile(file)));
    return pair ? found(PairSource.File, pair) : none('bad-pair-file');
  } catch {
    return none('pair-file-unreadable');
  }
}

function packagedPair(apiOrigin: string, readPackaged: () => unknown): LoadedPair {
  let record: unknown;
  try {
    record = readPackaged();
  } catch {
    return none('bundle-error');
  }
  if (record === undefined) return none('not-bundled');
  if (!isRecord(record) || record.origin !== apiOrigin) return none('origin-mismatch');
  const pair = pairIn(record);
  return pair ? found(PairSource.Bundle, pair) : none('bad-bundled-pair');
}

export function loadBasicPair(profile: Profile | null | undefined, readers: PairReaders = {}): LoadedPair {
  const { env = process.env, readFile = readText, readPackaged = readPackagedPair } = readers;
  if (typeof profile?.apiOrigin !== 'string') return none('no-profile');
  if (profile.name !== ProfileName.Dev) return packagedPair(profile.apiOrigin, readPackaged);
  return isLoopbackOrigin(profile.apiOrigin) ? developerPair(env, readFile) : none('dev-pair-loopback-only');
}
