// The data worker is the only one that talks to the server, so it doesn't trust the profile that the main process hands it:
// the same rules are checked again before it opens a file or sends anything.

import { type BuildProfile, type Profile, ProfileName } from '../../contracts/profile.ts';
import { isRecord } from '../../rules/values.ts';
import { isLoopbackOrigin, normaliseBasePath, toOrigin, updateUrlFrom } from './addresses.ts';
import { type Environment, graceFrom, isOwnerFlagSet, isProfileName, OWNER_FLAGS } from './runProfile.ts';

export type RefusalReason =
  | 'missing'
  | 'unknown-name'
  | 'bad-origin'
  | 'origin-not-clean'
  | 'allow-list'
  | 'bad-base-path'
  | 'build-profile-mismatch'
  | 'non-local-server-needs-owner'
  | 'non-local-server-needs-https'
  | 'profile-needs-owner';

export class WorkerProfileRefused extends Error {
  override readonly name = 'WorkerProfileRefused';
  readonly code = 'WORKER_PROFILE_REFUSED';
  readonly reason: RefusalReason;

  constructor(reason: RefusalReason) {
    super(`Worker profile refused: ${reason}`);
    this.reason = reason;
  }
}

const APP_ID_LENGTH = 80; // characters
const IMAGE_ORIGINS_MAX = 20;

/** Null when the check throws; the caller then refuses the profile with its own reason. */
function attempt(check: () => string): string | null {
  try {
    return check();
  } catch {
    return null;
  }
}

const textOr = (value: unknown, otherwise: string) => (typeof value === 'string' ? value : otherwise);

export function checkWorkerProfile(given: unknown, env: Environment, build?: BuildProfile): Profile {
  if (!isRecord(given)) throw new WorkerProfileRefused('missing');
  const { name } = given;
  if (!isProfileName(name)) throw new WorkerProfileRefused('unknown-name');

  const apiOrigin = attempt(() => toOrigin(String(given.apiOrigin)));
  if (apiOrigin === null) throw new WorkerProfileRefused('bad-origin');
  if (apiOrigin !== given.apiOrigin) throw new WorkerProfileRefused('origin-not-clean');
  const allowed: unknown = given.allowedOrigins;
  if (!Array.isArray(allowed) || allowed.length !== 1 || allowed[0] !== apiOrigin) throw new WorkerProfileRefused('allow-list');
  const apiBasePath = attempt(() => normaliseBasePath(given.apiBasePath));
  if (apiBasePath === null) throw new WorkerProfileRefused('bad-base-path');

  const claimsBuild = given.bundled === true;
  const isOfBuild =
    claimsBuild && build?.name === name && build.apiOrigin === apiOrigin && build.apiBasePath === apiBasePath ? build : null;
  if (claimsBuild && !isOfBuild) throw new WorkerProfileRefused('build-profile-mismatch');

  const approved = isOwnerFlagSet(env, OWNER_FLAGS.ONLINE) || isOfBuild !== null;
  if (!isLoopbackOrigin(apiOrigin)) {
    if (!approved) throw new WorkerProfileRefused('non-local-server-needs-owner');
    if (!apiOrigin.startsWith('https://')) throw new WorkerProfileRefused('non-local-server-needs-https');
  }
  if (name !== ProfileName.Dev && !approved) throw new WorkerProfileRefused('profile-needs-owner');

  return Object.freeze({
    name,
    apiOrigin,
    apiBasePath,
    pushEnabled: given.pushEnabled === true,
    allowedOrigins: Object.freeze([apiOrigin]),
    userDataDir: textOr(given.userDataDir, ''),
    storeBase: isOfBuild?.storeBase ?? textOr(given.storeBase, ''),
    updateUrl: isOfBuild?.updateUrl ?? updateUrlFrom(given.updateUrl, approved),
    updateGraceHours: isOfBuild?.updateGraceHours ?? graceFrom(given.updateGraceHours),
    appId: textOr(given.appId, '').slice(0, APP_ID_LENGTH),
    bundled: isOfBuild !== null,
  });
}

/** The hosts from which product images may be loaded; invalid entries are dropped. */
export function checkImageOrigins(given: unknown, env: Environment): string[] {
  if (!Array.isArray(given)) return [];
  const approved = isOwnerFlagSet(env, OWNER_FLAGS.ONLINE);
  const origins = given
    .slice(0, IMAGE_ORIGINS_MAX)
    .filter((entry): entry is string => typeof entry === 'string' && attempt(() => toOrigin(entry)) === entry)
    .filter((origin) => approved || isLoopbackOrigin(origin));
  return [...new Set(origins)];
}
