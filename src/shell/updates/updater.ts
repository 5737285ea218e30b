// Installs a version that the data worker has ready, at a moment when nobody sells. Everything that can refuse the install is
// checked first, while the till still runs; only then does the worker close its database and the installer start. When the
// installer doesn't start, the version that ran before starts again.

import type { spawn } from 'node:child_process';
import {
  type AutoRunReply,
  AutoUpdateRpc,
  type PrepareReply,
  type ReadyRelease,
  UpdateChannel,
} from '../../contracts/autoUpdate.ts';
import type { Log } from '../../contracts/log.ts';
import { type Profile, ProfileName } from '../../contracts/profile.ts';
import { isLoopbackOrigin } from '../../core/config/addresses.ts';
import type { Environment } from '../../core/config/runProfile.ts';
import { errorCodeOf } from '../../core/errorCode.ts';
import type { RpcClient } from '../../core/rpc.ts';
import type { ReleaseCheck } from '../../core/updates/releaseFiles.ts';
import { isRecord, text } from '../../rules/values.ts';

export type OffReason = 'no-update-folder' | 'no-app-id' | 'dev-profile' | 'unknown-profile' | 'not-a-shop-build';

export interface UpdaterPlan {
  readonly enabled: boolean;
  readonly reason: OffReason | 'dev-test' | 'ok';
  readonly channel: UpdateChannel;
}

export type UpdaterState = 'off' | 'idle' | 'installing' | 'error';
export type InstallReason = 'start' | 'shift-close' | 'user';

export type InstallReply =
  | { readonly ok: true; readonly version: string /** Items that upload after the update. */; readonly unsent: number }
  | { readonly ok: false; readonly reason: string };

export type CheckNowResult = AutoRunReply | { readonly ok: false; readonly reason: string };

export interface UpdaterDeps {
  readonly plan: UpdaterPlan;
  /** The data worker. */
  readonly rpc: Pick<RpcClient, 'call'>;
  /** Checks the files of a downloaded version on the disk once more. */
  readonly verifyRelease: (dir: string) => Promise<ReleaseCheck>;
  /** False while a bill is open. */
  readonly canInstallNow: () => boolean;
  /** Closes the database; no worker starts after it. */
  readonly shutdownWorker: () => Promise<unknown>;
  readonly applyUpdate: (installer: string) => Promise<unknown>;
  readonly quit: () => void;
  /** Ends the program and starts this version again. */
  readonly restart: () => void;
  readonly onState?: (state: UpdaterState) => void;
  readonly log: Log;
}

export interface Updater {
  readonly plan: UpdaterPlan;
  readonly state: UpdaterState;
  ready(): Promise<ReadyRelease | null>;
  /** Settles after the whole download when there is something to download. */
  checkNow(): Promise<CheckNowResult>;
  install(options: { readonly reason: InstallReason }): Promise<InstallReply>;
}

/** Installs silently, for this user only, and starts the new version afterwards. */
export const INSTALLER_ARGS: readonly string[] = Object.freeze(['/S', '--updated', '--force-run']);
/** With "1" a development copy updates itself, from a folder on this computer. */
export const UPDATE_TEST_FLAG = 'ZELMAR_UPDATE_TEST';

const READY_WAIT_MS = 60_000; // long enough to hash a large installer on a slow disk
const CHECK_WAIT_MS = 30 * 60_000;
const PREPARE_WAIT_MS = 5 * 60_000;
const START_FAILS_WITHIN_MS = 300;

export function updaterPlan({ profile, env }: { readonly profile: Profile; readonly env: Environment }): UpdaterPlan {
  const channel = env.ZELMAR_UPDATE_CHANNEL === UpdateChannel.Beta ? UpdateChannel.Beta : UpdateChannel.Stable;
  const off = (reason: OffReason): UpdaterPlan => Object.freeze({ enabled: false, reason, channel });
  const { name, updateUrl = '', appId = '', bundled } = profile;
  if (updateUrl === '') return off('no-update-folder');
  if (appId === '') return off('no-app-id');
  if (name === ProfileName.Dev) {
    const isTest = env[UPDATE_TEST_FLAG] === '1' && isLoopbackOrigin(updateUrl);
    return isTest ? Object.freeze({ enabled: true, reason: 'dev-test', channel }) : off('dev-profile');
  }
  if (name !== ProfileName.Uat && name !== ProfileName.Prod) return off('unknown-profile');
  return bundled === true ? Object.freeze({ enabled: true, reason: 'ok', channel }) : off('not-a-shop-build');
}

