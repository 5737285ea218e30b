// `npm run package:trial -- FOLDER`: tests the installer in Wine, in place of a Windows computer. It takes a quarter of an hour
// and needs root. FOLDER holds stand-ins for what Wine lacks: a browser (browserHost.mjs, inside/), a printer, a system library.

import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { generateKeyPairSync, sign } from 'node:crypto';
import { once } from 'node:events';
import { cpSync, existsSync, globSync, mkdirSync, readFileSync, renameSync, rmSync, statfsSync, writeFileSync } from 'node:fs';
import { join, relative, resolve } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { startSandbox } from '../../sandbox/startSandbox.ts';
import { UpdateChannel } from '../../src/contracts/autoUpdate.ts';
import { APP_ID, PRODUCT_NAME, SHOP_DATA_FOLDER } from '../../src/core/config/runProfile.ts';
import { LOG_FILE_NAME } from '../../src/core/log/rotatingLog.ts';
import { listMigrations, SCHEMA_DIR } from '../../src/core/storage/migrations.ts';
import { parseRecord } from '../../src/rules/values.ts';
import { keep } from '../../test/support/tillPage.ts';
import { root } from '../packages.mjs';
import { run } from '../programs.ts';
import { signRelease } from './release.ts';
import { installerIn, openBuilder } from './trial/builds.ts';
import { cashierAt, PATIENCE } from './trial/cashier.ts';
import { flushTime } from './trial/flushTime.ts';
import { holdTill } from './trial/installedTill.ts';
import { startReleaseServer } from './trial/releaseServer.ts';
import { startTimes } from './trial/startTimes.ts';
import { openWindows } from './trial/wine.ts';

const [OLD, NEW] = ['2.0.0', '2.0.9'];
const RELEASES_PORT = 5266;

const [standIns] = process.argv.slice(2).map((given) => resolve(process.env.INIT_CWD ?? '', given));
if (!standIns || !existsSync(join(standIns, 'browserHost.mjs')) || process.getuid?.() !== 0) {
  console.error(
    'As root: npm run package:trial -- FOLDER, which holds browserHost.mjs, inside/, printer.mjs and randomLibrary.mjs.',
  );
  process.exit(1);
}
const home = join(root, 'build/trial');
mkdirSync(home, { recursive: true });

/** Prints one line for each fact. The first one that does not hold ends the trial, since the later ones build on it. */
async function holds<T>(what: string, work: () => Promise<T>): Promise<T> {
  const began = performance.now();
  const answer = await work();
  console.log(`ok  ${what} (${((performance.now() - began) / 1000).toFixed(0)} s)`);
  return answer;
}

const cloud = await startSandbox();
const releases = await startReleaseServer(RELEASES_PORT);
const accessPair = cloud.pair ?? { username: '', password: '' };
const builder = await openBuilder(home, { server: cloud.origin, releases: `http://127.0.0.1:${RELEASES_PORT}`, accessPair });
const clone = await builder.clone('first clone');
const old = await holds('a fresh clone is packaged', () => builder.release(clone, OLD));
const other = await builder.clone('other clone ü');
await holds('another one gives the same installer, byte for byte', async () => {
  const again = await builder.release(other, OLD);
  assert(readFileSync(installerIn(old)).equals(readFileSync(installerIn(again))));
});
const newer = await holds('a newer version, which changes the database, is packaged', async () => {
  const schema = join(other, relative(root, SCHEMA_DIR));
  const next = String(listMigrations(schema).length + 1).padStart(3, '0');
  writeFileSync(join(schema, `${next}-trial.sql`), 'CREATE TABLE trial (id INTEGER PRIMARY KEY);');
  return builder.release(other, NEW);
});
const { packaged, fromSources } = await startTimes(clone);
console.log(`    to the page in its window: packaged ${packaged} ms, from its sources ${fromSources} ms`);

const { files, ms } = flushTime(join(clone, 'build/package/program'), join(home, 'copy'));
console.log(
  `    longer at each installation, so that a power cut leaves no empty files: ${ms} ms for ${files} files on this disk`,
);

const printer = spawn(process.execPath, [join(standIns, 'printer.mjs'), join(home, 'cups')], {
  stdio: ['ignore', 'pipe', 'inherit'],
});
await once(printer.stdout, 'data');
const windows = await openWindows(standIns, home, { CUPS_SERVER: join(home, 'cups/socket') });
const name = PRODUCT_NAME.uat;
const installed = join(windows.local, 'Programs', name);
const launcher = join(installed, `${name}.exe`);
const program = join(installed, 'program');
const data = join(windows.local, SHOP_DATA_FOLDER.uat ?? '');
const log = join(data, 'logs', LOG_FILE_NAME);
const shortcut = join(windows.drive, 'users', windows.user, `AppData/Roaming/Microsoft/Windows/Start Menu/Programs/${name}.lnk`);
const till = holdTill(windows, launcher);
const cashier = cashierAt(till);
const version = () => parseRecord(readFileSync(join(program, 'app/package.json'), 'utf8')).version;

async function install(): Promise<void> {
  assert.equal(await windows.run(installerIn(old), ['/S']), 0);
  assert.equal(version(), OLD);
  assert(existsSync(shortcut));
  cpSync(join(program, 'app/node_modules'), join(windows.drive, 'node_modules'), { recursive: true }); // the stand-ins look there
}

