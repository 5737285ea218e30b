// The sound for a new online order. It must be heard in a busy shop, and repeats until somebody has answered the order. Only the normal sound
// stops earlier: after a few times while the list of orders is open.

import type { PageStore } from '../../base/pageStore.ts';

export const AlertMode = Object.freeze({ OFF: 'off', NORMAL: 'normal', LOUD: 'loud' });
export type AlertMode = (typeof AlertMode)[keyof typeof AlertMode];

export interface AlertSettings {
  readAlertMode(): AlertMode;
  writeAlertMode(mode: AlertMode): void;
}

export interface AlertConditions {
  readonly mode: AlertMode;
  /** With several windows, only one makes the sound. */
  readonly isLeader: boolean;
  readonly waiting: number;
  readonly latestId: number;
  /** The newest order at the time of the last sound. */
  readonly lastLatestId: number;
  /** In ms by the same clock as `nowMs`; null for never. */
  readonly lastPlayedAt: number | null;
  readonly nowMs: number;
  readonly inboxOpen: boolean;
  /** How often it has sounded for the same orders while the list was open. */
  readonly playsWhileOpen: number;
}

/** Frequencies in hertz that sound together, then start and length in seconds. */
export type Tone = readonly [frequencies: readonly number[], start: number, length: number];

export const ALERT_SOUND_FILE = '/sounds/new-order.mp3';

const RING = [440, 480]; // Hz, as a telephone rings
export const LOUD_TONES: readonly Tone[] = [0, 0.6, 1.6, 2.2, 2.8].map((start) => [RING, start, 0.4]);
/** Used when the sound file can't be played. */
export const SOFT_TONES: readonly Tone[] = [
  [[880], 0, 0.16],
  [[1320], 0.18, 0.16],
  [[880], 0.36, 0.16],
  [[1320], 0.54, 0.16],
];

const ALERT_MODE_KEY = 'onlineOrders.alert';
const OLDER_KEY = 'onlineOrders.sound'; // an older setting: "off" or missing
const REPEATS_WHILE_OPEN = 3;

export function createAlertSettings(store: Pick<PageStore, 'get' | 'set'>): AlertSettings {
  return Object.freeze<AlertSettings>({
    readAlertMode() {
      const stored = store.get(ALERT_MODE_KEY);
      const chosen = Object.values(AlertMode).find((mode) => mode === stored);
      return chosen ?? (store.get(OLDER_KEY) === 'off' ? AlertMode.OFF : AlertMode.LOUD);
    },
    writeAlertMode: (mode) => void store.set(ALERT_MODE_KEY, mode),
  });
}

/** In ms; null = silent. */
export function alertRepeatMs(mode: AlertMode): number | null {
  if (mode === AlertMode.OFF) return null;
  return mode === AlertMode.LOUD ? 10_000 : 30_000;
}

export function shouldPlayAlert(now: AlertConditions): boolean {
  const repeatMs = alertRepeatMs(now.mode);
  if (repeatMs === null || !now.isLeader || now.waiting <= 0) return false;
  if (now.latestId > now.lastLatestId) return true;
  if (now.mode === AlertMode.NORMAL && now.inboxOpen && now.playsWhileOpen >= REPEATS_WHILE_OPEN) return false;
  return now.lastPlayedAt === null || now.nowMs - now.lastPlayedAt >= repeatMs;
}
