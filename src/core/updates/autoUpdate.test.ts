import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { createManualTime, type ManualTime } from '../../../test/support/manualTime.ts';
import { openUpdateFolder, type UpdateFolder } from '../../../test/support/updateFolder.ts';
import type { AutoUpdateStatus } from '../../contracts/autoUpdate.ts';
import { request } from '../net/httpClient.ts';
import { type AutoUpdateDeps, createAutoUpdate } from './autoUpdate.ts';
import { createHttpRange } from './httpRange.ts';
import { createJsonFileStore } from './jsonFileStore.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const installer = randomBytes(1_500_000);
const NEW_BILL = { method: 'post', url: '/v3/Sales/Order/Create/?x=1' };

let folder: UpdateFolder;
let home: string;
let time: ManualTime;
let online: boolean;

beforeEach(async () => {
  folder = await openUpdateFolder();
  home = fs.mkdtempSync(join(tmpdir(), 'auto-update-'));
  time = createManualTime();
  online = true;
});
afterEach(async () => {
  await folder.stop();
  fs.rmSync(home, { recursive: true });
});

/** A program that has just been started on this computer. */
function start(currentVersion = '2.0.4', changes: Partial<AutoUpdateDeps> = {}) {
  const told: AutoUpdateStatus[] = [];
  const results: unknown[] = [];
  const store = createJsonFileStore(fs, join(home, 'update-auto.json'));
  const auto = createAutoUpdate({
    profile: { updateUrl: folder.url, appId: 'com.zelmar.pos.dev', updateGraceHours: 48 },
    currentVersion,
    channel: 'stable',
    fs,
    dir: join(home, 'updates'),
    store,
    keys: [{ id: 'test', key: folder.key }],
    isOnline: () => online,
    isPaused: () => false,
    apiMinimum: () => null,
    fetch: createHttpRange(request),
    clock: time.clock,
    timers: time.timers,
    emit: (_type, status) => told.push(status as AutoUpdateStatus),
    log: (event, data) => event === 'update.auto' && data?.manual !== undefined && results.push(data.result),
    ...changes,
  });
  auto.start();
  const quit = async () => {
    auto.stop();
    const wasOnline = online;
    online = false; // so that this only waits for a run that is under way
    await settled(auto.run());
    online = wasOnline;
    await store.whenWritten();
  };
  return { ...auto, told, results, quit };
}

/** Advances the clock until the test is true, while real files and sockets are at work. */
async function until(test: () => boolean): Promise<void> {
  for (const end = Date.now() + 10_000; !test(); await sleep(1)) {
    if (Date.now() > end) throw new Error(`never: ${test}`);
    await time.advance(250);
  }
}

async function settled<T>(work: Promise<T>): Promise<T> {
  let done = false;
  work.finally(() => {
    done = true;
  });
  await until(() => done);
  return work;
}

it('a new version is downloaded by itself, and is still ready after a restart', async () => {
  folder.publish('2.0.5', installer);
  const first = start();
  expect(first.told).toMatchObject([{ state: 'idle', target: null }]);
  await time.advance(30_000);
  await until(() => first.status().state === 'ready');
  expect(await first.ready()).toEqual({ version: '2.0.5', dir: join(home, 'updates/2.0.5') });
  await until(() => first.results.length > 0);
  const percents = first.told.filter(({ state }) => state === 'downloading').map(({ percent }) => percent);
  expect(percents).toEqual([0, 17, 34, 52, 69, 87, 99]);
  expect(first.told.at(-1)).toMatchObject({ enabled: true, state: 'ready', target: '2.0.5', ready: { version: '2.0.5' } });
  await first.quit();

  folder.asked.length = 0;
  online = false;
  const second = start();
  expect(await second.ready()).toMatchObject({ version: '2.0.5' });
  expect(folder.asked).toEqual([]);
  await second.quit();

  fs.appendFileSync(join(home, 'updates/2.0.5/Zelmar-POS-Setup-2.0.5-x64.exe'), 'x');
  const third = start();
  expect([await third.ready(), third.status().ready]).toEqual([null, null]);
  online = true;
  expect(await settled(third.run())).toEqual({ ran: true, result: 'ready' });
  await third.quit();
});

