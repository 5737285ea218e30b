// Sends the sync status to the pages. The data worker knows what waits for upload; the main process adds what only it can know:
// that the worker is being replaced, that the session has ended, that the catalog has changed since the page read it.

import { SyncState } from '../../contracts/outbox.ts';
import { SessionLostReason } from '../../contracts/session.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { isOnlineStatus } from '../onlineStatus.ts';

export interface StatusRelayDeps {
  readonly toAppWindow: (status: JsonRecord) => void;
  readonly toProblemsWindow: (status: JsonRecord) => void;
  readonly now: () => number;
}

export interface StatusRelay {
  /** The newest status that the pages got; null before the first. */
  last(): JsonRecord | null;
  online(): boolean;
  /** How many items wait for upload, by the last status; 0 without one. */
  unsent(): number;
  fromWorker(status: unknown): void;
  sendRestarting(): void;
  sessionLost(reason: unknown): void;
  catalogChanged(): void;
  connectivity(word: string): void;
}

const NO_STATUS: JsonRecord = Object.freeze({ unsent: 0, oldestUnsentAt: null });

/** Rises with every change, even within one millisecond or after the clock was set back. */
function nextCatalogStamp(last: number, now: number): number {
  return Math.max(Number.isFinite(now) ? now : 0, (Number.isFinite(last) ? last : 0) + 1);
}

export function createStatusRelay({ toAppWindow, toProblemsWindow, now }: StatusRelayDeps): StatusRelay {
  let last: JsonRecord | null = null;
  let online = false;
  let catalogChangedAt = 0; // 0 = no change since the start

  function send(status: JsonRecord): void {
    last = status;
    toAppWindow(status);
    toProblemsWindow(status);
  }

  return Object.freeze<StatusRelay>({
    last: () => last,
    online: () => online,
    unsent: () => (typeof last?.unsent === 'number' ? last.unsent : 0),

    fromWorker(status) {
      if (!isRecord(status)) return;
      online = isOnlineStatus(status);
      send(catalogChangedAt > 0 ? { ...status, catalogChangedAt } : status);
    },

    sendRestarting: () => send({ ...(last ?? NO_STATUS), state: SyncState.Restarting }),

    sessionLost(reason) {
      const sessionEnded = reason === SessionLostReason.LoggedInElsewhere ? 'terminated' : 'reauth';
      send({ ...(last ?? NO_STATUS), state: SyncState.Reauth, sessionEnded });
    },

    catalogChanged() {
      catalogChangedAt = nextCatalogStamp(catalogChangedAt, now());
      if (last?.state === undefined) return; // the first status will carry it
      last = { ...last, catalogChangedAt };
      toAppWindow(last);
    },

    connectivity(word) {
      const isNew = word !== last?.connectivity;
      last = { ...last, connectivity: word };
      online = isOnlineStatus(last);
      if (isNew && last.state !== undefined) send(last);
    },
  });
}