const update = async (call: 'checkNow' | 'get') => Object(await till.page().evaluate(`zelmarDesktop.update.${call}()`));

async function download(folder: string, wanted: string): Promise<void> {
  releases.offer(folder);
  await update('checkNow');
  for (const latest = performance.now() + PATIENCE.timeout; (await update('get')).readyVersion !== wanted; await sleep(500)) {
    assert(performance.now() < latest, `Version ${wanted} does not come.`);
  }
}

/** A release that is made wrong on purpose; `installer` is copied. */
async function offerOf(installer: string | Uint8Array, offered: string): Promise<string> {
  const folder = join(home, `release ${offered}`);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder);
  const file = join(folder, `Setup-${offered}.exe`);
  writeFileSync(file, typeof installer === 'string' ? readFileSync(installer) : installer);
  const release = { appId: APP_ID.uat, version: offered, channel: UpdateChannel.Stable, minimumVersion: null, releasedAt: '' };
  await signRelease(file, release, builder.key, builder.releaseKeys);
  return folder;
}

/** `why`: what the till must have logged about the release. */
async function stillSellsAfterStart(why: string): Promise<void> {
  await till.close();
  await till.open();
  assert.equal(version(), OLD);
  await cashier.sell();
  assert(readFileSync(log, 'utf8').includes(why), `The log knows nothing of ${why}.`);
}

try {
  await holds('installs silently for Jürgen Müller, opens and signs in', async () => {
    await install();
    await till.open();
    await cashier.signIn();
  });
  await holds('sells, and prints the receipt into the printer’s file', async () => {
    const settings = { action: 'settings:set', settings: { mode: 'os', deviceName: 'Till' } };
    assert.equal(Object(await till.page().evaluate(`zelmarDesktop.print.action(${JSON.stringify(settings)})`)).ok, true);
    await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '1');
    await cashier.sell();
    const paper = join(home, 'cups/paper.ps');
    for (let tries = 0; !existsSync(paper); tries += 1) {
      assert(tries < 120, 'Nothing was printed.');
      await sleep(500);
    }
    await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '0');
  });
  await holds('is removed and leaves the shop’s data; installed again, it goes on', async () => {
    await till.close();
    await windows.run(join(program, 'uninstall.exe'), ['/S']);
    for (let tries = 0; existsSync(installed); tries += 1) {
      assert(tries < 60, 'The program is not removed.');
      await sleep(500);
    }
    assert(!existsSync(shortcut) && existsSync(join(data, 'data')));
    await install();
    await till.open();
    await cashier.sell();
  });
  await holds('starts after a power cut between the two renames of an installer', async () => {
    await till.close();
    renameSync(program, `${program}.old`);
    await till.open();
    await cashier.sell();
  });
  await holds('a release with a wrong signature is not taken', async () => {
    const folder = await offerOf(Buffer.from('no program'), '2.0.1');
    const manifest = readFileSync(join(folder, 'stable.json'));
    const stranger = generateKeyPairSync('ed25519').privateKey;
    writeFileSync(join(folder, 'stable.json.sig'), sign(null, manifest, stranger).toString('base64'));
    releases.offer(folder);
    await update('checkNow');
    await stillSellsAfterStart('bad-signature');
  });
  await holds('an installer that is no program leaves the old version selling', async () => {
    await download(await offerOf(Buffer.alloc(2 ** 20, 'no program '), '2.0.2'), '2.0.2');
    await stillSellsAfterStart('"update.apply-failed","version":"2.0.2"');
  });
  await holds('so does a full disk', async () => {
    await download(await offerOf(installerIn(newer), '2.0.3'), '2.0.3');
    const { bavail, bsize } = statfsSync(program);
    const filler = join(installed, 'filler');
    writeFileSync(filler, Buffer.alloc(bavail * bsize - 20 * 2 ** 20));
    await stillSellsAfterStart('"update.install","version":"2.0.3"');
    rmSync(filler);
    assert(!existsSync(`${program}.new`));
  });
  await holds('a good release is installed at the next start and brings the database forward, with all bills there', async () => {
    await download(newer, NEW);
    await till.close();
    const opened = till.open();
    while (windows.running('--updated').length === 0) await sleep(100);
    await windows.run(launcher); // nothing has opened yet, so the cashier starts it again
    await opened;
    assert.equal(version(), NEW);
    await cashier.sell();
    const copies = globSync('data/accounts/*/backups/pre-migrate-*', { cwd: data });
    assert.equal(copies.length, 2); // one from the first start, one from this one
  });
  await holds('without Edge it says so in a box of Windows', async () => {
    await till.close();
    const edge = join(windows.drive, 'Program Files (x86)/Microsoft/Edge');
    renameSync(edge, `${edge} gone`);
    await windows.run(launcher);
    const env = { ...process.env, DISPLAY: windows.screen };
    const search = ['search', '--sync', '--name', 'Zelmar POS', 'windowfocus', 'key', 'Return'];
    assert.equal((await run('timeout', ['60', 'xdotool', ...search], { env })).code, 0);
    await till.ended();
  });
  console.log('All holds.');
} catch (error) {
  console.error(error);
  if (existsSync(log)) console.error(readFileSync(log, 'utf8').slice(-3000));
  await run('import', ['-window', 'root', join(home, 'screen.png')], { env: { ...process.env, DISPLAY: windows.screen } });
  process.exitCode = 1;
} finally {
  await windows.close();
  printer.kill();
  releases.stop();
  await cloud.stop();
}
