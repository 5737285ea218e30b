// Decides which server this copy of the program works with, whether it may upload, and where its data is stored. A shop build
// reads this from the build profile in its package, a development checkout from environment variables; there, a server on another
// computer needs the owner's approval. Anything doubtful throws, before the program has opened a file or sent a request.

import { win32 } from 'node:path';
import { type BuildProfile, type Profile, ProfileName } from '../../contracts/profile.ts';
import { isLoopbackOrigin, normaliseBasePath, toOrigin, updateUrlFrom } from './addresses.ts';

export type Environment = Readonly<Record<string, string | undefined>>;

export const DEFAULT_API_ORIGIN = 'http://localhost:5164';
/** Every development and test run sets ZELMAR_USER_DATA_DIR: outside Windows this is a relative path. */
export const DEFAULT_USERDATA_ROOT = 'D:/build/dsk-userdata';
export const DEV_STORE_BASE = 'http://localhost:5300';
/** How long new bills are still allowed while online after the running version was found to be too old. */
export const DEFAULT_UPDATE_GRACE_HOURS = 24;
const UPDATE_GRACE_HOURS_MAX = 720; // 30 days

/** Switches that only the owner sets; each is on only when its value is exactly "1". */
export const OWNER_FLAGS = Object.freeze({
  /** Approves a server on another computer, and the uat and prod profiles. */
  ONLINE: 'ZELMAR_OWNER_ONLINE_OK',
  /** Allows uploading. */
  PUSH: 'ZELMAR_OWNER_PUSH_OK',
});

/** Windows keeps the program's key and shortcuts under this id: it never changes for an installed build. */
export const APP_ID: Readonly<Record<ProfileName, string>> = Object.freeze({
  dev: 'com.zelmar.pos.dev',
  uat: 'com.zelmar.pos.uat',
  prod: 'com.zelmar.pos',
});

/** For the window title, the installer and the Start menu. */
export const PRODUCT_NAME: Readonly<Record<ProfileName, string>> = Object.freeze({
  dev: 'Zelmar POS (dev)',
  uat: 'Zelmar POS UAT',
  prod: 'Zelmar POS',
});

/** Never change these names: the program would no longer find the shop's data. */
export const SHOP_DATA_FOLDER: Readonly<Partial<Record<ProfileName, string>>> = Object.freeze({
  uat: 'Zelmar POS UAT',
  prod: 'Zelmar POS',
});

export function isOwnerFlagSet(env: Environment, flag: string): boolean {
  return env[flag] === '1';
}

export function isProfileName(name: unknown): name is ProfileName {
  return Object.values<unknown>(ProfileName).includes(name);
}

export function graceFrom(value: unknown): number {
  const hours = Number(value);
  return hours >= 1 && hours <= UPDATE_GRACE_HOURS_MAX ? Math.round(hours) : DEFAULT_UPDATE_GRACE_HOURS;
}

/** The user's local folder, not the roaming one: a domain user's profile never carries the database along. */
export function shopDataDir(name: ProfileName, env: Environment): string {
  const folder = SHOP_DATA_FOLDER[name];
  if (!folder) throw new Error(`No shop data folder for profile ${name}`);
  const home = env.USERPROFILE?.trim();
  const local = env.LOCALAPPDATA?.trim() || (home && win32.join(home, 'AppData', 'Local'));
  if (!local || !win32.isAbsolute(local)) throw new Error('The Windows app data folder is not available');
  return win32.join(local, folder);
}

export function profileFromBuild(build: BuildProfile, env: Environment): Profile {
  return Object.freeze({
    name: build.name,
    apiOrigin: build.apiOrigin,
    apiBasePath: build.apiBasePath,
    pushEnabled: build.pushEnabled === true,
    allowedOrigins: Object.freeze([build.apiOrigin]),
    userDataDir: env.ZELMAR_USER_DATA_DIR || shopDataDir(build.name, env),
    storeBase: build.storeBase,
    updateUrl: build.updateUrl,
    helpUrl: build.helpUrl ?? '',
    updateGraceHours: build.updateGraceHours,
    appId: build.appId,
    bundled: true,
  });
}

export function loadProfile(env: Environment, { buildProfile }: { readonly buildProfile?: BuildProfile } = {}): Profile {
  if (buildProfile) return profileFromBuild(buildProfile, env);

  const name = (env.ZELMAR_PROFILE || ProfileName.Dev).trim().toLowerCase();
  if (!isProfileName(name)) throw new Error(`Unknown profile: ${name}`);
  const approved = isOwnerFlagSet(env, OWNER_FLAGS.ONLINE);
  const apiOrigin = toOrigin(env.ZELMAR_API_ORIGIN || DEFAULT_API_ORIGIN);
  const apiBasePath = normaliseBasePath(env.ZELMAR_API_BASE_PATH);
  if (!isLoopbackOrigin(apiOrigin)) {
    if (!approved) throw new Error('Non-local server needs owner approval');
    if (!apiOrigin.startsWith('https://')) throw new Error('A non-local server must use https');
  }
  if (name !== ProfileName.Dev && !approved) throw new Error(`Profile ${name} needs owner approval`);

  return Object.freeze({
    name,
    apiOrigin,
    apiBasePath,
    pushEnabled: isOwnerFlagSet(env, OWNER_FLAGS.PUSH),
    allowedOrigins: Object.freeze([apiOrigin]),
    userDataDir: env.ZELMAR_USER_DATA_DIR || `${DEFAULT_USERDATA_ROOT}/${name}`,
    updateUrl: updateUrlFrom(env.ZELMAR_UPDATE_URL, approved),
    helpUrl: updateUrlFrom(env.ZELMAR_HELP_URL, approved),
    updateGraceHours: graceFrom(env.ZELMAR_UPDATE_GRACE_HOURS),
    appId: APP_ID[name],
    bundled: false,
  });
}
