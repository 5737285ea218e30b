import { expect, test, vi } from 'vitest';
import type { UnsentKinds } from '../../../contracts/syncStatus.ts';
import { createSyncStatusStore, type SyncBridge, type SyncPage, sessionEndedOf } from './syncStatusStore.ts';

const BROKEN = (): never => {
  throw new Error('bridge gone');
};

function page(bridge?: SyncBridge) {
  let push: (status: unknown) => void = () => undefined;
  const opened: string[] = [];
  const network = { onLine: true };
  const changed: (() => void)[] = [];
  const surroundings: SyncPage = {
    ...(bridge && { zelmarDesktop: { onSync: (listener: typeof push) => (push = listener), ...bridge } }),
    navigator: network,
    addEventListener: (_, listener) => void changed.push(listener),
    dispatchEvent: (event) => opened.push(event.type) > 0,
    open: (address, name) => opened.push(address, name),
  };
  const plug = (onLine: boolean) => {
    network.onLine = onLine;
    for (const tell of changed) tell();
  };
  return { store: createSyncStatusStore(surroundings), surroundings, opened, plug, push: (status: unknown) => push(status) };
}

test('each pushed status becomes one new, frozen record for all listeners', () => {
  const { store, push } = page({});
  const first = store.getSnapshot();
  expect(first).toMatchObject({ state: 'Idle', unsent: 0, conflicts: 0, pushEnabled: false, apiOrigin: '' });
  expect(first).not.toHaveProperty('unsentKinds');

  const seen: unknown[] = [];
  const leave = store.subscribe((snapshot) => seen.push(snapshot));
  store.subscribe(BROKEN);
  store.subscribe((snapshot) => seen.push(snapshot));
  push({ state: 'Offline', unsent: 2, later: 'field' });
  push('not a status');
  const second = store.getSnapshot();
  expect(second).toMatchObject({ state: 'Offline', unsent: 2, later: 'field', conflicts: 0 });
  expect(seen).toEqual([second, second]);
  expect(store.getSnapshot()).toBe(second);
  expect([first.unsent, Object.isFrozen(second)]).toEqual([0, true]);

  leave();
  push({ unsent: 1 });
  expect(seen).toHaveLength(3);
});

test('the first read has the status that the bridge already holds, also when the bridge comes late', () => {
  const late = page();
  expect(late.store.getSnapshot().unsent).toBe(0);
  const onSync = vi.fn((listener: (status: unknown) => void) => listener({ unsent: 4 })).mockImplementationOnce(BROKEN);
  Object.assign(late.surroundings, { zelmarDesktop: { onSync } });
  expect([1, 2, 3].map(() => late.store.getSnapshot().unsent)).toEqual([0, 4, 4]);
  expect(onSync).toHaveBeenCalledTimes(2);
});

test.each([
  [-3, 0],
  ['many', 0],
  [undefined, 5],
])('a pushed count of %s is read as %i', (unsent, read) => {
  const { store, push } = page({});
  store.getSnapshot();
  push({ unsent: 5 });
  push({ unsent });
  expect(store.getSnapshot().unsent).toBe(read);
});

test.each<[what: string, before: object, kind: keyof UnsentKinds, unsent: number, kinds: UnsentKinds | null]>([
  ['the first of all', { unsent: 0 }, 'cash', 1, { bills: 0, refunds: 0, cash: 1, other: 0 }],
  ['one more of what nobody broke down', { unsent: 5 }, 'bills', 6, null],
  [
    'one more of its kind',
    { unsent: 1, unsentKinds: { bills: 2.9, refunds: -1 } },
    'refunds',
    2,
    { bills: 2, refunds: 1, cash: 0, other: 0 },
  ],
])('a record that this page saves counts as unsent at once: %s', (_, before, kind, unsent, unsentKinds) => {
  const { store, push } = page({});
  store.getSnapshot();
  push(before);
  store.countUnsentLocally(kind);
  expect(store.getSnapshot()).toMatchObject({ unsent, unsentKinds });
  push({ unsent: 1, unsentKinds: null });
  expect(store.getSnapshot()).toMatchObject({ unsent: 1, unsentKinds: null });
});

test.each<[pushed: () => unknown, count: number]>([
  [() => 4, 6],
  [() => 9, 9],
  [() => -1, 6],
  [BROKEN, 6],
])('of the bridge’s count and the pushed one, the larger is used', (unsentCount, count) => {
  const { store, push } = page({ unsentCount });
  store.getSnapshot();
  push({ unsent: 6 });
  expect(store.unsentCount()).toBe(count);
});

test('a bill counts as waiting when the bridge says so, or when the last status lists its receipt number', () => {
  const asked = vi.fn((id: string) => id === '0' || id === 'b1');
  const { store } = page({ isPendingUpload: asked, isPendingUploadReceipt: asked });
  expect([store.isPendingUpload('b1'), store.isPendingUpload('b2'), store.isPendingUpload('')]).toEqual([true, false, false]);
  expect([store.isPendingUploadReceipt(0), store.isPendingUploadReceipt('')]).toEqual([true, false]);
  expect(page({ isPendingUpload: BROKEN }).store.isPendingUpload('b1')).toBe(false);

  const older = page({});
  older.store.getSnapshot();
  older.push({ pendingBills: [{ uuid: 'b1', receiptNumber: '17' }] });
  expect([older.store.isPendingUploadReceipt(17), older.store.isPendingUploadReceipt('18')]).toEqual([true, false]);
});

test('only the desktop app opens the window of Sync problems, and a failing upload request is ignored', async () => {
  const desktop = page({ syncNow: async () => BROKEN() });
  const browser = page();
  for (const { store } of [desktop, browser]) {
    store.syncNow();
    store.openSyncProblems();
  }
  await Promise.resolve();
  expect(browser.opened).toEqual(['zelmar:open-sync-problems']);
  expect(desktop.opened).toEqual([...browser.opened, 'app://zelmar/sync-problems/index.html', 'zelmar-sync-problems']);
});

test.each<[status: object, online: boolean]>([
  [{ connectivity: 'ServerUnreachable', state: 'Idle' }, false],
  [{ connectivity: 'Online', state: 'Offline' }, true],
  [{ connectivity: '', state: 'OFFLINE' }, false],
  [{ state: 'Backoff' }, true],
])('the status %j means online: %s', (status, online) => {
  const { store, push } = page({});
  store.getSnapshot();
  push(status);
  expect(store.isOnline()).toBe(online);
});

test('the till is online with a network and a reachable server, and each change is told once', () => {
  const { store, push, plug } = page({});
  const told: boolean[] = [];
  store.watchOnline(() => told.push(store.isOnline()));
  push({ connectivity: 'Online', unsent: 1 });
  push({ connectivity: 'ServerUnreachable' });
  plug(false);
  push({ connectivity: 'Online' });
  plug(true);
  expect(told).toEqual([false, true]);
});

test('only a reason that the screens know counts as the end of a sign-in', () => {
  const { store, push } = page({});
  store.getSnapshot();
  const ended = ['reauth', 'terminated', 'other', null].map((sessionEnded) => {
    push({ sessionEnded });
    return sessionEndedOf(store.getSnapshot());
  });
  expect(ended).toEqual(['reauth', 'terminated', null, null]);
  expect(sessionEndedOf(null)).toBeNull();
});
