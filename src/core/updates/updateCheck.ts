// Asks the cloud every few hours whether there is a newer version, and stores the answer and its release notes on this computer.
// A failed request changes nothing. Whether a version is too old for new bills is decided in minimumVersion.ts.

import type { UpdateChannel } from '../../contracts/autoUpdate.ts';
import type { Clock, TimerHandle, Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { type Profile, ProfileName } from '../../contracts/profile.ts';
import { type ApiAnswer, Purpose, type Transport } from '../../contracts/transport.ts';
import { compareVersions, isNewer } from '../../rules/updates/version.ts';
import { parseRecord } from '../../rules/values.ts';
import { isLoopbackOrigin } from '../config/addresses.ts';
import { lost, quietLog, quietly } from '../quietly.ts';
import type { TextStore } from './jsonFileStore.ts';
import { mergeNotes, parseUpdateReply, type ReleaseNote, type UpdateReply } from './updateReply.ts';

export interface UpdateCheckDeps {
  readonly transport: Transport;
  readonly store: TextStore;
  readonly currentVersion: string;
  readonly profile: Pick<Profile, 'name' | 'apiOrigin'>;
  readonly isOnline: () => boolean;
  /** True while the server is busy and gets no requests. */
  readonly isBackingOff: () => boolean;
  readonly channel: UpdateChannel;
  /** The language of the release notes. */
  readonly language: () => string;
  /** System and processor, such as "win32-x64". */
  readonly platform: string;
  /** The hosts to which update notices may link. */
  readonly linkHosts: readonly string[];
  readonly clock: Pick<Clock, 'now'>;
  readonly timers: Timers;
  readonly onStatus: (status: UpdateStatus) => void;
  readonly log: Log;
}

export interface UpdateStatus {
  readonly currentVersion: string;
  readonly profile: ProfileName;
  readonly channel: UpdateChannel;
  readonly updateAvailable: boolean;
  readonly latestVersion: string | null;
  readonly minimumVersion: string | null;
  readonly mustUpdate: boolean;
  readonly blocksSelling: false;
  readonly downloadUrl: string | null;
  /** Time of the last good answer. */
  readonly checkedAt: number | null;
  readonly whatsNewPending: boolean;
  readonly autoInstall: false;
}

export interface CheckResult {
  readonly checked: boolean;
  readonly skipped: 'not-our-server' | 'offline' | 'server-busy' | 'no-answer' | null;
  readonly status: UpdateStatus;
}

export interface UpdateCheck {
  /** From what is stored, without the network. */
  status(): UpdateStatus;
  check(options?: { readonly manual?: boolean }): Promise<CheckResult>;
  /** For a check that a user has asked for. */
  checkNow(): Promise<CheckResult>;
  /** The note on the running version. */
  whatsNew(): { readonly pending: boolean; readonly note: ReleaseNote | null };
  markWhatsNewSeen(): { readonly ok: true };
  start(): void;
  stop(): void;
}

export const UPDATE_CHECK_PATH = '/v1/AppUpdate/Desktop';
export const UPDATE_FIRST_CHECK_MS = 30_000; // the till opens first
export const UPDATE_CHECK_EVERY_MS = 4 * 3_600_000;
export const UPDATE_CHECK_TIMEOUT_MS = 10_000;

export const UpdateKey = Object.freeze({
  State: 'update.state',
  LastRunVersion: 'update.lastRunVersion',
  WhatsNewSeen: 'update.whatsNewSeen',
  /** The version that this computer was updated to. */
  WhatsNewFor: 'update.whatsNewFor',
});

interface Known extends UpdateReply {
  readonly checkedAt: number | null;
}

export function createUpdateCheck(deps: UpdateCheckDeps): UpdateCheck {
  const { transport, store, currentVersion, profile, isOnline, isBackingOff, channel, clock, timers, onStatus } = deps;
  if (!transport || !store || !profile || !isOnline) {
    throw new TypeError('createUpdateCheck: transport, store, profile and isOnline are required');
  }
  const log = quietLog(deps.log);
  const linkRule = { profile: profile.name, linkHosts: deps.linkHosts };
  const read = (key: string) => quietly(() => store.get(key)) ?? null;
  const write = (key: string, value: string) => void quietly(() => store.set(key, value));

  let known = knownFrom(read(UpdateKey.State));
  let running: Promise<CheckResult> | null = null;
  let timer: TimerHandle | null = null;

  const lastRun = read(UpdateKey.LastRunVersion);
  if (lastRun !== currentVersion) {
    if (isNewer(currentVersion, lastRun)) write(UpdateKey.WhatsNewFor, currentVersion); // a first install has nothing new
    write(UpdateKey.LastRunVersion, currentVersion);
  }

  /** The stored answer passes the same checks as a new one, since anybody can change the file on the disk. */
  function knownFrom(json: string | null): Known {
    const { checkedAt, notes, ...stored } = parseRecord(json);
    const reply = parseUpdateReply({ ...stored, releaseNotes: notes }, linkRule);
    const nothing = { latestVersion: null, minimumVersion: null, forceUpdate: false, downloadUrl: null, notes: [] };
    return { ...(reply ?? nothing), checkedAt: typeof checkedAt === 'number' ? checkedAt : null };
  }

  const note = () => known.notes.find(({ version }) => compareVersions(version, currentVersion) === 0) ?? null;

  const isPending = () =>
    read(UpdateKey.WhatsNewFor) === currentVersion && read(UpdateKey.WhatsNewSeen) !== currentVersion && note() !== null;

  function status(): UpdateStatus {
    const { latestVersion, minimumVersion, forceUpdate, downloadUrl, checkedAt } = known;
    const updateAvailable = isNewer(latestVersion, currentVersion);
    return Object.freeze({
      currentVersion,
      profile: profile.name,
      channel,
      updateAvailable,
      latestVersion,
      minimumVersion,
      mustUpdate: updateAvailable && (forceUpdate || isNewer(minimumVersion, currentVersion)),
      blocksSelling: false,
      downloadUrl: updateAvailable ? downloadUrl : null,
      checkedAt,
      whatsNewPending: isPending(),
      autoInstall: false,
    });
  }

  const tell = () => void quietly(() => onStatus(status()));
  const withoutTime = () => JSON.stringify({ ...status(), checkedAt: null });

  function reasonToSkip(): CheckResult['skipped'] {
    if (profile.name === ProfileName.Dev && !isLoopbackOrigin(profile.apiOrigin)) return 'not-our-server';
    if (!isOnline()) return 'offline';
    return isBackingOff() ? 'server-busy' : null;
  }

  async function fetchReply(): Promise<UpdateReply | null> {
    const answer = await transport.send({
      method: 'GET',
      path: UPDATE_CHECK_PATH,
      params: { version: currentVersion, channel, platform: deps.platform, language: deps.language() },
      purpose: Purpose.Online,
      timeoutMs: UPDATE_CHECK_TIMEOUT_MS,
    });
    return parseUpdateReply(bodyOf(answer), linkRule);
  }

  async function ask(manual: boolean): Promise<CheckResult> {
    const reply = await fetchReply().catch(lost(null)); // reading the language fails while the account is closing
    log('update.check', { result: reply ? 'ok' : 'silent', manual });
    if (!reply) return { checked: false, skipped: 'no-answer', status: status() };
    const before = withoutTime();
    known = {
      ...reply,
      latestVersion: reply.latestVersion ?? known.latestVersion,
      notes: mergeNotes(reply.notes, known.notes),
      checkedAt: clock.now(),
    };
    write(UpdateKey.State, JSON.stringify(known));
    if (withoutTime() !== before) tell();
    return { checked: true, skipped: null, status: status() };
  }

  function check({ manual = false }: { readonly manual?: boolean } = {}): Promise<CheckResult> {
    if (running) return running;
    const skipped = reasonToSkip();
    if (skipped) return Promise.resolve({ checked: false, skipped, status: status() });
    running = ask(manual).finally(() => {
      running = null;
    });
    return running;
  }

  function schedule(ms: number): void {
    timer = timers.setTimeout(() => {
      schedule(UPDATE_CHECK_EVERY_MS);
      check();
    }, ms);
  }

  return Object.freeze({
    status,
    check,
    checkNow: () => check({ manual: true }),
    whatsNew: () => ({ pending: isPending(), note: note() }),
    markWhatsNewSeen() {
      write(UpdateKey.WhatsNewSeen, currentVersion);
      tell();
      return { ok: true };
    },
    start: () => schedule(UPDATE_FIRST_CHECK_MS),
    stop: () => timers.clearTimeout(timer),
  } satisfies UpdateCheck);
}

function bodyOf({ networkError, httpStatus, ok, code, details, raw }: ApiAnswer): unknown {
  if (networkError !== null || httpStatus !== 200) return null;
  if (ok) return details;
  return code === null ? raw : null;
}
