// Warns the shop while the disk still has room, and tells the error of a full disk from all others, so that no bill fails to be
// saved unnoticed. Low space alone refuses nothing: bills are saved for as long as the disk takes them.

import { statfs } from 'node:fs/promises';
import type { TimerHandle, Timers } from '../../contracts/clock.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { noteLoss } from '../quietly.ts';

export interface FolderStatistics {
  statfs?(dir: string): Promise<{ readonly bavail: number | bigint; readonly bsize: number | bigint }>;
}

export interface DiskStatus {
  readonly level: DiskLevel;
  readonly freeBytes: number | null;
  readonly text: string | null;
}

export interface DiskMonitorDeps {
  readonly dir: string;
  readonly freeBytes?: (dir: string) => Promise<number | null>;
  /** Called once for each change of level. */
  readonly onChange?: (status: DiskStatus) => void;
  readonly timers?: Timers;
  readonly intervalMs?: number;
}

export interface DiskMonitor {
  check(): Promise<DiskStatus>;
  /** The last status, without touching the disk. */
  status(): DiskStatus;
  start(): void;
  stop(): void;
}

const MIB = 1024 * 1024;
export const LOW_DISK_BYTES = 500 * MIB;
export const CRITICAL_DISK_BYTES = 50 * MIB; // a day of bills still fits
export const DISK_CHECK_MS = 10 * 60_000;
export const DISK_FULL_CODE = 'DISK_FULL';

export const DiskLevel = Object.freeze({ Ok: 'ok', Low: 'low', Critical: 'critical', Unknown: 'unknown' });
export type DiskLevel = (typeof DiskLevel)[keyof typeof DiskLevel];

export const DiskText = Object.freeze({
  low: 'This computer is running out of space (less than 500 MB free). Free some space so bills keep saving.',
  critical: 'This computer is almost full. Free space now - bills may stop saving.',
  full: 'The bill was NOT saved: this computer is out of disk space. Free some space and try again.',
});

const SQLITE_FULL = 13;
const FULL_MESSAGE = /database or disk is full|no space left on device|not enough space on the disk/i;

/** Free bytes for the current user on the disk of the folder; null when they can't be read. */
export async function freeBytesOf(dir: string, fs: FolderStatistics = { statfs }): Promise<number | null> {
  try {
    const statistics = await fs.statfs?.(dir);
    if (!statistics) return null;
    const bytes = Number(statistics.bavail) * Number(statistics.bsize);
    return Number.isFinite(bytes) && bytes >= 0 ? bytes : null;
  } catch (error) {
    noteLoss(error);
    return null;
  }
}

export function diskLevel(bytes: number | null): DiskLevel {
  if (bytes === null || !Number.isFinite(bytes)) return DiskLevel.Unknown;
  if (bytes < CRITICAL_DISK_BYTES) return DiskLevel.Critical;
  return bytes < LOW_DISK_BYTES ? DiskLevel.Low : DiskLevel.Ok;
}

export function isDiskFullError(error: unknown): boolean {
  if (typeof error !== 'object' || error === null) return false;
  const { code, errcode, errno, message } = error as Readonly<Record<string, unknown>>;
  const codeText = String(code ?? '');
  const messageText = String(message ?? '');
  if (codeText === 'SQLITE_FULL' || codeText === 'ENOSPC') return true;
  // On POSIX systems errno 13 alone means "permission denied".
  const isNumberFull = Number(errcode) === SQLITE_FULL || Number(errno) === SQLITE_FULL;
  if (isNumberFull && (/full/i.test(messageText) || codeText.startsWith('ERR_SQLITE'))) return true;
  return FULL_MESSAGE.test(messageText);
}

export function createDiskMonitor(deps: DiskMonitorDeps): DiskMonitor {
  const { dir, freeBytes = freeBytesOf, onChange, timers = backgroundTimers, intervalMs = DISK_CHECK_MS } = deps;
  let last: DiskStatus = { level: DiskLevel.Unknown, freeBytes: null, text: null };
  let running: Promise<DiskStatus> | null = null;
  let timer: TimerHandle | null = null;

  function report(status: DiskStatus): void {
    try {
      onChange?.({ ...status });
    } catch (error) {
      noteLoss(error); // the checks go on
    }
  }

  async function measure(): Promise<DiskStatus> {
    const bytes = await freeBytes(dir);
    const level = diskLevel(bytes);
    const text = level === DiskLevel.Low || level === DiskLevel.Critical ? DiskText[level] : null;
    const status: DiskStatus = { level, freeBytes: bytes, text };
    const changed = level !== last.level;
    last = status;
    if (changed) report(status);
    return status;
  }

  async function check(): Promise<DiskStatus> {
    running ??= measure().finally(() => {
      running = null;
    });
    return { ...(await running) };
  }

  function checkAndWait(): void {
    check().catch(noteLoss); // the next interval tries again
    timer = timers.setTimeout(checkAndWait, intervalMs);
  }

  return Object.freeze({
    check,
    status: () => ({ ...last }),
    start() {
      if (timer === null) checkAndWait();
    },
    stop() {
      if (timer !== null) timers.clearTimeout(timer);
      timer = null;
    },
  });
}
