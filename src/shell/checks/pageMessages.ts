// Checks what passes between pages and main process, apart from requests. From pages: print jobs and changes of the page's
// storage, within limits that a real shop never reaches. To pages: what they may know of an update. Nothing here throws, whatever
// it is given.

import { AutoUpdateRpc } from '../../contracts/autoUpdate.ts';
import {
  type AboutInfo,
  CHECK_NOW_KINDS,
  type CheckNowReply,
  PRINT_KINDS,
  type PrintJob,
  type PrintKind,
  type UpdateStatus,
} from '../../contracts/desktopBridge.ts';
import { MAX_KV_VALUE_CHARS, type StorageDelta, type StorageSnapshot } from '../../contracts/pageStorage.ts';
import { ProfileName } from '../../contracts/profile.ts';
import { isProfileName } from '../../core/config/runProfile.ts';
import { RpcType } from '../../core/rpc.ts';
import { isRecord, type JsonRecord, recordOf } from '../../rules/values.ts';

export interface Refused {
  readonly ok: false;
  readonly reason: string;
}

/** With every default filled in. */
export interface AcceptedPrintJob extends Required<PrintJob> {
  readonly deviceName: string;
}

export const MAX_PRINT_BYTES = 1024 * 1024; // UTF-8
export const MAX_KV_DELTA_KEYS = 2000;
export const MAX_KV_SNAPSHOT_CHARS = 20 * 1024 * 1024;
const KV_KEY_CHARS = 1024;
const DEVICE_NAME_CHARS = 256;
const COPIES_MAX = 5;
const PAPER_WIDTHS_MM: readonly unknown[] = [48, 58, 72, 80, 210];
const DOWNLOAD_URL_CHARS = 2048;

/** The data worker's calls that concern the whole computer: pictures and updates. */
export const MainRpc = Object.freeze({
  ImageGet: RpcType.ImageGet,
  UpdateCheck: RpcType.UpdateCheck,
  UpdateGet: RpcType.UpdateGet,
  UpdateWhatsNew: RpcType.UpdateWhatsNew,
  UpdateSeen: RpcType.UpdateSeen,
  UpdateAutoStatus: AutoUpdateRpc.Status,
  UpdateAutoRun: AutoUpdateRpc.Run,
  UpdateAutoReady: AutoUpdateRpc.Ready,
  UpdateAutoPrepare: AutoUpdateRpc.Prepare,
});

const refused = (reason: string): Refused => Object.freeze({ ok: false, reason });
const isAbsentOrFlag = (value: unknown) => value === undefined || typeof value === 'boolean';

// ── Print jobs ──

const PRINT_FIELDS: ReadonlySet<string> = new Set(['kind', 'html', 'copies', 'deviceName', 'silent', 'widthMm', 'drawer']);

export function validatePrintJob(job: unknown): { readonly ok: true; readonly job: AcceptedPrintJob } | Refused {
  if (!isRecord(job)) return refused('not-an-object');
  if (Object.keys(job).some((field) => !PRINT_FIELDS.has(field))) return refused('unknown-field');
  const { kind, html, copies = 1, silent, drawer } = job;
  const deviceName = job.deviceName ?? '';
  const widthMm = job.widthMm ?? null;
  if (!isPrintKind(kind)) return refused('kind');
  if (typeof html !== 'string' || html === '') return refused('html');
  if (Buffer.byteLength(html) > MAX_PRINT_BYTES) return refused('too-large');
  if (typeof copies !== 'number' || !Number.isInteger(copies) || copies < 1 || copies > COPIES_MAX) return refused('copies');
  if (typeof deviceName !== 'string' || deviceName.length > DEVICE_NAME_CHARS || /[\u0000-\u001f\u007f]/.test(deviceName)) {
    return refused('deviceName');
  }
  if (!isAbsentOrFlag(silent)) return refused('silent');
  if (!isAbsentOrFlag(drawer)) return refused('drawer');
  if (widthMm !== null && !PAPER_WIDTHS_MM.includes(widthMm)) return refused('widthMm');
  const width = widthMm === null ? null : Number(widthMm);
  const flags = { silent: silent !== false, drawer: drawer === true };
  return Object.freeze({ ok: true, job: Object.freeze({ kind, html, copies, deviceName, widthMm: width, ...flags }) });
}

const isPrintKind = (value: unknown): value is PrintKind => PRINT_KINDS.some((kind) => kind === value);

// ── The page's storage ──

