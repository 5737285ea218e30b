// On a development or test computer, the owner can choose another server and switch uploading on or off. Both choices are stored
// in a file that only the main process writes, after a question, and that is read once at the start, so each change restarts the
// program. The file can't allow more than the environment does: a server outside this computer needs the owner's switch there.

import { readFileSync } from 'node:fs';
import type { Profile } from '../contracts/profile.ts';
import { isLoopbackOrigin, toOrigin } from '../core/config/addresses.ts';
import { DEFAULT_API_ORIGIN, type Environment, isOwnerFlagSet, OWNER_FLAGS } from '../core/config/runProfile.ts';
import { quietly } from '../core/quietly.ts';
import type { BoxOptions, PageWindow } from '../platform/index.ts';
import { isRecord } from '../rules/values.ts';
import type { AppDialogs } from './appDialogs.ts';
import { writeSmallFile } from './smallFile.ts';

export interface OwnerFlags {
  readonly pushEnabled: boolean;
  /** When it was written; ISO 8601 in UTC. */
  readonly changedAt?: string;
  readonly apiOrigin?: string;
}

export interface OwnerSwitchesDeps {
  readonly profile: Profile;
  readonly env: Environment;
  readonly file: string;
  readonly dialogs: Pick<AppDialogs, 'box'>;
  readonly appWindow: () => PageWindow | null;
  /** Taken from the last sync status. */
  readonly unsent: () => number;
  readonly restart: () => Promise<void>;
  readonly now: () => number;
}

export interface OwnerSwitches {
  chooseServer(): Promise<void>;
  togglePush(): Promise<void>;
}

export const OWNER_FLAGS_FILE = 'owner-flags.json';
const ALLOWED_ORIGINS = 'ZELMAR_ALLOWED_ORIGINS';
const LOOPBACK_SERVERS = [DEFAULT_API_ORIGIN, DEFAULT_API_ORIGIN.replace('localhost', '127.0.0.1')];

const originOf = (address: unknown) => (typeof address === 'string' ? quietly(() => toOrigin(address)) : undefined);

/** Unreadable or invalid values count as not set: uploading off, the default server. */
export function readOwnerFlags(file: string): OwnerFlags {
  const flags: unknown = quietly(() => JSON.parse(readFileSync(file, 'utf8')), 'ENOENT');
  if (!isRecord(flags)) return { pushEnabled: false };
  const { changedAt, pushEnabled } = flags;
  const apiOrigin = originOf(flags.apiOrigin);
  return {
    pushEnabled: pushEnabled === true,
    ...(typeof changedAt === 'string' && { changedAt }),
    ...(apiOrigin !== undefined && { apiOrigin }),
  };
}

export function writeOwnerFlags(file: string, { pushEnabled, apiOrigin }: OwnerFlags, now: number): OwnerFlags {
  const flags: OwnerFlags = {
    pushEnabled: pushEnabled === true,
    changedAt: new Date(now).toISOString(),
    ...(apiOrigin && { apiOrigin: toOrigin(apiOrigin) }),
  };
  writeSmallFile(file, JSON.stringify(flags, null, 2));
  return flags;
}

/** The environment from which the run profile is loaded. The file can only switch uploading on. */
export function profileEnv(env: Environment, { pushEnabled, apiOrigin }: OwnerFlags): Environment {
  return { ...env, ...(pushEnabled && { [OWNER_FLAGS.PUSH]: '1' }), ...(apiOrigin && { ZELMAR_API_ORIGIN: apiOrigin }) };
}

export function serverChoices(env: Environment): string[] {
  const isOnlineAllowed = isOwnerFlagSet(env, OWNER_FLAGS.ONLINE);
  const named = isOnlineAllowed ? (env[ALLOWED_ORIGINS] ?? '').split(',').map(originOf) : [];
  const servers = new Set([...LOOPBACK_SERVERS, ...named.filter((origin) => origin !== undefined)]);
  return [...servers].filter((origin) => isOnlineAllowed || isLoopbackOrigin(origin));
}

/** Refused while items wait for upload, because they would go to the other server. */
export function serverSwitchGate(unsent: number): { readonly ok: true } | { readonly ok: false; readonly message: string } {
  if (!(unsent > 0)) return { ok: true };
  return { ok: false, message: `${unsent} bills waiting to upload. Upload them before changing the server.` };
}

export function createOwnerSwitches(deps: OwnerSwitchesDeps): OwnerSwitches {
  const { profile, env, file, dialogs, appWindow, unsent, restart, now } = deps;
  const ask = (box: BoxOptions) => dialogs.box(appWindow(), { defaultId: 0, cancelId: 0, ...box });

  /** When the file can't be written, it stays as it was and the program doesn't restart. */
  async function change(flags: Partial<OwnerFlags>): Promise<void> {
    writeOwnerFlags(file, { ...readOwnerFlags(file), ...flags }, now());
    await restart();
  }

  return Object.freeze<OwnerSwitches>({
    async chooseServer() {
      const gate = serverSwitchGate(unsent());
      if (!gate.ok) return void (await ask({ type: 'info', message: gate.message, buttons: ['OK'] }));
      const servers = serverChoices(env);
      const choice = await ask({
        type: 'question',
        message: `Server now: ${profile.apiOrigin}`,
        detail: 'Choose the server. The app restarts.',
        buttons: ['Cancel', ...servers],
      });
      const apiOrigin = servers[choice - 1];
      if (apiOrigin === undefined || apiOrigin === profile.apiOrigin) return;
      const message = `Switch the server to ${apiOrigin}?`;
      if ((await ask({ type: 'warning', message, buttons: ['Cancel', 'Switch'] })) === 1) await change({ apiOrigin });
    },

    async togglePush() {
      const box = profile.pushEnabled
        ? {
            message: 'Turn off uploading?',
            detail: 'Bills stay on this computer until uploading is turned on again.',
            buttons: ['Cancel', 'Turn off'],
          }
        : {
            message: `Turn on uploading to ${profile.apiOrigin}?`,
            detail: 'Bills saved on this computer will be sent to this server.',
            buttons: ['Cancel', 'Turn on'],
          };
      if ((await ask({ type: 'warning', ...box })) === 1) await change({ pushEnabled: !profile.pushEnabled });
    },
  });
}
