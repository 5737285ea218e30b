// The real main process with the real data worker and the sandbox cloud; only the desktop layer is simulated.

import { existsSync } from 'node:fs';
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, dirname, join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { PEOPLE } from '../../../sandbox/demo/people.ts';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox.ts';
import { createBillMaker } from '../../../sandbox/testTill.ts';
import { APP_ORIGIN, HandoverChannel, IpcChannel } from '../../contracts/channels.ts';
import { systemClock } from '../../contracts/clock.ts';
import { backgroundTimers } from '../../core/clock/backgroundTimers.ts';
import { loadProfile } from '../../core/config/runProfile.ts';
import { type FakePlatform, openFake, type PageWindow, type Rules } from '../../platform/index.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { openTill } from './openTill.ts';

const ASHA = 'asha@banyan.example';
const RAVI = 'ravi@banyan.example';
const CLOSE_ANYWAY = 2;
const OFFLINE_CLOSE_ANYWAY = 1;

let cloud: Sandbox;
let folder: string;
let platform: FakePlatform;
let threads: Worker[];
let exits: number[];
let told: string[];
let noticesFrom: string;
let rules: Rules;
let noBrowserLeft: () => void;
let isRefused = false;
const bill = createBillMaker();
const PATIENCE = { timeout: 15_000 }; // for a busy computer

beforeAll(async () => {
  cloud = await startSandbox({ seed: 0 });
  process.env.ZELMAR_API_BASIC_USER = cloud.pair?.username;
  process.env.ZELMAR_API_BASIC_PASS = cloud.pair?.password;
});
afterAll(() => cloud.stop());
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'main-'));
});
/** Ends the program as the system would; a worker that is still loading must not be cut off. */
async function end(): Promise<void> {
  const exitsNow = () => {
    if (exits.length === 0) platform.systemEnds(); // held while the question is open
    return exits;
  };
  await expect.poll(exitsNow, PATIENCE).toHaveLength(1);
  await Promise.all(threads.map((thread) => thread.terminate()));
}
afterEach(async () => {
  if (!isRefused) await end();
  isRefused = false;
  await cloud.steer('DELETE', '/faults');
  await rm(folder, { recursive: true, force: true });
});

/** What the refusal says. */
async function refused(fake: FakePlatform): Promise<unknown> {
  isRefused = true;
  const refusal = await start(fake).catch((error: unknown) => error);
  await Promise.all(threads.map((thread) => thread.terminate()));
  return refusal;
}

async function start(fake = openFake()): Promise<void> {
  platform = fake;
  threads = [];
  exits = [];
  told = [];
  const env = { ZELMAR_API_ORIGIN: cloud.origin, ZELMAR_OWNER_PUSH_OK: '1', ZELMAR_USER_DATA_DIR: folder };
  await openTill({
    profile: loadProfile(env),
    ownerFlagsFile: join(folder, 'owner-flags.json'),
    env: { ...env, ZELMAR_OWNER_BASIC_TEXT_OK: '1' },
    version: '1.2.3',
    pagesDir: folder,
    syncProblemsDir: folder,
    instance: platform.instance,
    openPlatform: async (options) => {
      noticesFrom = options.appId;
      rules = options.rules;
      noBrowserLeft = () => options.lost?.();
      return platform;
    },
    tellWithoutBrowser: async (_, message) => void told.push(message),
    makeThread() {
      const thread = new Worker(new URL('../../core/app/workerEntry.ts', import.meta.url));
      threads.push(thread);
      return thread;
    },
    exit: (code) => exits.push(code),
    clock: systemClock,
    timers: backgroundTimers,
    log: () => {},
  });
}

const window = (): PageWindow => platform.windows.all()[0]!;
const call = (channel: string, value?: unknown) => platform.fromPage(window(), channel, value);
const ask = (method: string, url: string, data?: unknown) => call(IpcChannel.DSK_REQUEST, { method, url, data });
const signIn = (email: string) => {
  const password = PEOPLE.find((person) => person.email === email)?.password;
  return ask('POST', '/v1/account/logonE', { email, password, channelDeviceId: 'till-1', fcmToken: '' });
};
const sell = () => ask('POST', '/v3/Sales/Order/Create', bill([['milk', 1]]));
const keep = (key: string, value: string) => call(IpcChannel.DSK_KV_WRITE, { clear: false, set: { [key]: value }, remove: [] });
const storage = async (): Promise<JsonRecord> => JSON.parse(String(await call(IpcChannel.DSK_KV_LOAD)));
const offline = () => cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
const boxes = () =>
  platform.calls.flatMap(({ name, args: [, box] }) => (name === 'dialogs.box' && isRecord(box) ? [String(box.message)] : []));