/** Settles once the installer runs; it goes on when this program ends. */
export function startInstaller(start: typeof spawn, installer: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = start(installer, INSTALLER_ARGS, { detached: true, stdio: 'ignore', windowsHide: true });
    const started = setTimeout(resolve, START_FAILS_WITHIN_MS);
    const fail = (error: Error) => {
      clearTimeout(started);
      reject(error);
    };
    child.once('error', fail);
    child.once('exit', (code) => {
      if (code !== 0) fail(new Error(`The installer ended at once (${code})`));
    });
    child.unref();
  });
}

export function createUpdater(deps: UpdaterDeps): Updater {
  const { plan, rpc, verifyRelease, canInstallNow, shutdownWorker, applyUpdate, quit, restart, onState, log } = deps;
  let state: UpdaterState = plan.enabled ? 'idle' : 'off';
  let busy = false; // stays true once the program quits for the installer

  function enter(next: UpdaterState): void {
    state = next;
    onState?.(next);
  }

  async function ready(): Promise<ReadyRelease | null> {
    if (!plan.enabled) return null;
    try {
      return readyReleaseOf(await rpc.call(AutoUpdateRpc.Ready, null, { timeoutMs: READY_WAIT_MS }));
    } catch {
      return null;
    }
  }

  async function checkNow(): Promise<CheckNowResult> {
    if (!plan.enabled) return refuse(plan.reason);
    try {
      return (await rpc.call(AutoUpdateRpc.Run, { manual: true }, { timeoutMs: CHECK_WAIT_MS })) as AutoRunReply;
    } catch {
      return refuse('check-failed');
    }
  }

  async function prepare(version: string): Promise<PrepareReply | null> {
    try {
      return (await rpc.call(AutoUpdateRpc.Prepare, { version }, { timeoutMs: PREPARE_WAIT_MS })) as PrepareReply;
    } catch {
      return null;
    }
  }

  async function installReady(reason: InstallReason): Promise<InstallReply> {
    const release = await ready();
    if (!release) return refuse('not-ready');
    const { version, dir } = release;
    if (!canInstallNow()) return refuse('bill-open');

    const checked = await verifyRelease(dir);
    if (!checked.ok || checked.manifest.version !== version) {
      log('update.install-refused', { version, reason: checked.ok ? 'other-version' : checked.reason });
      return refuse('bad-release');
    }
    const prepared = await prepare(version);
    if (!prepared?.ok) return refuse(prepared?.reason ?? 'prepare-failed');
    if (!canInstallNow()) return refuse('bill-open');

    enter('installing');
    log('update.install', { version, reason, unsent: prepared.unsent });
    try {
      await shutdownWorker();
      await applyUpdate(checked.file);
    } catch (error) {
      log('update.apply-failed', { version, code: errorCodeOf(error) });
      enter('error');
      restart();
      return refuse('apply-failed');
    }
    quit();
    return { ok: true, version, unsent: prepared.unsent };
  }

  return Object.freeze({
    plan,
    get state() {
      return state;
    },
    ready,
    checkNow,
    async install({ reason }) {
      if (!plan.enabled) return refuse(plan.reason);
      if (busy) return refuse('busy');
      busy = true;
      let reply: InstallReply | null = null;
      try {
        reply = await installReady(reason);
        return reply;
      } finally {
        busy = reply?.ok === true;
      }
    },
  } satisfies Updater);
}

function readyReleaseOf(answer: unknown): ReadyRelease | null {
  if (!isRecord(answer)) return null;
  const version = text(answer.version);
  const dir = text(answer.dir);
  return version !== null && dir !== null ? { version, dir } : null;
}

function refuse(reason: string): { readonly ok: false; readonly reason: string } {
  return { ok: false, reason };
}
