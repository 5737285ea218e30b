// The keys whose releases this copy accepts, and the hosts to which its update notices may link. Both are added when the program
// is packaged. A copy without them never updates itself and shows no such links, but sells as usual.

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Profile, ProfileName } from '../../contracts/profile.ts';
import { parseRecord, recordsOf } from '../../rules/values.ts';
import { isLoopbackOrigin } from '../config/addresses.ts';
import type { Environment } from '../config/runProfile.ts';
import { noteLoss } from '../quietly.ts';
import type { ReleaseKey } from './releaseManifest.ts';

export interface UpdateSettings {
  /** Tried in this order. */
  readonly releaseKeys: readonly ReleaseKey[];
  /** The maker's own domains. */
  readonly linkHosts: readonly string[];
}

/** Written by packaging; never part of the source tree. */
export const UPDATE_SETTINGS_FILE = join(import.meta.dirname, '../config/updates.generated.json');

/** A public key with which tests sign their releases; only for a development copy whose update folder is on this computer. */
export const TEST_KEY_ENV = 'ZELMAR_UPDATE_TEST_KEY';
const TEST_KEY_ID = 'test';
const KEY_BYTES = 32;

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';

export function loadUpdateSettings(file: string = UPDATE_SETTINGS_FILE): UpdateSettings {
  let json = '';
  try {
    json = readFileSync(file, 'utf8');
  } catch (error) {
    noteLoss(error, 'ENOENT'); // a development checkout has none
  }
  const { releaseKeys, linkHosts } = parseRecord(json);
  return Object.freeze({
    releaseKeys: Object.freeze(
      recordsOf(releaseKeys).flatMap(({ id, key }) => (isText(id) && isText(key) ? [Object.freeze({ id, key })] : [])),
    ),
    linkHosts: Object.freeze(Array.isArray(linkHosts) ? linkHosts.filter(isText).map((host) => host.toLowerCase()) : []),
  });
}

export const { releaseKeys: RELEASE_PUBLIC_KEYS, linkHosts: DEFAULT_LINK_HOSTS } = loadUpdateSettings();

/** The keys that may verify a release in this run. */
export function trustedKeys(profile: Pick<Profile, 'name' | 'updateUrl'>, env: Environment): readonly ReleaseKey[] {
  const key = env[TEST_KEY_ENV]?.trim() ?? '';
  const takesTestKey = profile.name === ProfileName.Dev && isLoopbackOrigin(profile.updateUrl ?? '');
  if (!takesTestKey || Buffer.from(key, 'base64').length !== KEY_BYTES) return RELEASE_PUBLIC_KEYS;
  return Object.freeze([...RELEASE_PUBLIC_KEYS, { id: TEST_KEY_ID, key }]);
}