const status = () => platform.pushed(window()).findLast(({ channel }) => channel === IpcChannel.DSK_SYNC)?.value;

describe('a first start', () => {
  it('opens one window and leaves nothing readable on the disk', async () => {
    await start();
    expect(platform.calls.map(({ name }) => name).filter((name) => name.startsWith('windows'))).toEqual(['windows.open']);
    expect(noticesFrom).toBe('com.zelmar.pos.dev'); // the id in the program's shortcut; under any other, Windows shows no notices
    expect(await signIn(ASHA)).toMatchObject({ ok: true, meta: { accountChanged: true } });
    expect(await sell()).toMatchObject({ ok: true, data: { code: '0' } });
    expect(JSON.parse(await readFile(join(folder, 'data-version.json'), 'utf8'))).toMatchObject({ appVersion: '1.2.3' });
    const file = await readFile(join(folder, 'data/pos_db_key.bin'), 'utf8');
    expect(file.startsWith('sealed:')).toBe(true);
  });

  it('without a key store is refused, and creates no data', async () => {
    const fake = openFake();
    fake.keyStore = 'missing';
    expect(await refused(fake)).toMatchObject({ message: expect.stringContaining('no secure key store'), exitCode: 1 });
    expect(existsSync(join(folder, 'data'))).toBe(false);
  });
});

describe('a device key that cannot be read any more', () => {
  beforeEach(async () => {
    await start();
    await end();
  });
  const locked = () => {
    const fake = openFake();
    fake.keyStore = 'locked';
    return fake;
  };
  const files = () => readdir(join(folder, 'data'));

  it('ends the program when the user does not want to start afresh', async () => {
    const before = await files();
    expect(await refused(locked())).toMatchObject({ message: '', exitCode: 0 });
    expect([boxes(), await files()]).toEqual([['Local data locked'], before]);
  });

  it('is set aside, not deleted, when the user starts afresh', async () => {
    await writeFile(join(folder, 'data/pos_db_key.bin'), 'changed');
    const fake = openFake();
    fake.answers.box.push(1, 1);
    await start(fake);
    expect(await files()).toEqual(expect.arrayContaining([expect.stringMatching(/^pos_db_key\.bin\.locked-/), 'pos_db_key.bin']));
  });
});

it('after a damaged database file the till sells with a new one, and the old one is kept where the question says', async () => {
  await start();
  await signIn(ASHA);
  await end();
  const accounts = join(folder, 'data/accounts');
  const file = (await readdir(accounts, { recursive: true })).find((name) => basename(name) === 'pos-local.db') ?? '';
  const damaged = (await readFile(join(accounts, file))).fill(0, 0, 4_096);
  await writeFile(join(accounts, file), damaged);

  const fake = openFake();
  fake.answers.box.push(1, 1);
  await start(fake);
  await expect.poll(boxes, PATIENCE).toEqual(['Local data locked', 'Start a fresh local copy?']);
  const asked = fake.calls.findLast(({ name }) => name === 'dialogs.box')?.args[1];
  const [, named = ''] = /\n(.*)…$/.exec(isRecord(asked) ? String(asked.detail) : '') ?? [];
  const keptAs = async () => (await readdir(dirname(named))).find((name) => name.startsWith(basename(named))) ?? '';
  await expect.poll(keptAs, PATIENCE).not.toBe('');
  expect((await readFile(join(dirname(named), await keptAs()))).equals(damaged)).toBe(true);
  expect(await signIn(ASHA)).toMatchObject({ ok: true });
  expect(await sell()).toMatchObject({ ok: true, data: { code: '0' } });
});

