// Decides which update the banner offers, and with which action. Selling goes on in any case, so "Later" hides every version, except one
// without which the server refuses new bills.

import type { DesktopKey } from '../locales/desktop/english.ts';
import type { UpdateState } from './updateNews.ts';

export interface BannerState {
  readonly version: string;
  /** The newest version is needed, not only offered. */
  readonly must: boolean;
  readonly textKey: DesktopKey;
  /** Null while there is nothing to do but wait. */
  readonly action: 'restart' | 'download' | null;
  /** The progress of the download; null when none is running. */
  readonly percent: number | null;
  readonly canWait: boolean;
  /** After this time the server refuses new bills; null when no time is set, or when it has passed. */
  readonly graceEndsAt: number | null;
}

export function updateBannerState(status: UpdateState, dismissed: ReadonlySet<string>): BannerState | null {
  const { readyVersion, available, version, mustUpdate, percent, blocksNewBills, graceEndsAt } = status;
  const isHidden = (shown: string) => dismissed.has(shown) && !blocksNewBills;
  const state = { must: mustUpdate || blocksNewBills, percent: null, canWait: !blocksNewBills, graceEndsAt: null };
  if (readyVersion !== null) {
    if (isHidden(readyVersion)) return null;
    const ready = { ...state, version: readyVersion, textKey: 'desktop.updateReady', action: 'restart' } as const;
    return blocksNewBills ? ready : { ...ready, graceEndsAt };
  }
  if (!available || version === null || isHidden(version)) return null;
  if (blocksNewBills) return { ...state, version, textKey: 'desktop.updateBlocks', action: 'download' };
  if (percent !== null) {
    return { ...state, version, textKey: 'desktop.updateDownloading', action: null, percent: Math.round(percent) };
  }
  return { ...state, version, textKey: mustUpdate ? 'desktop.updateMust' : 'desktop.updateAvailable', action: 'download' };
}
