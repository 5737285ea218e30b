// The program's side of updates for a page under test: the test decides what it reports.

import type { PageUpdateStatus, UpdateBridge } from '../../src/contracts/desktopBridge.ts';
import type { UpdateState } from '../../src/ui/updates/updateNews.ts';

export const NO_UPDATE: UpdateState = Object.freeze({
  available: false,
  version: null,
  current: '2.0.0',
  mustUpdate: false,
  checkedAt: null,
  showWhatsNew: null,
  readyVersion: null,
  percent: null,
  blocksNewBills: false,
  graceEndsAt: null,
});

export function standInUpdates(answers: Partial<UpdateBridge> = {}) {
  const listeners = new Set<(status: PageUpdateStatus) => void>();
  const seen: unknown[] = [];
  const updates: UpdateBridge = {
    check: async () => null,
    get: async () => null,
    whatsNew: async () => null,
    markSeen: async (version) => {
      seen.push(version);
      return { ok: true };
    },
    download: async () => ({ ok: true }),
    about: async () => ({ version: '2.0.0', profile: 'prod', bundled: true }),
    checkNow: async () => ({ kind: 'latest', version: null, current: '2.0.0', percent: null, must: false }),
    onStatus(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    ...answers,
  };
  const push = (status: PageUpdateStatus) => {
    for (const listener of listeners) listener(status);
  };
  return {
    updates,
    seen,
    tell: (status: Partial<UpdateState>) => push({ type: 'status', ...NO_UPDATE, ...status }),
    openWhatsNew: () => push({ type: 'openWhatsNew' }),
    watchers: () => listeners.size,
  };
}
