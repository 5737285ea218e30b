import { describe, expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { type CheckFindings, manualCheckReply, mergeAutoStatus, settleManualCheck, whatsNewPlan } from './updateAnswers.ts';

const AUTO = {
  enabled: true,
  state: 'idle',
  currentVersion: '2.0.4',
  target: null,
  percent: 0,
  ready: null,
  minimumVersion: null,
  belowMinimum: false,
  graceEndsAt: null,
  blocksNewBills: false,
};
const LOADING = { ...AUTO, state: 'downloading', target: '2.0.5', percent: 42.7 };
const READY = { ...AUTO, state: 'ready', target: '2.0.5', percent: 100, ready: { version: '2.0.5' } };
const BLOCKED = { belowMinimum: true, blocksNewBills: true, graceEndsAt: 5 };
const SERVER = {
  available: false,
  version: '2.0.4',
  current: '2.0.4',
  mustUpdate: false,
  downloadUrl: 'https://get.zelmar.example/',
};
const NEWER = { ...SERVER, available: true, version: '2.0.6' };

describe('the update status, merged from the server’s and the automatic one', () => {
  it('offers the version that downloads by itself, also when the server knows no newer one', () => {
    const merged = {
      ...SERVER,
      available: true,
      version: '2.0.5',
      readyVersion: null,
      percent: 42.7,
      blocksNewBills: false,
      graceEndsAt: null,
    };
    expect(mergeAutoStatus(SERVER, LOADING)).toEqual(merged);
    expect(mergeAutoStatus(NEWER, { ...READY, ...BLOCKED })).toEqual({
      ...NEWER,
      mustUpdate: true,
      readyVersion: '2.0.5',
      percent: null,
      blocksNewBills: true,
      graceEndsAt: 5,
    });
    expect(mergeAutoStatus({ available: false }, AUTO)).toMatchObject({ available: false, version: null, current: '2.0.4' });
  });

  it('is the server status alone when the automatic update is off', () => {
    for (const auto of [null, { ...READY, enabled: false }]) expect(mergeAutoStatus(SERVER, auto)).toEqual(SERVER);
  });
});

describe('the answer to a manual check', () => {
  const reply = (findings: Partial<CheckFindings>) => {
    const { kind, message, detail } = manualCheckReply({ server: SERVER, auto: null, current: '2.0.4', ...findings });
    return [kind, message, detail];
  };
  const upToDate = { ran: true, result: 'up-to-date' };

  it.each<[Partial<CheckFindings>, string[]]>([
    [
      { auto: READY, server: NEWER },
      [
        'ready',
        'Zelmar POS 2.0.5 is ready',
        'You have version 2.0.4. Choose Restart to update when the shop is quiet. Nothing on this computer is deleted.',
      ],
    ],
    [
      { auto: LOADING },
      [
        'downloading',
        'New version 2.0.5 is downloading (42%)',
        'You have version 2.0.4. It downloads by itself; "Restart to update" shows when it is ready. Selling is not affected.',
      ],
    ],
    [
      { auto: { ...LOADING, state: 'waiting' }, server: { ...NEWER, mustUpdate: true } },
      [
        'downloading',
        'New version 2.0.5 is downloading',
        'You have version 2.0.4. It downloads by itself; "Restart to update" shows when it is ready. Please update soon. Selling is not affected.',
      ],
    ],
    [
      { auto: { ...LOADING, ...BLOCKED, percent: 100 } },
      [
        'downloading',
        'New version 2.0.5 is downloading (99%)',
        'You have version 2.0.4. It downloads by itself; "Restart to update" shows when it is ready. Please update soon.',
      ],
    ],
    [{ server: NEWER }, ['download-page', 'New version 2.0.6 available', 'You have version 2.0.4.']],
    [
      { server: { available: true, mustUpdate: true } },
      [
        'download-page',
        'New version available',
        'Please update soon. You can keep selling; nothing on this computer is deleted.',
      ],
    ],
    [
      { server: NEWER, auto: { ...AUTO, ...BLOCKED } },
      ['download-page', 'New version 2.0.6 available', 'Please update soon. Nothing on this computer is deleted.'],
    ],
    [{}, ['latest', 'You have the latest version.', 'Version 2.0.4']],
    [{ auto: AUTO, result: upToDate, server: null }, ['latest', 'You have the latest version.', 'Version 2.0.4']],
    [
      { server: null, result: upToDate },
      ['failed', 'Could not check for updates now.', 'Try again later. Selling is not affected.'],
    ],
    [
      { auto: AUTO, result: { ran: true, result: 'bad-signature' } },
      ['failed', 'Could not check for updates now.', 'Try again later. Selling is not affected.'],
    ],
    [{ auto: { ...AUTO, ...BLOCKED } }, ['failed', 'Could not check for updates now.', 'Try again later.']],
  ])('fits what the check has found (%#)', (findings, expected) => {
    expect(reply(findings)).toEqual(expected);
  });

  it('comes when the check ends, when a newer version starts to download, or after 15 seconds', async () => {
    const { timers, advance } = createManualTime();
    let auto: unknown = AUTO;
    const settle = async (check: Promise<unknown> | null, ms: number) => {
      let settled: unknown = 'waiting';
      settleManualCheck(check, () => auto, timers).then((outcome) => {
        settled = outcome;
      });
      await advance(ms);
      return settled;
    };
    const never = new Promise(() => {});
    expect(await settle(Promise.resolve(upToDate), 0)).toEqual({ auto, result: upToDate, done: true });
    expect(await settle(Promise.reject(new Error('closed')), 0)).toEqual({ auto, result: null, done: true });
    expect(await settle(null, 0)).toEqual({ auto, result: null, done: true });
    expect(await settle(never, 14_999)).toBe('waiting');
    expect(await settle(never, 15_000)).toEqual({ auto, result: null, done: false });
    setImmediate(() => {
      auto = LOADING;
    });
    expect(await settle(never, 250)).toEqual({ auto: LOADING, result: null, done: false });
  });
});

it('release notes are shown in the program only when there is something to read', () => {
  expect(whatsNewPlan({ version: '2.0.4', notes: [' ', 'Faster'] }, '2.0.4')).toEqual({ inApp: true });
  const none = (version: string) => ({ inApp: false, message: 'No notes for this version.', detail: `Version ${version}` });
  expect(whatsNewPlan({ version: '2.0.3', notes: [' '] }, '2.0.4')).toEqual(none('2.0.3'));
  expect(whatsNewPlan(null, '2.0.4')).toEqual(none('2.0.4'));
});
