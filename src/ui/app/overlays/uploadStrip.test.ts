import { expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import type { NotUploaded } from '../../../contracts/syncStatus.ts';
import { desktopText } from '../../base/api/apiError.ts';
import type { PageEvents } from '../../base/pageEvents.ts';
import { createSyncStatusStore, type SyncSnapshot } from '../../base/status/syncStatusStore.ts';
import { createKindsSentence } from '../../base/status/unsentKinds.ts';
import { syncProblemsStrings } from '../../locales/syncProblems/catalog.ts';
import { watchCatalogChanges } from './catalogChanges.ts';
import { createStripDesk } from './stripDesk.ts';
import { uploadStrip } from './uploadStrip.ts';

const MINUTE = 60_000;
const kinds = createKindsSentence(syncProblemsStrings);

/** Opens the strip as a cashier sees it; the test sends the status messages of the main process. */
function openStrip() {
  let push = (_: Partial<SyncSnapshot>) => {};
  let report = (_: NotUploaded | null) => {};
  const status = createSyncStatusStore({
    zelmarDesktop: {
      onSync: (listener) => {
        push = listener;
      },
    },
    navigator: { onLine: true },
    addEventListener: () => undefined,
    dispatchEvent: () => true,
    open: () => null,
  });
  const on: PageEvents['on'] = (name, listener) => {
    if (name === 'zelmar:notUploaded') report = listener as typeof report;
    return () => undefined;
  };
  const time = createManualTime(100 * MINUTE);
  const desk = createStripDesk({ status, events: { on }, ...time });
  const close = desk.open?.();
  const strip = () =>
    uploadStrip(desk.view(), {
      say: (key, values) => desktopText('en', key, values),
      kinds: (template) => kinds(desk.view().snapshot, 'en', template),
      money: (amount) => `₹${amount}`,
    });
  return {
    strip,
    leaveScreen: desk.leaveScreen,
    time,
    status,
    close,
    push: (part: Partial<SyncSnapshot>) => push(part),
    report: (told: NotUploaded | null) => report(told),
  };
}

test('the strip shows a waiting bill in amber, in red after half an hour, and its upload in green for a moment', async () => {
  const { strip, push, time, close } = openStrip();
  expect(strip()).toBeNull();
  push({ state: 'Idle', unsent: 1, oldestUnsentAt: 90 * MINUTE });
  expect(strip()).toMatchObject({ tone: 'amber', text: '1 bill waiting to upload · uploads by itself', opens: 'problems' });
  await time.advance(20 * MINUTE);
  expect(strip()).toMatchObject({ tone: 'red', text: '1 bill not uploaded for over 30 minutes · open Sync problems' });
  push({ unsent: 0, oldestUnsentAt: null });
  expect(strip()).toMatchObject({ tone: 'green', text: 'All bills uploaded', opens: null });
  await time.advance(3_000);
  expect(strip()).toBeNull();
  close?.();
  expect(time.waiting).toBe(0);
});

test.each<[Partial<SyncSnapshot>, object]>([
  [
    { state: 'Restarting', unsent: 3 },
    { word: 'restarting', opens: null },
  ],
  [
    { unsent: 2, conflicts: 5 },
    { word: 'parked', text: expect.stringMatching(/^2 items not uploaded: the server refused/) },
  ],
  [
    { unsent: 0, sessionEnded: 'reauth' },
    { text: 'Your sign-in ended. Sign in again.', opens: 'signIn' },
  ],
  [
    { unsent: 2, sessionEnded: 'terminated' },
    { text: expect.stringMatching(/^Sign in again to upload 2 bills/), opens: 'signIn' },
  ],
  [
    { unsent: 2, state: 'Reauth' },
    { word: 'reauth', opens: null },
  ],
  [
    { unsent: 3, unsentKinds: { bills: 2, refunds: 1, cash: 0, other: 0 } },
    { text: '2 bills, 1 refund waiting to upload · uploads by itself' },
  ],
])('the strip has the right text for %o', (status, shown) => {
  const { strip, push } = openStrip();
  push({ state: 'Idle', conflicts: 0, ...status });
  expect(strip()).toMatchObject(shown);
});

test('the strip notes which bills the figures on the screen lack, until they are complete or another screen opens', () => {
  const { strip, push, report, leaveScreen } = openStrip();
  push({ unsent: 2 });
  report({ bills: 2, amount: 693, refunds: 1, refundAmount: 5, oldestAt: null });
  expect(strip()?.note).toBe('2 bills not uploaded yet (₹693) – not included · 1 refund not uploaded yet (₹5) – not included');
  report({ bills: 0, amount: 0, refunds: 0, refundAmount: 0, oldestAt: null });
  expect(strip()?.note).toBe('');
  report({ bills: 2, amount: 693, refunds: 0, refundAmount: 0, oldestAt: null });
  leaveScreen();
  expect(strip()?.note).toBe('');
});

test('after an upload, the strip still notes the bills that the figures lack, until the figures are read again', async () => {
  const { strip, push, report, time } = openStrip();
  push({ unsent: 3 });
  report({ bills: 2, amount: 693, refunds: 1, refundAmount: 5, oldestAt: null });
  push({ unsent: 0 });
  await time.advance(60_000);
  expect(strip()).toMatchObject({
    tone: 'amber',
    text: 'All bills uploaded',
    note: '2 bills (₹693) – not counted here · 1 refund (₹5) – not counted here',
  });
  report(null);
  expect(strip()).toBeNull();
});

test('discarding a refused bill ends the note that the figures lack it', async () => {
  const { strip, push, report, time } = openStrip();
  push({ unsent: 1, conflicts: 1 });
  report({ bills: 1, amount: 81, refunds: 0, refundAmount: 0, oldestAt: null });
  push({ unsent: 0, conflicts: 0 });
  await time.advance(3_000);
  expect(strip()).toBeNull();
});

test('a change of the catalog reloads the lists once, and waits up to a minute while somebody types', async () => {
  const { push, status, time } = openStrip();
  let typedAt = -Infinity;
  const done: string[] = [];
  const stop = watchCatalogChanges({
    status,
    ...time,
    typedAt: () => typedAt,
    mark: () => done.push('mark'),
    refresh: () => done.push('refresh'),
  });
  push({ catalogChangedAt: null });
  expect(done).toEqual([]); // the state that the screens began with
  push({ catalogChangedAt: 6 }); // the first pull after a start brings the changes of the night
  push({ catalogChangedAt: 6 });
  expect(done.splice(0)).toEqual(['mark', 'refresh']);

  typedAt = time.clock.elapsed();
  push({ catalogChangedAt: 7 });
  push({ catalogChangedAt: 8 });
  await time.advance(14_000);
  expect(done).toEqual(['mark', 'mark']);
  await time.advance(1_000);
  expect(done.splice(0)).toEqual(['mark', 'mark', 'refresh']);

  typedAt = time.clock.elapsed();
  push({ catalogChangedAt: 9 });
  const scanEvery8Seconds = async (times: number) => {
    for (let scan = 0; scan < times; scan += 1) {
      await time.advance(8_000);
      typedAt = time.clock.elapsed();
    }
  };
  await scanEvery8Seconds(7);
  expect(done).toEqual(['mark']);
  await scanEvery8Seconds(1);
  expect(done).toEqual(['mark', 'refresh']);
  stop();
});
