// The program itself, without its packages: the compiled modules, and the files that they look for beside them. A copy without
// its profile would run by the rules of a development copy, so at the end the packed program is asked which settings it reads.

import { mkdirSync, writeFileSync } from 'node:fs';
import { cp } from 'node:fs/promises';
import { dirname, join, relative } from 'node:path';
import { pathToFileURL } from 'node:url';
import { isDeepStrictEqual } from 'node:util';
import { PACKAGED_PAIR_FILE } from '../../src/core/config/basicPair.ts';
import { BUILD_PROFILE_FILE } from '../../src/core/config/buildProfile.ts';
import { profileFromBuild } from '../../src/core/config/runProfile.ts';
import { SCHEMA_DIR } from '../../src/core/storage/migrations.ts';
import { UPDATE_SETTINGS_FILE } from '../../src/core/updates/publicKeys.ts';
import { root } from '../packages.mjs';
import { bundleProgram } from './bundle.ts';
import type { ShopBuild } from './settings.ts';

const WINDOWS_USER = { LOCALAPPDATA: 'C:\\Users\\shop\\AppData\\Local' };

export async function packProgram(folder: string, version: string, build: ShopBuild): Promise<void> {
  const { profile, accessPair, releaseKeys, linkHosts } = build;
  await bundleProgram(join(folder, 'src'));
  const placeOf = (source: string) => join(folder, relative(root, source));
  // Not cpSync: in a folder like C:\Users\Jürgen, it silently ends Node.js 22.
  await cp(SCHEMA_DIR, placeOf(SCHEMA_DIR), { recursive: true });
  const write = (file: string, value: object) => {
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, JSON.stringify(value, null, 2));
  };
  write(join(folder, 'package.json'), { name: 'zelmar-pos', version, type: 'module' });
  write(placeOf(BUILD_PROFILE_FILE), profile);
  write(placeOf(PACKAGED_PAIR_FILE), { origin: profile.apiOrigin, ...accessPair });
  write(placeOf(UPDATE_SETTINGS_FILE), { releaseKeys, linkHosts });

  const read = await readByProgram(folder);
  const meant = [profileFromBuild(profile, WINDOWS_USER), accessPair, releaseKeys];
  if (!isDeepStrictEqual(read, meant)) throw new Error('The packed program does not read the settings that it was packed with.');
}

async function readByProgram(folder: string): Promise<unknown[]> {
  const load = (module: string) => import(pathToFileURL(join(folder, 'src', module)).href);
  const { loadRunProfile } = await load('shell/start/runProfile.js');
  const { loadBasicPair } = await load('core/config/basicPair.js');
  const { trustedKeys } = await load('core/updates/publicKeys.js');
  const { profile } = loadRunProfile(WINDOWS_USER);
  return [profile, loadBasicPair(profile).get(), trustedKeys(profile, {})];
}