it('after an update the folders of older versions are deleted, and an older release is not installed', async () => {
  folder.publish('2.0.5', installer);
  const before = start();
  await settled(before.run());
  await before.quit();
  for (const other of ['2.0.4', '2.1.0', 'notes']) fs.mkdirSync(join(home, 'updates', other));

  const after = start('2.0.5');
  expect([after.status().target, await after.ready()]).toEqual([null, null]);
  expect(await after.run({ manual: true })).toEqual({ ran: true, result: 'up-to-date' });
  expect(fs.readdirSync(join(home, 'updates'))).toEqual(['2.1.0', 'notes']);
  folder.publish('2.0.3', installer);
  expect(await after.run()).toEqual({ ran: true, result: 'up-to-date' });
  await after.quit();
});

it('the newest downloaded version stays ready when the update folder offers an older one again', async () => {
  folder.publish('2.0.9', installer);
  const till = start('2.0.5');
  await settled(till.run());
  for (const older of ['2.0.7', '2.0.5']) {
    folder.publish(older, installer, { minimumVersion: older });
    expect(await settled(till.run())).toEqual({ ran: true, result: 'older' });
    expect([(await till.ready())?.version, till.status().state, till.status().minimumVersion]).toEqual(['2.0.9', 'ready', null]);
  }
  await till.quit();

  const again = start('2.0.5');
  await settled(again.run());
  expect((await again.ready())?.version).toBe('2.0.9');
  await again.quit();
});

it.each([
  ['the first newer one', [], ['2.0.6']],
  ['one that takes the place of others', ['2.0.3', '2.0.4', '2.0.5'], ['2.0.6']],
  ['one beside what is newer still, or no version', ['2.0.7', 'notes'], ['2.0.6', '2.0.7', 'notes']],
])('a downloaded version replaces the folders of older ones: %s', async (_what, there, left) => {
  for (const name of there) fs.mkdirSync(join(home, 'updates', name), { recursive: true });
  folder.publish('2.0.6', installer);
  const till = start();
  await settled(till.run());
  expect(fs.readdirSync(join(home, 'updates'))).toEqual(left);
  await till.quit();
});

describe('no release is offered', () => {
  const changed = Buffer.from(installer);
  changed[7] = (changed[7] ?? 0) ^ 1;
  const size = installer.length;

  it.each<[string, string, () => unknown]>([
    [
      'of another product',
      'other-product',
      () => folder.publish('2.0.5', installer, { manifest: { product: 'com.zelmar.pos' } }),
    ],
    ['of another channel', 'other-channel', () => folder.publish('2.0.5', installer, { manifest: { channel: 'beta' } })],
    ['signed by nobody', 'bad-signature', () => folder.publish('2.0.5', installer, { signature: 'none' })],
    ['with a changed byte', 'bad-file', () => replaceInstaller(changed)],
    ['longer than it says', 'bad-file', () => folder.publish('2.0.5', installer, { manifest: { size: size - 1 } })],
    ['shorter than it says', 'http-206', () => folder.publish('2.0.5', installer, { manifest: { size: size + 1 } })],
  ])('%s', async (_what, result, publish) => {
    publish();
    const till = start();
    expect(await settled(till.run())).toEqual({ ran: true, result });
    expect([till.status().ready, await till.ready()]).toEqual([null, null]);
    await till.quit();
  });

  it('signed with another key, or moved to another host', async () => {
    folder.publish('2.0.5', installer);
    const other = await openUpdateFolder();
    other.publish('2.0.5', installer);
    const stranger = start('2.0.4', { keys: [{ id: 'shop', key: other.key }] });
    expect(await stranger.run()).toEqual({ ran: true, result: 'bad-signature' });
    await stranger.quit();

    const till = start();
    for (const [moved, result] of [
      [/exe$/, 'http-302'],
      [/json$/, 'http-302/200'],
    ] as const) {
      folder.bend(({ url = '' }, response) => {
        if (moved.test(url)) response.writeHead(302, { Location: other.origin + url }).end();
        return moved.test(url);
      });
      expect(await till.run()).toEqual({ ran: true, result });
    }
    expect([await till.ready(), other.asked]).toEqual([null, []]);
    await till.quit();
    await other.stop();
  });
});

