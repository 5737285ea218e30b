// Reduces a pushed status to the fields that screens show, of the right type and a limited size. Both functions are sent to the
// page as text, so each uses nothing outside itself.

import type { PageSyncStatus, PageUpdateStatus } from '../../contracts/desktopBridge.ts';
import type { UnsentKinds } from '../../contracts/syncStatus.ts';

/** null when the value is not a status. */
export function cleanStatus(status: unknown): PageSyncStatus | null {
  const PENDING_BILLS_MAX = 500;
  const ID_LENGTH = 64;
  const CONNECTIVITY_LENGTH = 32;

  const recordOf = (value: unknown) => (typeof value === 'object' ? (value as Record<string, unknown> | null) : null);
  const finite = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);
  const text = (value: unknown, longest: number) => (typeof value === 'string' && value.length <= longest ? value : '');

  function cleanPendingBills(given: unknown): PageSyncStatus['pendingBills'] {
    const bills: PageSyncStatus['pendingBills'][number][] = [];
    for (const entry of Array.isArray(given) ? given : []) {
      const bill = recordOf(entry);
      const uuid = text(bill?.uuid, ID_LENGTH) || null;
      const receiptNumber = text(bill?.receiptNumber, ID_LENGTH) || null;
      if (uuid !== null || receiptNumber !== null) bills.push(Object.freeze({ uuid, receiptNumber }));
      if (bills.length === PENDING_BILLS_MAX) break;
    }
    return Object.freeze(bills);
  }

  function cleanUnsentKinds(given: unknown): UnsentKinds | null {
    const kinds = recordOf(given);
    const count = (value: unknown) => Math.max(0, Math.floor(finite(value) ?? 0));
    return (
      kinds &&
      Object.freeze({
        bills: count(kinds.bills),
        refunds: count(kinds.refunds),
        cash: count(kinds.cash),
        other: count(kinds.other),
      })
    );
  }

  const given = recordOf(status);
  if (!given) return null;
  const { sessionEnded } = given;
  return Object.freeze<PageSyncStatus>({
    state: typeof given.state === 'string' ? given.state : 'Idle',
    unsent: finite(given.unsent) ?? 0,
    conflicts: finite(given.conflicts) ?? 0,
    oldestUnsentAt: finite(given.oldestUnsentAt),
    nextRetryAt: finite(given.nextRetryAt),
    lastUploadAt: finite(given.lastUploadAt),
    pushEnabled: given.pushEnabled === true,
    apiOrigin: typeof given.apiOrigin === 'string' ? given.apiOrigin : '',
    pendingBills: cleanPendingBills(given.pendingBills),
    connectivity: text(given.connectivity, CONNECTIVITY_LENGTH),
    unsentKinds: cleanUnsentKinds(given.unsentKinds),
    catalogChangedAt: finite(given.catalogChangedAt),
    sessionEnded: sessionEnded === 'reauth' || sessionEnded === 'terminated' ? sessionEnded : null,
  });
}

/** null when the value is not a status. */
export function cleanUpdate(status: unknown): PageUpdateStatus | null {
  if (typeof status !== 'object' || status === null) return null;
  const given = status as Record<string, unknown>;
  if (given.type === 'openWhatsNew') return Object.freeze({ type: 'openWhatsNew' });
  const text = (value: unknown) => (typeof value === 'string' ? value : null);
  const finite = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);
  const percent = finite(given.percent);
  return Object.freeze<PageUpdateStatus>({
    type: 'status',
    available: given.available === true,
    version: text(given.version),
    current: text(given.current),
    mustUpdate: given.mustUpdate === true,
    checkedAt: finite(given.checkedAt),
    showWhatsNew: text(given.showWhatsNew),
    readyVersion: text(given.readyVersion),
    percent: percent !== null && percent >= 0 && percent <= 100 ? percent : null,
    blocksNewBills: given.blocksNewBills === true,
    graceEndsAt: finite(given.graceEndsAt),
  });
}
