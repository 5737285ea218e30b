// The settings of a shop build. They are kept in a file of the program's seller and never in this repository. Most of them have
// the names that the program itself uses, so that the messages of its own checks name the right line.
//
//   {
//     "name": "prod",                                    or "uat", which is installed beside the other
//     "apiOrigin": "https://api.example.com",            the server; "apiBasePath": "/pos" where it has one
//     "accessPair": { "username": "…", "password": "…" },
//     "updateUrl": "https://example.com/releases",       the folder that releases are put into
//     "releaseKeys": [{ "id": "2027", "key": "…" }],     whose releases a till takes: raw Ed25519 keys, base64
//     "storeBase": "https://shops.example.com",
//     "helpUrl": "https://example.com/help",
//     "updateGraceHours": 24, "linkHosts": ["example.com"], "seller": { "supportPhone": "…" }      may be absent
//   }

import type { BuildProfile } from '../../src/contracts/profile.ts';
import { type AccessPair, validPair } from '../../src/core/config/basicPair.ts';
import { validateBuildProfile } from '../../src/core/config/buildProfile.ts';
import { APP_ID, DEFAULT_UPDATE_GRACE_HOURS, isProfileName } from '../../src/core/config/runProfile.ts';
import { publicKeyOf, type ReleaseKey } from '../../src/core/updates/releaseManifest.ts';
import { isRecord, type JsonRecord, parse, text } from '../../src/rules/values.ts';
import { readBuildSettings } from '../../src/ui/base/buildSettings.ts';

export interface ShopBuild {
  readonly profile: BuildProfile;
  readonly accessPair: AccessPair;
  readonly releaseKeys: readonly ReleaseKey[];
  /** Domains that update notices may link to. */
  readonly linkHosts: readonly string[];
  /** For the pages: addresses and people of the seller. */
  readonly seller: Readonly<Record<string, string>>;
}

/** A setting that the shop doesn't have must be an empty text, so that a forgotten line is noticed. */
const NEEDED = ['name', 'apiOrigin', 'accessPair', 'updateUrl', 'releaseKeys', 'storeBase', 'helpUrl'];
const OPTIONAL = ['apiBasePath', 'updateGraceHours', 'linkHosts', 'seller'];
const GRACE_HOURS_MAX = 720;

/** Throws an error whose message is meant for the author of the file. */
export function readSettings(json: string): ShopBuild {
  const given = parse(json);
  if (!isRecord(given)) throw new Error('This is no JSON record.');
  const missing = NEEDED.filter((name) => given[name] == null);
  if (missing.length > 0) throw new Error(`Missing: ${missing.join(', ')}.`);
  const unknown = Object.keys(given).filter((name) => ![...NEEDED, ...OPTIONAL].includes(name));
  if (unknown.length > 0) throw new Error(`There is no setting ${unknown.join(', ')}.`);
  const profile = profileOf(given);
  return {
    profile,
    accessPair: pairOf(given.accessPair),
    releaseKeys: keysOf(given.releaseKeys),
    linkHosts: hostsOf(given.linkHosts ?? []),
    seller: { ...sellerOf(given.seller ?? {}), storeBaseUrl: profile.storeBase },
  };
}

function profileOf(given: JsonRecord): BuildProfile {
  const { name, updateGraceHours: hours = DEFAULT_UPDATE_GRACE_HOURS } = given;
  if (typeof hours !== 'number' || hours < 1 || hours > GRACE_HOURS_MAX) {
    throw new Error(`updateGraceHours must be a number from 1 to ${GRACE_HOURS_MAX}.`);
  }
  const appId = isProfileName(name) ? APP_ID[name] : '';
  return validateBuildProfile({ ...given, updateGraceHours: hours, appId, pushEnabled: true });
}

function pairOf(given: unknown): AccessPair {
  const pair = isRecord(given) ? validPair(given.username, given.password) : null;
  if (!pair) throw new Error('accessPair needs a username without a colon and a password.');
  return pair;
}

function keysOf(given: unknown): ReleaseKey[] {
  const keys = Array.isArray(given) ? given.map(keyOf) : [];
  if (keys.length === 0) throw new Error('releaseKeys needs one key at least, or no till ever takes an update.');
  return keys;
}

function keyOf(given: unknown): ReleaseKey {
  const { id, key } = isRecord(given) ? given : {};
  const [name, raw] = [text(id), text(key)];
  if (!name || !raw) throw new Error('Each of releaseKeys has an id and a key.');
  try {
    publicKeyOf(raw);
  } catch {
    throw new Error(`The key ${name} of releaseKeys is no raw Ed25519 key in base64.`);
  }
  return { id: name, key: raw };
}

function hostsOf(given: unknown): string[] {
  if (!Array.isArray(given) || !given.every((host) => /^[\w-]+(\.[\w-]+)+$/.test(String(host)))) {
    throw new Error('linkHosts is a list of domains, as "example.com".');
  }
  return given.map(String);
}

function sellerOf(given: unknown): Record<string, string> {
  const { version: _, storeBaseUrl: __, ...known } = readBuildSettings('', {});
  const names = Object.keys(known);
  if (!isRecord(given)) throw new Error('seller is a record of texts.');
  const wrong = Object.entries(given).find(([name, value]) => !names.includes(name) || typeof value !== 'string');
  if (wrong) throw new Error(`seller has no text ${wrong[0]}. It knows: ${names.join(', ')}.`);
  return Object.fromEntries(Object.entries(given).map(([name, value]) => [name, String(value)]));
}
