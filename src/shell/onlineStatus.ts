// Whether the server answers now, as the last word of the data worker has it. Every question that offers an upload asks here.

import { SyncState } from '../contracts/outbox.ts';
import { ConnectivityState } from '../core/net/reachability.ts';
import { isRecord } from '../rules/values.ts';

/** No status yet counts as offline: nothing is offered that may not work. */
export function isOnlineStatus(status: unknown): boolean {
  if (!isRecord(status)) return false;
  if (typeof status.connectivity === 'string') return status.connectivity === ConnectivityState.Online;
  return String(status.state).toLowerCase() !== SyncState.Offline.toLowerCase();
}
