// Asks the backup service once a minute to make a backup if one is due and the till is idle.

import type { TimerHandle, Timers } from '../../../contracts/clock.ts';
import { backgroundTimers } from '../../clock/backgroundTimers.ts';
import { noteLoss } from '../../quietly.ts';
import type { BackupService } from './backupService.ts';

export interface BackupSchedulerOptions {
  readonly pollMs?: number;
  readonly firstDelayMs?: number;
}

export interface BackupScheduler {
  start(): void;
  /** Asks once more after this delay, for example when a shift was closed; does nothing while stopped. */
  soon(delayMs: number): void;
  stop(): void;
}

export const BACKUP_POLL_MS = 60_000;
const FIRST_DELAY_MS = 5 * 60_000;

export function createBackupScheduler(
  service: Pick<BackupService, 'runWhenIdle'>,
  timers: Timers = backgroundTimers,
  { pollMs = BACKUP_POLL_MS, firstDelayMs = FIRST_DELAY_MS }: BackupSchedulerOptions = {},
): BackupScheduler {
  let first: TimerHandle | null = null;
  let periodic: TimerHandle | null = null; // null while stopped
  let checking = false;

  async function check(): Promise<void> {
    if (checking) return;
    checking = true;
    await service.runWhenIdle().catch(noteLoss); // asked again in a minute
    checking = false;
  }

  function armPeriodic(): void {
    periodic = timers.setTimeout(() => {
      armPeriodic();
      check();
    }, pollMs);
  }

  return Object.freeze({
    start(): void {
      if (periodic !== null) return;
      first = timers.setTimeout(check, firstDelayMs);
      armPeriodic();
    },
    soon(delayMs: number): void {
      if (periodic !== null) timers.setTimeout(() => periodic !== null && check(), delayMs);
    },
    stop(): void {
      for (const timer of [first, periodic]) if (timer !== null) timers.clearTimeout(timer);
      first = null;
      periodic = null;
    },
  });
}
