import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { type FakePlatform, openFake } from '../../platform/index.ts';
import { isRecord } from '../../rules/values.ts';
import { createUpdateActions, type UpdateActions } from './updateActions.ts';
import { createUpdateRelay, type UpdateRelay } from './updateRelay.ts';
import type { InstallReply, Updater } from './updater.ts';

const RESTART = 1;

let folder: string;
let platform: FakePlatform;
let actions: UpdateActions;
let relay: UpdateRelay;
let ready: string | null;
let outcome: InstallReply;
let installs: string[];
let calls: string[];
let online: boolean;
let unsent: number;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'update-'));
  platform = openFake();
  [ready, online, unsent, installs, calls] = ['2.1.3', true, 0, [], []];
  outcome = { ok: true, version: '2.1.3', unsent: 0 };
  relay = createUpdateRelay({ version: '2.1.2', toAppWindow: () => {} });
  const updater: Updater = {
    plan: { enabled: true, reason: 'ok', channel: 'stable' },
    state: 'idle',
    ready: async () => (ready === null ? null : { version: ready, dir: folder }),
    async checkNow() {
      calls.push('check');
      return { ok: false, reason: 'off' };
    },
    install: async ({ reason }) => {
      installs.push(reason);
      return outcome;
    },
  };
  actions = createUpdateActions({
    updater: () => updater,
    relay,
    call: async (type) => {
      calls.push(type);
      return null;
    },
    version: '2.1.2',
    userDataDir: folder,
    dialogs: platform.dialogs,
    appWindow: () => null,
    online: () => online,
    pushEnabled: () => true,
    unsentNow: async () => unsent,
    uploadNow: () => calls.push('upload'),
    isDownloadPage: (url) => url.startsWith('https://zelmar.example/'),
    openOutside: async (url) => calls.push(url) > 0,
    askPageForNotes: () => {},
  });
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const triedFile = () => join(folder, 'update-tried.json');
const boxes = () =>
  platform.calls.flatMap(({ name, args: [, box] }) =>
    name === 'dialogs.box' && isRecord(box) ? [`${box.message} ${box.detail}`] : [],
  );

it('at the start a ready version installs without a question, but only once', async () => {
  expect(await actions.installUpdate('start')).toEqual({ ok: true });
  expect(JSON.parse(readFileSync(triedFile(), 'utf8'))).toEqual({ version: '2.1.3' });
  // The installer was blocked, so the old version is running again.
  expect(await actions.installUpdate('start')).toEqual({ ok: false, code: 'NOT_READY' });
  ready = '2.1.4';
  await actions.installUpdate('start');
  expect([installs, boxes()]).toEqual([['start', 'start'], []]);
});

it('nothing is installed at the start when the attempt cannot be noted first', async () => {
  rmSync(folder, { recursive: true });
  writeFileSync(folder, ''); // a file where the folder should be
  expect([await actions.installUpdate('start'), installs]).toEqual([{ ok: false, code: 'NOT_READY' }, []]);
});

it.each([
  ['bill-open', false, 'Finish or hold the open bill first'],
  ['bad-release', false, 'failed its safety check'],
  ['apply-failed', true, 'could not start now'],
])('after the refusal %s the version counts as tried: %s', async (reason, isTried, words) => {
  outcome = { ok: false, reason };
  platform.answers.box.push(RESTART);
  expect(await actions.installUpdate('user')).toEqual({ ok: false, code: reason.toUpperCase() });
  expect(existsSync(triedFile())).toBe(isTried);
  expect(boxes().at(-1)).toContain(words);
});

it('asking for a version that is not here yet starts its download, and the message says whether selling goes on', async () => {
  ready = null;
  expect(await actions.installUpdate('user')).toEqual({ ok: false, code: 'NOT_READY' });
  relay.onAutoStatus({ enabled: true, blocksNewBills: true });
  await actions.installUpdate('user');
  expect([calls, boxes().map((box) => box.includes('Selling is not affected.'))]).toEqual([
    ['check', 'check'],
    [true, false],
  ]);
});

it('a ready version is offered after a shift is closed, and can be left for later', async () => {
  unsent = 1;
  await actions.offerAtShiftClose();
  expect(boxes()).toEqual([expect.stringContaining('Zelmar POS 2.1.3 is ready The app closes, updates and opens again')]);
  expect(boxes()[0]).toContain(' 1 item not uploaded yet stay safe');
  ready = null;
  await actions.offerAtShiftClose();
  expect([boxes().length, installs]).toEqual([1, []]);
});

it('a manual check without the internet only says that it needs the internet', async () => {
  online = false;
  await actions.checkForUpdatesFromMenu();
  expect([calls, boxes()]).toEqual([[], ['Needs internet Connect to the internet and try again.']]);
});

it.each<[string, string | null, number, number[], unknown, string[]]>([
  ['no address', null, 0, [], 'NO_DOWNLOAD', []],
  ['a page of somebody else', 'https://evil.example/a', 0, [], 'NO_DOWNLOAD', []],
  ['nothing that waits', 'https://zelmar.example/a', 0, [], undefined, ['https://zelmar.example/a']],
  ['items that upload first', 'https://zelmar.example/a', 2, [1], 'UPLOADING', ['upload']],
  ['items that stay', 'https://zelmar.example/a', 2, [2], undefined, ['https://zelmar.example/a']],
  ['a second thought', 'https://zelmar.example/a', 2, [0], 'CANCELLED', []],
])(
  'the download page opens, or the reason is told why not, with %s',
  async (_what, downloadUrl, waiting, answers, code, opened) => {
    relay.publishUpdate({ available: true, version: '2.1.3', downloadUrl });
    unsent = waiting;
    platform.answers.box.push(...answers);
    const reply = await actions.openUpdateDownload();
    expect([reply.ok ? undefined : reply.code, calls]).toEqual([code, opened]);
  },
);