describe('a page', () => {
  beforeEach(() => start());

  it('of another site gets nothing', async () => {
    const request = { method: 'GET', url: '/v3/Customer/list' };
    await expect(platform.fromPage(window(), IpcChannel.DSK_REQUEST, request, 'https://evil.example/')).rejects.toThrow(
      'Not allowed',
    );
    await expect(platform.fromPage(window(), IpcChannel.DSK_REQUEST, request, undefined, false)).rejects.toThrow('Not allowed');
    expect(await platform.fromPage(window(), IpcChannel.DSK_KV_LOAD, null, 'https://evil.example/')).toBe('{}');
  });

  it('can make only the requests that pages may make', async () => {
    expect(await ask('GET', '/v3/Nothing')).toMatchObject({ ok: false, error: { code: 'IPC_unknown-route' } });
    expect(await ask('POST', '/v1/Desktop/SyncProblems/Discard', {})).toMatchObject({ error: { code: 'NOT_CONFIRMED' } });
  });

  it("finds the new account's own values when another person signs in", async () => {
    await signIn(ASHA);
    await keep('held', "asha's bill");
    await signIn(RAVI);
    expect(await storage()).not.toHaveProperty('held');
    await keep('held', "ravi's bill");
    await signIn(ASHA);
    expect(await storage()).toMatchObject({ held: "asha's bill" });
  });

  it('keeps its stored values when the worker dies, and its next request waits for the new worker', async () => {
    await signIn(ASHA);
    await keep('cart', 'two of milk');
    await threads.at(-1)?.terminate();
    await keep('cart', 'three of milk');
    expect(await sell()).toMatchObject({ ok: true });
    expect(threads).toHaveLength(2);

    await end();
    await start();
    expect(await storage()).toMatchObject({ cart: 'three of milk' });
  });

  it('can open the program for other devices before anybody signs in, at the address that the pages’ build names', async () => {
    await end();
    await writeFile(join(folder, 'otherApps.json'), '["https://apps.example/details?id=till"]');
    await start();
    for (const page of ['https://apps.example/details?id=other', 'https://apps.example/details?id=till'])
      rules.open(page, { window: window(), url: '', mainFrame: true });
    await expect.poll(boxes, PATIENCE).toEqual(['Open apps.example in your browser? This needs internet.']);
  });

  it('opens in the one window of the till, also when a middle click on a link asks for a second one', async () => {
    rules.open(`${APP_ORIGIN}/index.html#dashboard`, { window: window(), url: '', mainFrame: true });
    await expect.poll(() => window().url(), PATIENCE).toMatch(/#dashboard$/);
    expect(platform.windows.all()).toHaveLength(1);
  });

  it('that crashes is loaded again up to three times a minute, and then the user is told', async () => {
    for (let crash = 0; crash < 4; crash += 1) platform.emit(window(), 'crashed');
    expect(platform.calls.filter(({ name }) => name === 'window.reload')).toHaveLength(3);
    expect(boxes()).toEqual([expect.stringContaining('The screen stopped working.')]);
  });
});

it('the till ends with a message when no browser stays alive', async () => {
  await start();
  const said = vi.spyOn(console, 'error').mockImplementation(() => {});
  noBrowserLeft();
  await window().close();
  await expect.poll(() => exits, PATIENCE).toEqual([0]);
  const sentence = expect.stringContaining('The screen stopped working.');
  expect(said).toHaveBeenCalledExactlyOnceWith(sentence);
  expect(told).toEqual([sentence]);
  said.mockRestore();
});

describe('closing', () => {
  beforeEach(async () => {
    await start();
    await signIn(ASHA);
    await offline();
    await sell();
    await expect.poll(status, PATIENCE).toMatchObject({ unsent: 1 });
  });
  const close = () => platform.emit(window(), 'closeRequest');

  it('asks while items wait to upload, and changes nothing when the user stays', async () => {
    close();
    await expect.poll(boxes, PATIENCE).toEqual(['1 item is waiting to upload.']);
    await cloud.steer('DELETE', '/faults');
    await expect.poll(() => call(IpcChannel.DSK_SYNC_NOW), PATIENCE).toMatchObject({ started: true });
    expect([platform.windows.all().length, exits]).toEqual([1, []]);
  });

  it('keeps everything for the next start, also what the page stored while it closed', async () => {
    const page = window();
    page.on('closed', () => {
      const delta = { clear: false, set: { held: 'table 4' }, remove: [] };
      platform.fromPage(page, IpcChannel.DSK_KV_WRITE, delta);
    });
    platform.answers.box.push(({ buttons }) => (buttons.length > 2 ? CLOSE_ANYWAY : OFFLINE_CLOSE_ANYWAY));
    close();
    await expect.poll(() => exits, PATIENCE).toEqual([0]);
    expect(platform.calls.at(-1)?.name).toBe('instance.release');

    await start();
    expect(await storage()).toMatchObject({ held: 'table 4' });
    await expect.poll(status, PATIENCE).toMatchObject({ unsent: 1 });
  });

  it('a sign-out with unsent items can discard them, after it has saved a copy', async () => {
    expect(await call(HandoverChannel.STATE, { open: 'signOut' })).toMatchObject({ reason: 'signOut', counts: { bills: 1 } });
    // Refused while an upload is running, because its items may already be in the cloud.
    await expect.poll(() => call(HandoverChannel.DISCARD), PATIENCE).toEqual({ ok: false, cancelled: true });
    const copy = join(folder, 'copy');
    const discard = () => {
      platform.answers.save.push(copy);
      return call(HandoverChannel.DISCARD);
    };
    await expect.poll(discard, PATIENCE).toMatchObject({ ok: true, discarded: 1, fileName: 'copy.json' });
    expect(JSON.parse(await readFile(`${copy}.json`, 'utf8'))).toMatchObject({ count: 1 });
  });
});
