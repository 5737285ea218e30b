// The settings that packaging writes into a shop build. They count as the owner's approval, so they are checked as strictly
// as anything typed on a command line: a build profile that is wrong stops the program, it never falls back to the rules
// of a development checkout.

import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BuildProfile } from '../../contracts/profile.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { errorCodeOf } from '../errorCode.ts';
import { isLoopbackOrigin, normaliseBasePath, plainAddress, toOrigin } from './addresses.ts';
import { APP_ID, graceFrom } from './runProfile.ts';

/** Absent in a development checkout. */
export const BUILD_PROFILE_FILE = join(dirname(fileURLToPath(import.meta.url)), 'buildProfile.generated.json');

const refuse = (fault: string): Error => new Error(`Build profile: ${fault}`);

function addressOf(value: JsonRecord, key: 'storeBase' | 'updateUrl' | 'helpUrl'): string {
  const given = String(value[key] ?? '').trim();
  if (given === '') return '';
  const checked = plainAddress(given);
  if ('address' in checked) return checked.address;
  throw refuse(checked.fault === 'bad' ? `bad ${key}` : `${key} must use https`);
}

function apiOriginOf(value: JsonRecord): string {
  const given = String(value.apiOrigin ?? '');
  const origin = toOrigin(given);
  if (origin !== given.trim().replace(/\/+$/, '')) throw refuse('apiOrigin must be an origin only');
  if (!origin.startsWith('https://') && !isLoopbackOrigin(origin)) throw refuse('apiOrigin must use https');
  return origin;
}

export function validateBuildProfile(value: unknown): BuildProfile {
  if (!isRecord(value)) throw refuse('missing');
  const name = String(value.name);
  if (name !== 'uat' && name !== 'prod') throw refuse('name must be uat or prod');
  const apiOrigin = apiOriginOf(value);
  const appId = String(value.appId);
  if (appId !== APP_ID[name]) throw refuse(`appId must be ${APP_ID[name]}`);
  return Object.freeze({
    name,
    apiOrigin,
    apiBasePath: normaliseBasePath(value.apiBasePath),
    pushEnabled: value.pushEnabled === true,
    storeBase: addressOf(value, 'storeBase'),
    updateUrl: addressOf(value, 'updateUrl'),
    helpUrl: addressOf(value, 'helpUrl'),
    updateGraceHours: graceFrom(value.updateGraceHours),
    appId,
  });
}

/** Synchronous: the data folder must be known before anything else of the program starts. */
export function loadBuildProfile(
  file: string = BUILD_PROFILE_FILE,
  readFile: (file: string) => string = (name) => readFileSync(name, 'utf8'),
): BuildProfile | undefined {
  let json: string;
  try {
    json = readFile(file);
  } catch (error) {
    if (errorCodeOf(error) === 'ENOENT') return undefined;
    throw refuse('could not be read');
  }
  let value: unknown;
  try {
    value = JSON.parse(json);
  } catch {
    throw refuse('bad JSON');
  }
  return validateBuildProfile(value);
}
