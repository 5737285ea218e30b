// When the page is reloaded, for an update or by mistake, a user who is still there should not have to type his PIN. So the page stores,
// until its window closes, who has unlocked it last and when he was last active.

import { isRecord } from '../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../../base/pageStore.ts';

export interface UnlockedMarker {
  readonly userId: string;
  /** Empty when no shop was chosen. */
  readonly businessId: string;
  readonly lastActive: number;
}

export const UNLOCK_MARKER = 'pos_pin_unlocked_v1';

export function readUnlockMarker(session: PageStore): UnlockedMarker | null {
  const marker = readStoredJson(session, UNLOCK_MARKER);
  if (!isRecord(marker)) return null;
  const { userId, businessId, lastActive } = marker;
  return { userId: String(userId ?? ''), businessId: String(businessId ?? ''), lastActive: Number(lastActive) };
}

export const writeUnlockMarker = (session: PageStore, marker: UnlockedMarker): void =>
  void session.set(UNLOCK_MARKER, JSON.stringify(marker));

/** Whether a page that was just loaded has to ask for the PIN. */
export function needsUnlock(
  marker: UnlockedMarker | null,
  { userId, businessId }: Pick<UnlockedMarker, 'userId' | 'businessId'>,
  idleMinutes: number,
  now: number,
): boolean {
  if (marker?.userId !== userId || marker.businessId !== businessId) return true;
  const away = now - marker.lastActive; // negative when the clock was set back; the time away is then unknown
  return idleMinutes > 0 && !(away >= 0 && away < idleMinutes * 60_000);
}
