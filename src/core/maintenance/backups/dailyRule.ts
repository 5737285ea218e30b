// Decides when a daily copy is due and how long the till must have been quiet for it. After the clock was set back, the newest
// copy may be dated in the future, which says nothing about its age: then the newest copy dated in the past counts if it is
// recent, and otherwise a copy is due at once.

export const DAILY_BACKUP_MS = 24 * 3_600_000; // overdue from this age on
export const BACKUP_DUE_MS = 20 * 3_600_000;
export const BACKUP_IDLE_MS = 180_000;
export const BACKUP_OVERDUE_IDLE_MS = 60_000;
export const BACKUP_SHIFT_CLOSE_IDLE_MS = 20_000; // the day is over: nobody comes back within half a minute
export const BACKUP_SHIFT_CLOSE_MIN_AGE_MS = 6 * 3_600_000;

/** `madeAt`: the times of the daily copies, newest first. */
export function dailyAgeMs(madeAt: readonly number[], now: number): number {
  const [newest] = madeAt;
  if (newest === undefined) return Number.POSITIVE_INFINITY;
  if (newest <= now) return now - newest;
  const past = madeAt.find((time) => time <= now);
  return past !== undefined && now - past < BACKUP_DUE_MS ? now - past : Number.POSITIVE_INFINITY;
}

/** The quiet time that a daily copy needs now; null when none is due. */
export function quietNeededMs(ageMs: number, shiftClosed: boolean): number | null {
  if (shiftClosed && ageMs >= BACKUP_SHIFT_CLOSE_MIN_AGE_MS) return BACKUP_SHIFT_CLOSE_IDLE_MS;
  if (ageMs >= DAILY_BACKUP_MS) return BACKUP_OVERDUE_IDLE_MS;
  return ageMs >= BACKUP_DUE_MS ? BACKUP_IDLE_MS : null;
}
