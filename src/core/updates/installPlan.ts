// Prepares the installation of a new version: waiting items are uploaded if there is internet, and the account's database is
// copied. Without internet, the items are kept and uploaded after the update.

import type { PrepareReply } from '../../contracts/autoUpdate.ts';
import type { Timers } from '../../contracts/clock.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import type { BackupService } from '../maintenance/backups/backupService.ts';
import { noteLoss } from '../quietly.ts';

/** What the preparation needs of the open account. */
export interface OpenAccount {
  saleBusy(): boolean;
  readonly services: { unsentCount(): number; syncNow(): Promise<unknown> };
  /** Null for a database in memory. */
  readonly backup: Pick<BackupService, 'whenIdle' | 'beforeUpdate'> | null;
}

export interface PrepareInstallDeps {
  /** Null when nobody's account is open. */
  readonly core: OpenAccount | null;
  readonly isOnline: () => boolean;
  /** The version to be installed; the database copy is named after it. */
  readonly version?: string;
  readonly timers?: Timers;
  readonly uploadWaitMs?: number;
}

export const PREPARE_UPLOAD_WAIT_MS = 20_000; // the cashier is waiting

export async function prepareInstall(deps: PrepareInstallDeps): Promise<PrepareReply> {
  const { core, isOnline, version = '', timers = backgroundTimers, uploadWaitMs = PREPARE_UPLOAD_WAIT_MS } = deps;
  const reply: PrepareReply = { ok: true, reason: null, unsent: 0, uploaded: false, backup: null };
  if (!core) return reply;
  try {
    if (core.saleBusy()) return { ...reply, ok: false, reason: 'bill-in-progress' };
    const before = core.services.unsentCount();
    if (before > 0 && isOnline()) await atMost(uploadWaitMs, core.services.syncNow(), timers);
    const unsent = core.services.unsentCount();
    const counted = { ...reply, unsent, uploaded: unsent < before };
    if (!core.backup) return counted;
    await core.backup.whenIdle(); // otherwise a daily copy that is being made would be taken for this one
    const copy = await core.backup.beforeUpdate(version);
    return copy.ok ? { ...counted, backup: copy.file ?? null } : { ...counted, ok: false, reason: 'backup-failed' };
  } catch (error) {
    noteLoss(error);
    return { ...reply, ok: false, reason: 'prepare-failed' };
  }
}

async function atMost(ms: number, work: Promise<unknown>, timers: Timers): Promise<void> {
  let timer: unknown;
  const limit = new Promise<void>((resolve) => {
    timer = timers.setTimeout(resolve, ms);
  });
  await Promise.race([work, limit]).finally(() => timers.clearTimeout(timer));
}
