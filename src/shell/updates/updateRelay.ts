// Sends what is known of a newer version to the app page. The server's answer and the automatic update both report on it; the
// page gets one combined status.

import type { UpdateStatus } from '../../contracts/desktopBridge.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { cleanUpdateStatus } from '../checks/pageMessages.ts';
import { mergeAutoStatus } from './updateAnswers.ts';

export interface UpdateRelayDeps {
  readonly version: string;
  readonly toAppWindow: (status: UpdateStatus) => void;
}

export interface UpdateRelay {
  /** The newest status that the page got. */
  last(): UpdateStatus | null;
  /** The automatic update's own status, unchanged. */
  lastAuto(): JsonRecord | null;
  /** Takes a status of the server; anything else is ignored. */
  publishUpdate(status: unknown): void;
  onAutoStatus(status: unknown): void;
  /** Keeps a status that the page has just asked for. */
  keep(status: UpdateStatus): void;
}

export function createUpdateRelay({ version, toAppWindow }: UpdateRelayDeps): UpdateRelay {
  let last: UpdateStatus | null = null;
  let lastCheck: UpdateStatus | null = null; // the server's status before it was combined
  let lastAuto: JsonRecord | null = null;

  function send(check: unknown): void {
    const merged = cleanUpdateStatus(mergeAutoStatus(check, lastAuto));
    if (!merged) return;
    last = merged;
    toAppWindow(merged);
  }

  return Object.freeze<UpdateRelay>({
    last: () => last,
    lastAuto: () => lastAuto,
    publishUpdate(status) {
      const check = cleanUpdateStatus(status);
      if (!check) return;
      lastCheck = check;
      send(check);
    },
    onAutoStatus(status) {
      lastAuto = isRecord(status) ? status : null;
      send(lastCheck ?? { available: false, current: version });
    },
    keep(status) {
      last = status;
    },
  });
}