/** Changes the installer in the update folder, but not its signed manifest. */
function replaceInstaller(bytes: Buffer): void {
  folder.publish('2.0.5', installer);
  folder.bend(({ headers: { range } }, response) => {
    const [, first, last] = /=(\d+)-(\d+)/.exec(range ?? '') ?? [];
    if (first) response.writeHead(206).end(bytes.subarray(Number(first), Number(last) + 1));
    return first !== undefined;
  });
}

it('a wrong installer is downloaded once more at once, and then only every four hours or on request', async () => {
  replaceInstaller(randomBytes(installer.length));
  const till = start();
  await time.advance(30_000);
  await until(() => till.results.length === 2);
  await time.advance(3 * HOUR);
  expect(till.results).toEqual(['bad-file', 'bad-file']);
  await settled(till.run({ manual: true }));
  await time.advance(5 * MINUTE);
  expect(till.results).toHaveLength(3);
  await time.advance(HOUR);
  await until(() => till.results.length === 4);
  await till.quit();
});

it('a check that was due while offline is made within a minute after the internet returns', async () => {
  const till = start();
  folder.publish('2.0.5', installer);
  online = false;
  await time.advance(4 * HOUR + MINUTE);
  expect(await till.run({ manual: true })).toEqual({ ran: false, skipped: 'offline' });
  expect(folder.asked).toEqual([]);
  online = true;
  await time.advance(MINUTE);
  await until(() => till.status().state === 'ready');
  await till.quit();
});

describe('a version that has become too old', () => {
  it('makes no new bills online after its grace period, but still makes them offline', async () => {
    folder.publish('2.0.5', installer, { minimumVersion: '2.0.5', graceHours: 2 });
    const till = start();
    await settled(till.run());
    expect(till.status()).toMatchObject({ belowMinimum: true, minimumVersion: '2.0.5', blocksNewBills: false });
    expect(till.newBillRefusal(NEW_BILL, true)).toBeNull();
    await till.quit();

    const again = start(); // the grace period doesn't begin anew
    await time.advance(2 * HOUR);
    expect(again.told.at(-1)).toMatchObject({ blocksNewBills: true });
    expect(again.newBillRefusal(NEW_BILL, true)).toEqual({
      ok: false,
      error: {
        message:
          'This version of Zelmar POS is too old for new bills while you are online. Please update: Help > Restart to update. Without internet you can keep billing; those bills upload after the update.',
        type: 'BUSINESS_ERROR',
        errorList: null,
        code: 'UPDATE_REQUIRED',
      },
    });
    expect(again.newBillRefusal(NEW_BILL, false)).toBeNull();
    for (const other of [{ ...NEW_BILL, method: 'PUT' }, { method: 'POST', url: '/v3/Sales/Order/Refund' }, null]) {
      expect(again.newBillRefusal(other, true)).toBeNull();
    }
    await again.quit();

    const updated = start('2.0.5');
    expect([updated.newBillRefusal(NEW_BILL, true), updated.status().belowMinimum]).toEqual([null, false]);
    await updated.quit();
  });

  it('can also be declared too old by the cloud, with the grace period of this build', async () => {
    const apiMinimum = () => '2.1.0';
    const till = start('2.0.4', { apiMinimum });
    const { graceEndsAt } = till.status();
    expect(graceEndsAt).toBe(time.clock.now() + 48 * HOUR);
    await till.quit();

    const nobody = start('2.0.4', { apiMinimum, keys: [] }); // a copy that can't update itself never stops selling
    expect(await nobody.run()).toEqual({ ran: false, skipped: 'off' });
    await time.advance(100 * HOUR);
    expect([nobody.status(), nobody.newBillRefusal(NEW_BILL, true), nobody.told]).toMatchObject([
      { enabled: false, state: 'off' },
      null,
      [],
    ]);
  });
});
