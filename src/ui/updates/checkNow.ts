import type { CheckNowReply } from '../../contracts/desktopBridge.ts';
import type { DesktopKey } from '../locales/desktop/english.ts';
import type { TextValues } from '../locales/fillText.ts';

export interface CheckNowText {
  readonly textKey: DesktopKey;
  readonly values?: TextValues;
  /** The button to offer. */
  readonly action: 'restart' | 'download' | null;
}

const FAILED: CheckNowText = Object.freeze({ textKey: 'desktop.checkFailed', action: null });

/** The answer for a user who has checked for a new version; null stands for a check without a reply. */
export function checkNowText(reply: CheckNowReply | null): CheckNowText {
  if (!reply) return FAILED;
  const { kind, must, percent } = reply;
  const version = reply.version ?? '';
  switch (kind) {
    case 'offline':
      return { textKey: 'desktop.checkOffline', action: null };
    case 'latest':
      return { textKey: 'desktop.upToDate', action: null };
    case 'ready':
      return { textKey: 'desktop.updateReady', values: { version }, action: 'restart' };
    case 'downloading':
      return { textKey: 'desktop.updateDownloading', values: { version, percent: percent ?? 0 }, action: null };
    case 'download-page':
      return { textKey: must ? 'desktop.updateMust' : 'desktop.updateAvailable', values: { version }, action: 'download' };
    default:
      return FAILED;
  }
}
