import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openUpdateFolder, type UpdateFolder } from '../../../test/support/updateFolder.ts';
import { request } from '../net/httpClient.ts';
import { createDownloader, type DownloaderDeps, type DownloadFs } from './downloader.ts';
import { createHttpRange } from './httpRange.ts';
import { verifyReleaseDir } from './releaseFiles.ts';
import { type ReleaseRule, verifyManifest } from './releaseManifest.ts';

const KIB = 1024;
const installer = randomBytes(600 * KIB);
const FILE = 'Zelmar-POS-Setup-2.0.5-x64.exe';

let folder: UpdateFolder;
let rule: ReleaseRule;
let dir: string;
let part: string;

beforeEach(async () => {
  folder = await openUpdateFolder();
  folder.publish('2.0.5', installer);
  rule = { keys: [{ id: 'test', key: folder.key }], appId: 'com.zelmar.pos.dev', channel: 'stable' };
  dir = fs.mkdtempSync(join(tmpdir(), 'updates-'));
  part = join(dir, '2.0.5', `${FILE}.part`);
});
afterEach(async () => {
  await folder.stop();
  fs.rmSync(dir, { recursive: true });
});

/** A program that has just been started. */
function start(changes: Partial<DownloaderDeps> = {}) {
  const rests: number[] = [];
  const downloader = createDownloader({
    fs,
    dir,
    fetchRange: createHttpRange(request),
    isOnline: () => true,
    isPaused: () => false,
    sleep: async (ms) => rests.push(Math.round(ms)),
    clock: { elapsed: () => 0 },
    log: () => {},
    ...changes,
  });
  async function download() {
    const [bytes, sig] = await Promise.all(
      ['stable.json', 'stable.json.sig'].map(async (name) =>
        Buffer.from(await (await fetch(`${folder.url}/${name}`)).arrayBuffer()),
      ),
    );
    const checked = verifyManifest(bytes, String(sig), rule);
    if (!checked.ok || !bytes) throw new Error('not a release');
    folder.asked.length = 0;
    return downloader.download(checked.manifest, { bytes, sig: String(sig) }, `${folder.url}/${FILE}`, () => {});
  }
  return { ...downloader, download, rests };
}

it('the installer is downloaded in pieces with pauses, and continues after a lost connection and a restart', async () => {
  folder.bend(({ headers, socket }) => {
    const isLost = headers.range?.startsWith('bytes=524288-') === true;
    if (isLost) socket.destroy();
    return isLost;
  });
  const first = start();
  expect(await first.download()).toEqual({ ok: false, reason: 'network', done: 512 * KIB });
  expect(first.rests).toEqual([250, 250]);
  expect(fs.readdirSync(join(dir, '2.0.5'))).toEqual([`${FILE}.part`]);

  folder.bend(null);
  const complete = { ok: true, dir: join(dir, '2.0.5') };
  expect(await start().download()).toEqual(complete);
  expect(folder.asked).toEqual([`${FILE} 524288-614399`]);
  expect(await verifyReleaseDir(fs, join(dir, '2.0.5'), rule)).toMatchObject({ ok: true, file: join(dir, '2.0.5', FILE) });
  expect(await start().download()).toEqual(complete);
  expect(folder.asked).toEqual([]);
});

it('a server without ranges can send a small installer whole, and any other wrong answer is refused', async () => {
  const small = installer.subarray(0, 1000);
  const answerWith = (status: number, body: Buffer, headers = {}) =>
    folder.bend(({ headers: { range } }, response) => {
      if (range) response.writeHead(status, headers).end(body);
      return range !== undefined;
    });
  answerWith(302, small, { Location: `${folder.url}/${FILE}` });
  expect(await start().download()).toEqual({ ok: false, reason: 'http-302', done: 0 });
  expect(folder.asked).toHaveLength(1);
  answerWith(206, small);
  expect(await start().download()).toMatchObject({ reason: 'http-206' });
  answerWith(200, installer);
  expect(await start().download()).toEqual({ ok: false, reason: 'network', done: 0 }); // longer than the piece that was asked for
  fs.writeFileSync(part, installer.subarray(0, 500 * KIB));
  answerWith(200, small);
  expect(await start().download()).toEqual({ ok: false, reason: 'http-200', done: 500 * KIB });

  folder.publish('2.0.5', small);
  expect(await start().download()).toMatchObject({ ok: true }); // the longer part from before is thrown away
});

it('a download that differs from its manifest is deleted', async () => {
  const changed = Buffer.from(installer);
  changed[300_000] = (changed[300_000] ?? 0) ^ 1;
  fs.mkdirSync(join(dir, '2.0.5'));
  fs.writeFileSync(part, changed); // it has its full size, so nothing is left to fetch
  expect(await start().download()).toEqual({ ok: false, reason: 'bad-file', done: 0 });
  expect([folder.asked, fs.readdirSync(join(dir, '2.0.5'))]).toEqual([[], []]);
});

it('the download pauses while the cashier works, and stops when it is told to', async () => {
  let taps = 3;
  const busy = start({ isPaused: () => taps-- > 0 });
  expect(await busy.download()).toMatchObject({ ok: true });
  expect(busy.rests.slice(0, 3)).toEqual([250, 250, 250]);

  fs.rmSync(join(dir, '2.0.5'), { recursive: true });
  const waiting = start({ isPaused: () => true, sleep: async () => waiting.stop() });
  expect(await waiting.download()).toEqual({ ok: false, reason: 'stopped', done: 0 });
  expect(await start({ isOnline: () => false }).download()).toMatchObject({ reason: 'offline' });
  expect(folder.asked).toEqual([]);
});

const failing = (call: 'appendFile' | 'writeFile', code: string): DownloadFs => ({
  ...fs,
  promises: { ...fs.promises, [call]: () => Promise.reject(Object.assign(new Error(code), { code })) },
});

it('a partial download is deleted when the disk is full', async () => {
  fs.mkdirSync(join(dir, '2.0.5'));
  fs.writeFileSync(part, installer.subarray(0, 256 * KIB));
  expect(await start({ fs: failing('appendFile', 'EACCES') }).download()).toEqual({ ok: false, reason: 'disk', done: 256 * KIB });
  expect(await start({ fs: failing('appendFile', 'ENOSPC') }).download()).toEqual({ ok: false, reason: 'disk', done: 0 });
});

it('never leaves an old manifest beside the new installer of the same version', async () => {
  await start().download();
  folder.publish('2.0.5', randomBytes(100 * KIB));
  expect(await start({ fs: failing('writeFile', 'EACCES') }).download()).toMatchObject({ reason: 'disk' });
  expect(await verifyReleaseDir(fs, join(dir, '2.0.5'), rule)).toEqual({ ok: false, reason: 'missing' });
  expect(await start().download()).toMatchObject({ ok: true });
});