/** A change is accepted as a whole or not at all, because a held bill and its emptied cart are in the same one. */
export function validateKvDelta(
  delta: unknown,
  snapshot: StorageSnapshot = {},
): { readonly ok: true; readonly delta: StorageDelta } | Refused {
  if (!isRecord(delta)) return refused('not-an-object');
  const set = delta.set ?? {};
  const remove: unknown = delta.remove ?? [];
  if (!isRecord(set)) return refused('set-not-an-object');
  if (!Array.isArray(remove)) return refused('remove-not-an-array');
  const entries = Object.entries(set);
  if (entries.length + remove.length > MAX_KV_DELTA_KEYS) return refused('too-many-keys');
  const texts: [string, string][] = [];
  for (const [key, value] of entries) {
    if (typeof value !== 'string') return refused('value-not-a-string');
    if (value.length > MAX_KV_VALUE_CHARS || key.length > KV_KEY_CHARS) return refused('value-too-large');
    texts.push([key, value]);
  }
  if (!remove.every((key) => typeof key === 'string')) return refused('remove-not-strings');
  const accepted = Object.freeze({ clear: delta.clear === true, set: Object.fromEntries(texts), remove: [...remove] });
  if (sizeAfter(snapshot, accepted) > MAX_KV_SNAPSHOT_CHARS) return refused('snapshot-too-large');
  return Object.freeze({ ok: true, delta: accepted });
}

function sizeAfter(snapshot: StorageSnapshot, { clear, set, remove }: StorageDelta): number {
  const sizeOf = (entries: [string, string][]) => entries.reduce((sum, [key, value]) => sum + key.length + value.length, 0);
  const gone = new Set(remove);
  const kept = clear ? [] : Object.entries(snapshot).filter(([key]) => !gone.has(key) && !Object.hasOwn(set, key));
  return sizeOf(kept) + sizeOf(Object.entries(set));
}

// ── What a page may know of an update ──

/** "2.1" or "2.1.3". */
export function validVersion(value: unknown): string | null {
  return typeof value === 'string' && /^\d{1,4}\.\d{1,4}(\.\d{1,6})?$/.test(value) ? value : null;
}

const finite = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);

function downloadAddress(value: unknown): string | null {
  return typeof value === 'string' && value.length <= DOWNLOAD_URL_CHARS && /^https?:\/\//i.test(value) ? value : null;
}

export function cleanUpdateStatus(status: unknown): UpdateStatus | null {
  if (!isRecord(status)) return null;
  const percent = finite(status.percent);
  return Object.freeze({
    available: status.available === true,
    version: validVersion(status.version),
    current: validVersion(status.current),
    mustUpdate: status.mustUpdate === true,
    checkedAt: finite(status.checkedAt),
    downloadUrl: downloadAddress(status.downloadUrl),
    showWhatsNew: validVersion(status.showWhatsNew),
    readyVersion: validVersion(status.readyVersion),
    percent: percent !== null && percent >= 0 && percent <= 100 ? Math.round(percent) : null,
    blocksNewBills: status.blocksNewBills === true,
    graceEndsAt: finite(status.graceEndsAt),
  });
}

/** `outcome` is the result of the shared manual check; any other value counts as offline. */
export function checkNowReplyOf(outcome: unknown, runningVersion: unknown): CheckNowReply {
  const current = validVersion(runningVersion);
  if (!isRecord(outcome) || outcome.offline === true) {
    return Object.freeze({ kind: 'offline', version: null, current, percent: null, must: false });
  }
  const server: JsonRecord = recordOf(outcome.server);
  const auto: JsonRecord = isRecord(outcome.auto) && outcome.auto.enabled === true ? outcome.auto : {};
  const named = isRecord(outcome.reply) ? outcome.reply.kind : null;
  const kind = CHECK_NOW_KINDS.find((known) => known === named) ?? 'failed';
  const versions: Partial<Record<typeof kind, unknown>> = {
    ready: isRecord(auto.ready) ? auto.ready.version : null,
    downloading: auto.target,
    'download-page': server.version,
  };
  return Object.freeze({
    kind,
    version: validVersion(versions[kind]),
    current,
    percent: kind === 'downloading' ? wholePercent(auto.percent) : null,
    must: server.mustUpdate === true || auto.belowMinimum === true,
  });
}

/** Never 100, because the download is still checked at the end. */
function wholePercent(value: unknown): number | null {
  const percent = value == null ? Number.NaN : Number(value);
  return Number.isFinite(percent) ? Math.min(99, Math.max(0, Math.floor(percent))) : null;
}

export function aboutInfoOf(version: unknown, profileName: unknown, bundled: unknown): AboutInfo {
  return Object.freeze({
    version: validVersion(version),
    profile: isProfileName(profileName) ? profileName : ProfileName.Dev,
    bundled: bundled === true,
  });
}
