// How long a waiting order may still be accepted.

/** Null without a countdown. `acceptMinutes` is 0 when the shop has set no limit. */
export function acceptSecondsLeft(
  { expiresAt }: { readonly expiresAt: number | null },
  serverNow: number,
  acceptMinutes: number | null = null,
): number | null {
  if (acceptMinutes === 0 || expiresAt === null) return null;
  return Math.max(0, Math.floor((expiresAt - serverNow) / 1000));
}

export const minutesSecondsText = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
