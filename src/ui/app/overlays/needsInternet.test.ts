import { expect, test } from 'vitest';
import type { SyncSnapshot } from '../../base/status/syncStatusStore.ts';
import { missingOn } from './needsInternet.ts';

test.each<[string, string, Partial<SyncSnapshot>, string | null]>([
  ['one bill that can’t upload covers no report', 'reportCollectionsDue', { connectivity: 'Online', state: 'Offline' }, null],
  [
    'a server out of reach does, though nothing waits',
    'reportCollectionsDue',
    { connectivity: 'ServerUnreachable', state: 'Idle' },
    'reports',
  ],
  ['nor is a page covered that works on', 'products', { connectivity: 'ServerUnreachable', state: 'Idle' }, null],
])('%s', (_, screen, snapshot, covered) => {
  expect(missingOn(screen, false, snapshot as SyncSnapshot)).toBe(covered);
});
