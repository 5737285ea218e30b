// Downloads newer versions in the background. It reads the signed manifest of its channel every few hours, downloads the
// installer between bills, verifies it, and leaves the installation to the main process.

import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import {
  AUTO_UPDATE_EVENT,
  type AutoRunReply,
  AutoState,
  type AutoUpdateStatus,
  type ReadyRelease,
  type UpdateChannel,
} from '../../contracts/autoUpdate.ts';
import type { Clock, TimerHandle, Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { Profile } from '../../contracts/profile.ts';
import type { ErrorReply } from '../../contracts/requests.ts';
import type { Enforcement } from '../../rules/updates/enforcement.ts';
import { MAX_MANIFEST_LENGTH } from '../../rules/updates/releaseFile.ts';
import { isNewer, parseVersion } from '../../rules/updates/version.ts';
import { errorCodeOf } from '../errorCode.ts';
import { lost, noteLoss, quietLog, quietly } from '../quietly.ts';
import { createDownloader, type DownloadFs, type SignedManifest } from './downloader.ts';
import type { FetchRange } from './httpRange.ts';
import type { TextStore } from './jsonFileStore.ts';
import { createMinimumVersion } from './minimumVersion.ts';
import { verifyReleaseDir } from './releaseFiles.ts';
import { manifestNameOf, type ReleaseKey, type ReleaseManifest, type ReleaseRule, verifyManifest } from './releaseManifest.ts';

export type AutoUpdateFs = DownloadFs & { readonly promises: Pick<typeof nodeFs.promises, 'readdir'> };

export interface AutoUpdateDeps {
  readonly profile: Pick<Profile, 'updateUrl' | 'appId' | 'updateGraceHours'>;
  readonly currentVersion: string;
  readonly channel: UpdateChannel;
  readonly fs: AutoUpdateFs;
  /** Holds a folder for each version. */
  readonly dir: string;
  readonly store: TextStore;
  readonly keys: readonly ReleaseKey[];
  readonly isOnline: () => boolean;
  /** While the cashier is at work, the download waits. */
  readonly isPaused: () => boolean;
  /** The oldest version that the cloud still takes. */
  readonly apiMinimum: () => string | null;
  readonly fetch: FetchRange;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly emit: (type: string, payload: unknown) => void;
  readonly log: Log;
}

export interface AutoUpdate {
  readonly enabled: boolean;
  status(): AutoUpdateStatus;
  /** Only one run at a time: a call during a run gets that run's result. */
  run(options?: { readonly manual?: boolean }): Promise<AutoRunReply>;
  enforcement(): Enforcement;
  /** A refusal when this version is too old for new bills; null for everything else. */
  newBillRefusal(request: unknown, online: boolean): ErrorReply | null;
  ready(): Promise<ReadyRelease | null>;
  /** Offers the version again that was ready before the program was restarted. */
  restore(): Promise<void>;
  start(): void;
  stop(): void;
}

export const AUTO_UPDATE_FIRST_MS = 30_000; // the till opens first
export const AUTO_UPDATE_EVERY_MS = 4 * 3_600_000;
export const AUTO_UPDATE_POLL_MS = 60_000;
const SIGNATURE_MAX_BYTES = 1024;
const CODE_MAX = 40; // characters

export const AutoKey = Object.freeze({
  /** The newer version that is being downloaded or ready; empty when there is none. */
  Target: 'auto.target',
  /** Epoch ms. */
  LastCheckAt: 'auto.lastCheckAt',
});

/** After these results, the download goes on within a minute of being online. */
const TAKEN_UP_AGAIN: ReadonlySet<string> = new Set(['offline', 'network', 'stopped', 'bad-file']);

type FoundRelease =
  | { readonly ok: true; readonly manifest: ReleaseManifest; readonly signed: SignedManifest }
  | { readonly ok: false; readonly reason: string };

export function createAutoUpdate(deps: AutoUpdateDeps): AutoUpdate {
  const { profile, currentVersion, channel, fs, dir, store, keys, isOnline, isPaused, fetch, clock, timers } = deps;
  const { updateUrl = '', appId = '' } = profile;
  const log = quietLog(deps.log);
  const enabled = updateUrl !== '' && keys.length > 0 && appId !== '' && parseVersion(currentVersion) !== null;
  const rule: ReleaseRule = { keys, appId, channel };
  const minimum = createMinimumVersion({
    store,
    currentVersion,
    usualGraceHours: profile.updateGraceHours ?? null,
    apiMinimum: () => (enabled ? deps.apiMinimum() : null),
    clock,
    log,
  });
  const downloader = createDownloader({
    fs,
    dir,
    fetchRange: fetch,
    isOnline,
    isPaused,
    sleep: (ms) => new Promise<void>((resolve) => timers.setTimeout(resolve, ms)),
    clock,
    log,
  });

  let state: AutoState = enabled ? AutoState.Idle : AutoState.Off;
  let percent = 0;
  let release: ReadyRelease | null = null; // whole and verified
  let running: Promise<AutoRunReply> | null = null;
  let restoring: Promise<void> | null = null;
  let wanted = false; // true when a run could not be finished and is to be repeated
  let wrongFileOf: string | null = null; // the version whose installer last differed from its manifest
  let lastTold = '';
  const waiting = new Set<TimerHandle>();

  /** The newer version that was found; null once it is running. */
  function target(): string | null {
    const version = store.get(AutoKey.Target);
    return enabled && isNewer(version, currentVersion) ? version : null;
  }

  const offered = () => (release !== null && release.version === target() ? release : null);
  const enforcement = () => minimum.enforcement(isOnline());

  function status(): AutoUpdateStatus {
    const ready = offered();
    return Object.freeze({
      enabled,
      state,
      currentVersion,
      target: target(),
      percent,
      ready: ready && { version: ready.version },
      minimumVersion: minimum.current(),
      ...enforcement(),
    });
  }

  /** Emits the status if it has changed. The percentage counts only in steps of ten. */
  function tell({ always = false } = {}): void {
    const now = status();
    const gist = JSON.stringify({ ...now, percent: Math.floor(now.percent / 10) });
    if (!always && gist === lastTold) return;
    lastTold = gist;
    quietly(() => deps.emit(AUTO_UPDATE_EVENT, now));
  }

  function enter(next: AutoState, done = percent): void {
    state = next;
    percent = done;
    tell();
  }

  const offer = (version: string, folder: string) => {
    release = { version, dir: folder };
    enter(AutoState.Ready, 100);
  };

  async function fetchRelease(): Promise<FoundRelease> {
    const url = `${updateUrl}/${manifestNameOf(channel)}`;
    const allowedOrigin = URL.parse(updateUrl)?.origin ?? '';
    try {
      const [manifest, signature] = await Promise.all([
        fetch({ url, allowedOrigin, maxBytes: MAX_MANIFEST_LENGTH }),
        fetch({ url: `${url}.sig`, allowedOrigin, maxBytes: SIGNATURE_MAX_BYTES }),
      ]);
      if (manifest.status !== 200 || signature.status !== 200) {
        return { ok: false, reason: `http-${manifest.status}/${signature.status}` };
      }
      const signed = { bytes: manifest.bytes, sig: new TextDecoder().decode(signature.bytes) };
      const checked = verifyManifest(signed.bytes, signed.sig, rule);
      store.set(AutoKey.LastCheckAt, String(clock.now()));
      return checked.ok ? { ...checked, signed } : checked;
    } catch (error) {
      wanted = true;
      return { ok: false, reason: `network-${errorCodeOf(error)?.slice(0, CODE_MAX) ?? 'unknown'}` };
    }
  }

  /** Deletes the folders of versions that will not be installed any more. */
  async function removeOldFolders(newest: string | null): Promise<void> {
    const names = await fs.promises.readdir(dir).catch(lost([], 'ENOENT'));
    const isOld = (name: string) =>
      parseVersion(name) !== null && (!isNewer(name, currentVersion) || (newest !== null && isNewer(newest, name)));
    for (const name of names.filter(isOld)) {
      await fs.promises.rm(join(dir, name), { recursive: true, force: true }).catch(noteLoss); // the next run tries again
    }
  }

  async function bringDown(manifest: ReleaseManifest, signed: SignedManifest): Promise<string> {
    const { version, file } = manifest;
    store.set(AutoKey.Target, version);
    await removeOldFolders(version);
    const whole = await downloader.readyDir(manifest);
    if (whole !== null) {
      offer(version, whole);
      return 'ready';
    }
    release = null;
    enter(AutoState.Downloading, 0);
    const result = await downloader.download(manifest, signed, `${updateUrl}/${file}`, ({ done, size }) => {
      percent = Math.min(99, Math.floor((done / size) * 100));
      tell();
    });
    if (result.ok) {
      wrongFileOf = null;
      offer(version, result.dir);
      return 'ready';
    }
    const { reason } = result;
    // A file that differs from its manifest is downloaded again within a minute, since the release may just have been published.
    // If it is still wrong, only the next check tries again; otherwise it would be downloaded all day.
    const staysWrong = reason === 'bad-file' && wrongFileOf === version;
    if (reason === 'bad-file') wrongFileOf = version;
    wanted = TAKEN_UP_AGAIN.has(reason) && !staysWrong;
    enter(AutoState.Waiting);
    return reason;
  }

  async function checkFolder(): Promise<string> {
    await restoring; // it may find the very version that is offered
    enter(AutoState.Checking);
    const found = await fetchRelease();
    if (!found.ok) {
      enter(offered() ? AutoState.Ready : AutoState.Idle);
      return found.reason;
    }
    const { manifest, signed } = found;
    const ready = offered();
    if (isNewer(ready?.version, manifest.version)) {
      enter(AutoState.Ready); // the update folder, or somebody in its place, offers an older release
      return 'older';
    }
    minimum.take(manifest);
    if (isNewer(manifest.version, currentVersion)) return bringDown(manifest, signed);
    store.set(AutoKey.Target, '');
    release = null;
    await removeOldFolders(null);
    enter(AutoState.Idle, 0);
    return 'up-to-date';
  }

  function run({ manual = false }: { readonly manual?: boolean } = {}): Promise<AutoRunReply> {
    if (running) return running;
    if (!enabled) return Promise.resolve({ ran: false, skipped: 'off' });
    wanted = !isOnline();
    if (wanted) return Promise.resolve({ ran: false, skipped: 'offline' });
    running = checkFolder().then((result) => {
      running = null;
      log('update.auto', { result, manual });
      tell({ always: true });
      return { ran: true, result };
    });
    return running;
  }

  async function takeUp(version: string): Promise<void> {
    const folder = join(dir, version);
    const checked = await verifyReleaseDir(fs, folder, rule);
    const isWhole = checked.ok && checked.manifest.version === version;
    log('update.auto', { result: isWhole ? 'restored' : 'not-restored', reason: checked.ok ? null : checked.reason });
    if (isWhole) offer(version, folder);
    restoring = null;
    tell({ always: true });
  }

  function restore(): Promise<void> {
    const version = target();
    if (!restoring && version !== null && !running && !offered()) restoring = takeUp(version);
    return restoring ?? Promise.resolve();
  }

  function after(ms: number, step: () => void): void {
    const timer = timers.setTimeout(() => {
      waiting.delete(timer);
      step();
    }, ms);
    waiting.add(timer);
  }

  function runAfter(ms: number): void {
    after(ms, () => {
      runAfter(AUTO_UPDATE_EVERY_MS);
      run();
    });
  }

  function poll(): void {
    after(AUTO_UPDATE_POLL_MS, () => {
      poll();
      minimum.track();
      if (wanted && isOnline()) run();
      tell(); // the grace period may have ended
    });
  }

  return Object.freeze({
    enabled,
    status,
    run,
    enforcement,
    newBillRefusal: (request, online) => (enabled ? minimum.newBillRefusal(request, online) : null),
    async ready() {
      await restore();
      return offered();
    },
    restore,
    start() {
      if (!enabled) return;
      minimum.track();
      restore();
      tell();
      runAfter(AUTO_UPDATE_FIRST_MS);
      poll();
    },
    stop() {
      for (const timer of waiting) timers.clearTimeout(timer);
      waiting.clear();
      downloader.stop();
    },
  } satisfies AutoUpdate);
}
