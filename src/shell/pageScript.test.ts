import { beforeEach, describe, expect, it, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../test/support/manualTime.ts';
import type { StorageDelta } from '../contracts/pageStorage.ts';
import { cleanStatus, cleanUpdate } from './pageScripts/cleanStatus.ts';
import { createDesktopStorage, type DesktopStorage } from './pageScripts/desktopStorage.ts';

describe('the page’s storage', () => {
  let time: ManualTime;
  let written: StorageDelta[];
  let storage: DesktopStorage;
  let refuse: (() => void) | null;

  beforeEach(() => {
    time = createManualTime();
    written = [];
    refuse = null;
    storage = createDesktopStorage({
      initial: { held: '1', size: 58, gone: null },
      write: (delta) => {
        refuse?.();
        written.push(delta);
      },
      setTimer: time.timers.setTimeout,
      clearTimer: time.timers.clearTimeout,
    });
  });

  it('behaves like the browser’s own storage', () => {
    storage.setItem('new', null);
    storage.removeItem('held');
    storage.setItem('held', 2);
    expect([storage.length, storage.key('0'), storage.key(1), storage.key(2)]).toEqual([3, 'size', 'new', 'held']);
    expect([storage.getItem('new'), storage.getItem('held'), storage.getItem('size'), storage.getItem('gone')]).toEqual([
      'null',
      '2',
      '58',
      null,
    ]);
    expect([storage.key(1.5), storage.key(-1), storage.key(3), storage.key('x')]).toEqual([null, null, null, null]);
  });

  it('writes what has changed 200 ms after the first change, however many follow', async () => {
    storage.setItem('held', '1'); // no change
    storage.removeItem('nobody');
    expect(time.waiting).toBe(0);
    storage.setItem('draft', 'a');
    await time.advance(150);
    storage.setItem('draft', 'b');
    storage.removeItem('held');
    await time.advance(49);
    expect(written).toEqual([]);
    await time.advance(1);
    expect(written).toEqual([{ clear: false, set: { draft: 'b' }, remove: ['held'] }]);
    await time.advance(1000);
    expect([written.length, storage.flush()]).toEqual([1, false]);
  });

  it('sends only the final result of several changes', () => {
    storage.setItem('a', '1');
    storage.removeItem('a');
    storage.removeItem('held');
    storage.setItem('held', '3');
    expect([storage.flush(), time.waiting]).toEqual([true, 0]);
    storage.setItem('b', '1');
    storage.clear();
    storage.setItem('__proto__', 'c');
    storage.flush();
    storage.clear();
    storage.flush();
    storage.clear(); // empty already
    expect(storage.flush()).toBe(false);
    expect(written.map(({ set, ...rest }) => ({ ...rest, set: Object.entries(set) }))).toEqual([
      { clear: false, remove: ['a'], set: [['held', '3']] },
      { clear: true, remove: [], set: [['__proto__', 'c']] },
      { clear: true, remove: [], set: [] },
    ]);
  });

  it('sends a failed change again, unless a later change has replaced it', async () => {
    refuse = () => {
      refuse = null;
      storage.setItem('meanwhile', '1');
      storage.removeItem('draft');
      throw new Error('no road');
    };
    storage.setItem('draft', 'a');
    storage.removeItem('held');
    expect(storage.flush()).toBe(false);
    storage.setItem('held', '4');
    await time.advance(200);
    expect(written).toEqual([{ clear: false, set: { meanwhile: '1', held: '4' }, remove: ['draft'] }]);
  });
});

describe('a pushed status', () => {
  it('reaches the page without fields that no screen uses', () => {
    const status = {
      state: 'Uploading',
      unsent: -1.5,
      conflicts: 2,
      oldestUnsentAt: 5,
      nextRetryAt: null,
      lastUploadAt: null,
      pushEnabled: true,
      apiOrigin: 'https://api.shop.example',
      pendingBills: [{ uuid: 'u', receiptNumber: null }],
      connectivity: 'Online',
      unsentKinds: { bills: 2, refunds: 0, cash: 0, other: 0 },
      catalogChangedAt: 7,
      sessionEnded: 'reauth',
    };
    expect(cleanStatus({ ...status, token: 'secret', clockWrong: true })).toEqual(status);
    expect([cleanStatus(null), cleanStatus('Idle')]).toEqual([null, null]);
  });

  it('has harmless defaults for invalid values', () => {
    const odd = {
      state: 1,
      unsent: '3',
      conflicts: Number.NaN,
      oldestUnsentAt: '5',
      pushEnabled: 'yes',
      connectivity: 'x'.repeat(33),
      unsentKinds: { bills: 2.7, refunds: -1, cash: '4' },
      sessionEnded: 'REAUTH',
    };
    expect(cleanStatus(odd)).toEqual({
      state: 'Idle',
      unsent: 0,
      conflicts: 0,
      oldestUnsentAt: null,
      nextRetryAt: null,
      lastUploadAt: null,
      pushEnabled: false,
      apiOrigin: '',
      pendingBills: [],
      connectivity: '',
      unsentKinds: { bills: 2, refunds: 0, cash: 0, other: 0 },
      catalogChangedAt: null,
      sessionEnded: null,
    });
  });

  it('names at most 500 waiting bills, each by its valid values', () => {
    const bills = Array.from({ length: 600 }, (_, i) => ({ uuid: `u${i}`, receiptNumber: null }));
    const pendingBills = [
      null,
      'u',
      {},
      { uuid: 'x'.repeat(65), receiptNumber: 'R1', total: 5 },
      { uuid: 'x'.repeat(65) },
      ...bills,
    ];
    const cleaned = cleanStatus({ pendingBills })?.pendingBills;
    expect([cleaned?.length, cleaned?.[0], cleaned?.at(-1)]).toEqual([
      500,
      { uuid: null, receiptNumber: 'R1' },
      { uuid: 'u498', receiptNumber: null },
    ]);
  });

  test.each<[unknown, object | null]>([
    [7, null],
    [{ type: 'openWhatsNew', version: '2.1' }, { type: 'openWhatsNew' }],
    [
      {
        available: true,
        version: '2.1',
        current: 5,
        percent: 100.5,
        downloadUrl: 'https://x',
        checkedAt: Infinity,
        graceEndsAt: 9,
      },
      {
        type: 'status',
        available: true,
        version: '2.1',
        current: null,
        mustUpdate: false,
        checkedAt: null,
        showWhatsNew: null,
        readyVersion: null,
        percent: null,
        blocksNewBills: false,
        graceEndsAt: 9,
      },
    ],
  ])('of an update is cleaned too (%#)', (given, cleaned) => {
    expect(cleanUpdate(given)).toEqual(cleaned);
  });
});
