// A page that is loaded again (an update, a key pressed by mistake) shouldn't ask for the PIN of somebody who is still there. So the page
// remembers, as long as its window lives, who unlocked it last and when he was last heard of.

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

/** When the page has just been loaded. */
export function needsUnlock(
  marker: UnlockedMarker | null,
  { userId, businessId }: Pick<UnlockedMarker, 'userId' | 'businessId'>,
  idleMinutes: number,
  now: number,
): boolean {
  if (marker?.userId !== userId || marker.businessId !== businessId) return true;
  const away = now - marker.lastActive; // below 0 when the clock was set back, and then nobody knows
  return idleMinutes > 0 && !(away >= 0 && away < idleMinutes * 60_000);
}
