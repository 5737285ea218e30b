import { beforeEach, describe, expect, it } from 'vitest';
import { createManualTime, type ManualTime } from '../../test/support/manualTime.ts';
import { type FakePlatform, openFake, type PageWindow } from '../platform/index.ts';
import type { JsonRecord } from '../rules/values.ts';
import { withAppTitle } from './appDialogs.ts';
import { type CloseAndQuit, createCloseAndQuit, type QuittingLink } from './closeAndQuit.ts';
import { closeWarningPlan } from './closeWarning.ts';

const CANCEL = 0;
const UPLOAD = 1;
const CLOSE = 2;

let time: ManualTime;
let platform: FakePlatform;
let window: PageWindow;
let unsent: number;
let steps: string[];
let answers: Record<string, () => unknown>;
let closing: CloseAndQuit;
let hasLink: boolean;

beforeEach(async () => {
  time = createManualTime();
  platform = openFake();
  window = await platform.windows.open({ url: 'app://zelmar/', title: '', width: 1, height: 1 });
  window.on('closed', () => steps.push('window closed'));
  window.on('closeRequest', () => void closing.quit());
  platform.windows.onAllClosed(() => void closing.quit());
  unsent = 2;
  hasLink = true;
  steps = [];
  answers = { unsentCount: () => unsent };
  const status: JsonRecord = { unsent: 5, connectivity: 'Online', pushEnabled: true };
  const link = {
    call: (type: string) => {
      if (type !== 'unsentCount') steps.push(type);
      return Promise.try(answers[type] ?? (() => null));
    },
    status: { last: () => status, online: () => true, unsent: () => Number(status.unsent) },
    shutDown: async () => void steps.push('worker shut down'),
    close: () => {},
  } satisfies QuittingLink;
  closing = createCloseAndQuit({
    link: () => (hasLink ? link : null),
    windows: platform.windows,
    appWindow: () => (window.gone ? null : window),
    dialogs: { ...withAppTitle(platform.dialogs), progress: platform.dialogs.progress },
    systemEnd: platform.systemEnd,
    printing: () => ({ whenIdle: async () => steps.push('printed'), close: () => steps.push('printing closed') }),
    popupsTaken: async () => steps.push('pop-ups taken'),
    pushEnabled: true,
    onClosing: () => steps.push('others wait'),
    leave: async (again) => void steps.push(again ? 'started again' : 'ended'),
    timers: time.timers,
  });
});

const questions = () =>
  platform.calls.filter(({ name }) => name === 'dialogs.box').map(({ args }) => (args[1] as JsonRecord).message);
const QUIT_ORDER = [
  'others wait',
  'pop-ups taken',
  'window closed',
  'whenIdle',
  'printed',
  'printing closed',
  'backupBeforeExit',
  'worker shut down',
  'ended',
];

describe('closing', () => {
  it('asks nothing when everything is uploaded, and shuts down in order, windows first', async () => {
    unsent = 0;
    await closing.quit();
    expect([questions(), steps]).toEqual([[], QUIT_ORDER]);
  });

  it('changes nothing when the user stays, and asks again the next time', async () => {
    await closing.quit();
    expect([questions(), steps]).toEqual([['2 items are waiting to upload.'], []]);
    platform.answers.box.push(CLOSE);
    platform.emit(window, 'closeRequest');
    await time.advance(0);
    expect([questions().length, steps]).toEqual([2, QUIT_ORDER]);
  });

  it('uploads first when told so, and then closes without another question', async () => {
    platform.answers.box.push(UPLOAD);
    answers.syncNow = () => {
      unsent = 0;
    };
    await closing.quit();
    expect([questions().length, steps]).toEqual([1, ['syncNow', ...QUIT_ORDER]]);
  });

  it('asks again with the last known count when the upload does not answer', async () => {
    platform.answers.box.push(UPLOAD, CANCEL);
    answers.syncNow = () => {
      answers.unsentCount = () => Promise.reject(new Error('timed out'));
      return new Promise(() => {});
    };
    const closed = closing.quit();
    await time.advance(15_000);
    await closed;
    expect(questions()).toEqual(['2 items are waiting to upload.', '5 items are waiting to upload.']);
  });

  it('shows one question, however often the program is asked to close', async () => {
    await Promise.all([closing.quit(), closing.quit()]);
    expect([questions().length, steps]).toEqual([1, []]);
  });

  it('ends within forty seconds with a worker that hangs', async () => {
    platform.answers.box.push(CLOSE);
    for (const call of ['whenIdle', 'backupBeforeExit']) answers[call] = () => new Promise(() => {});
    closing.quit();
    await time.advance(32_000);
    expect(steps.at(-1)).toBe('ended');
  });

  it('ends the program at once while it is still starting', async () => {
    hasLink = false;
    await closing.quit();
    expect([questions(), steps]).toEqual([[], ['ended']]);
  });

  it('asks nothing when no window is left to return to', async () => {
    platform.emit(window, 'closed');
    await time.advance(0);
    expect([questions(), steps.at(-1)]).toEqual([[], 'ended']);
  });
});

describe('a shutdown of the system', () => {
  const held = () => platform.calls.filter(({ name }) => name === 'systemEnd.hold').map(({ args }) => args[0]);

  it('is held once for unsent items, which the system is told in advance', async () => {
    closing.statusChanged();
    closing.statusChanged();
    let whileAsked: unknown[] = [];
    platform.answers.box.push(() => {
      closing.statusChanged(); // something uploads while the user reads
      whileAsked = held();
      return CANCEL;
    });
    await closing.systemAsks();
    expect(whileAsked).toEqual(['5 items are waiting to upload.']);
    closing.statusChanged();
    expect([held().at(-1), steps]).toEqual([null, []]);
  });

  it('stays held until everything is safe', async () => {
    closing.statusChanged();
    platform.answers.box.push(CLOSE);
    await closing.systemAsks();
    expect([held(), steps]).toEqual([['5 items are waiting to upload.'], QUIT_ORDER]);
  });

  it('that goes ahead still lets the pages store their data, and closes the database', async () => {
    await closing.systemEnds();
    expect([questions(), steps]).toEqual([[], ['others wait', 'window closed', 'worker shut down', 'ended']]);
  });
});

it('before an update is installed printing ends and the database closes, and no second copy is left waiting to open it', async () => {
  await closing.closeForInstall();
  expect([questions(), steps]).toEqual([[], ['printed', 'window closed', 'worker shut down']]);
  await closing.endNow(false);
  expect(steps.at(-1)).toBe('ended');
});

it('a changed owner’s switch restarts the program without a question', async () => {
  await closing.restart();
  expect([questions(), steps.at(-1)]).toEqual([[], 'started again']);
});

it.each([
  [{ unsent: 1.7, online: true, pushEnabled: true }, '1 item is waiting to upload.', 'They are kept', 3],
  [{ unsent: 2, online: false, pushEnabled: false, connectivity: 'Offline' }, '2 items are', 'Uploading is turned off', 2],
  [{ unsent: 2, online: false, pushEnabled: true, connectivity: 'ServerUnreachable' }, '2 items are', "The server can't", 2],
  [{ unsent: 2, online: false, pushEnabled: true }, '2 items are', 'There is no internet now. They are kept', 2],
])('%o gives the warning "%s…"', (situation, message, detail, buttons) => {
  const plan = closeWarningPlan(situation);
  expect(plan?.message.startsWith(message)).toBe(true);
  expect(plan?.detail.startsWith(detail)).toBe(true);
  expect(plan?.buttons).toHaveLength(buttons);
});
