// Whether the server can be reached, by the data worker's last status. Every question that offers an upload uses this.

import { SyncState } from '../contracts/outbox.ts';
import { ConnectivityState } from '../core/net/reachability.ts';
import { isRecord } from '../rules/values.ts';

/** Without a status yet, the till counts as offline, so that nothing is offered that may not work. */
export function isOnlineStatus(status: unknown): boolean {
  if (!isRecord(status)) return false;
  if (typeof status.connectivity === 'string') return status.connectivity === ConnectivityState.Online;
  return String(status.state).toLowerCase() !== SyncState.Offline.toLowerCase();
}
