// `npm run package:trial -- FOLDER`: the installer on a Windows computer, as far as Wine is one. It takes a quarter of an hour and wants to be
// root. FOLDER has the stand-ins for what Wine lacks: a browser (browserHost.mjs, inside/), a printer and a system library.

import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { generateKeyPairSync, sign } from 'node:crypto';
import { once } from 'node:events';
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statfsSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { startSandbox } from '../../sandbox/startSandbox.ts';
import { UpdateChannel } from '../../src/contracts/autoUpdate.ts';
import { APP_ID, PRODUCT_NAME, SHOP_DATA_FOLDER } from '../../src/core/config/runProfile.ts';
import { LOG_FILE_NAME } from '../../src/core/log/rotatingLog.ts';
import { isRecord, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { shelfCode } from '../../test/support/atCounter.ts';
import { askTill, keep, signInAt } from '../../test/support/tillPage.ts';
import { root } from '../packages.mjs';
import { run } from '../programs.ts';
import { signRelease } from './release.ts';
import { installerIn, openBuilder } from './trial/builds.ts';
import { holdTill } from './trial/installedTill.ts';
import { startReleaseServer } from './trial/releaseServer.ts';
import { startTimes } from './trial/startTimes.ts';
import { openWindows } from './trial/wine.ts';

const [OLD, NEW] = ['2.0.0', '2.0.9'];
const RELEASES_PORT = 5266;
const PATIENCE = { timeout: 120_000 }; // modules load ten times slower in Wine
const MILK = shelfCode(12);

const [standIns] = process.argv.slice(2).map((given) => resolve(process.env.INIT_CWD ?? '', given));
if (!standIns || !existsSync(join(standIns, 'browserHost.mjs')) || process.getuid?.() !== 0) {
  console.error(
    'As root: npm run package:trial -- FOLDER, which holds browserHost.mjs, inside/, printer.mjs and randomLibrary.mjs.',
  );
  process.exit(1);
}
const home = join(root, 'build/trial');
mkdirSync(home, { recursive: true });

/** One line a fact. The first one that does not hold ends the trial, since each builds on those before. */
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
const newer = await holds('a newer version is packaged', () => builder.release(other, NEW));
const { packaged, fromSources } = await startTimes(clone);
console.log(`    to the page in its window: packaged ${packaged} ms, from its sources ${fromSources} ms`);

const printer = spawn(process.execPath, [join(standIns, 'printer.mjs'), join(home, 'cups')], {
  stdio: ['ignore', 'pipe', 'inherit'],
});
await once(printer.stdout, 'data');
const windows = await openWindows(standIns, home, { CUPS_SERVER: join(home, 'cups/socket') });
const name = PRODUCT_NAME.uat;
const program = join(windows.local, 'Programs', name);
const data = join(windows.local, SHOP_DATA_FOLDER.uat ?? '');
const till = holdTill(windows, join(program, `${name}.exe`));
const version = () => parseRecord(readFileSync(join(program, 'app/package.json'), 'utf8')).version;

async function install(): Promise<void> {
  assert.equal(await windows.run(installerIn(old), ['/S']), 0);
  assert.equal(version(), OLD);
  cpSync(join(program, 'app/node_modules'), join(windows.drive, 'node_modules'), { recursive: true }); // the stand-ins look there
}

/** By scanner and keyboard, as a cashier in a hurry; answers all bills of the till. */
async function sell(): Promise<unknown[]> {
  const page = till.page();
  const before = await bills();
  const sees = (text: string) => page.getByText(text).first().waitFor(PATIENCE);
  await page.evaluate(`location.hash = '#billing'`);
  await page.locator('.product-grid .card').first().waitFor(PATIENCE);
  await page.keyboard.type(`${MILK}\n`);
  await page.locator('.cart-item').first().waitFor(PATIENCE);
  await page.keyboard.press('F7');
  await page.keyboard.press('F1');
  await sees('Fully Paid');
  await page.keyboard.press('Enter');
  await sees('Payment Successful');
  await page.keyboard.press('Enter');
  await sees('Cart is empty');
  const after = await bills();
  assert.deepEqual(after.slice(1), before);
  return after;
}

/** The newest first. */
async function bills(): Promise<unknown[]> {
  const reply = await askTill(till.page(), 'POST', '/v3/Sales/Order/listPM');
  return recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null).map(({ uuid }) => uuid);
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

async function stillSellsAfterStart(): Promise<void> {
  const before = await bills();
  await till.close();
  await till.open('from the start menu');
  assert.equal(version(), OLD);
  assert.deepEqual((await sell()).slice(1), before);
}

try {
  await holds('installs silently for Jürgen Müller, opens and signs in', async () => {
    await install();
    await till.open('from the start menu');
    await signInAt(till.page(), 'ravi@banyan.example'); // in the middle of his shift
  });
  await holds('sells, and prints the receipt into the printer’s file', async () => {
    const settings = { action: 'settings:set', settings: { mode: 'os', deviceName: 'Till' } };
    assert.equal(Object(await till.page().evaluate(`zelmarDesktop.print.action(${JSON.stringify(settings)})`)).ok, true);
    await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '1');
    await sell();
    const paper = join(home, 'cups/paper.ps');
    for (let tries = 0; !existsSync(paper); tries += 1) {
      assert(tries < 120, 'Nothing was printed.');
      await sleep(500);
    }
    await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '0');
  });
  await holds('is removed and leaves the shop’s data; installed again, it goes on', async () => {
    const before = await bills();
    await till.close();
    await windows.run(join(program, 'uninstall.exe'), ['/S']);
    for (let tries = 0; existsSync(program); tries += 1) {
      assert(tries < 60, 'The program is not removed.');
      await sleep(500);
    }
    assert(readdirSync(data).includes('data'));
    await install();
    await till.open('from the start menu');
    assert.deepEqual((await sell()).slice(1), before);
  });
  await holds('a release with a wrong signature is not taken', async () => {
    const folder = await offerOf(Buffer.from('no program'), '2.0.1');
    const manifest = readFileSync(join(folder, 'stable.json'));
    const stranger = generateKeyPairSync('ed25519').privateKey;
    writeFileSync(join(folder, 'stable.json.sig'), sign(null, manifest, stranger).toString('base64'));
    releases.offer(folder);
    await update('checkNow');
    await stillSellsAfterStart();
  });
  await holds('an installer that is no program leaves the old version selling', async () => {
    await download(await offerOf(Buffer.alloc(2 ** 20, 'no program '), '2.0.2'), '2.0.2');
    await stillSellsAfterStart();
  });
  await holds('so does a full disk', async () => {
    await download(await offerOf(installerIn(newer), '2.0.3'), '2.0.3');
    const { bavail, bsize } = statfsSync(program);
    const filler = join(program, '../filler');
    writeFileSync(filler, Buffer.alloc(bavail * bsize - 20 * 2 ** 20));
    await stillSellsAfterStart();
    rmSync(filler);
    assert(!existsSync(`${program}.new`));
  });
  await holds('a good release is installed at the next start, with all bills there', async () => {
    await download(newer, NEW);
    const before = await bills();
    await till.close();
    await till.open('from the start menu');
    assert.equal(version(), NEW);
    assert.deepEqual((await sell()).slice(1), before);
  });
  await holds('without Edge it says so in a box of Windows', async () => {
    await till.close();
    const edge = join(windows.drive, 'Program Files (x86)/Microsoft/Edge');
    renameSync(edge, `${edge} gone`);
    await windows.run(join(program, `${name}.exe`));
    const env = { ...process.env, DISPLAY: windows.screen };
    assert.equal(
      (await run('xdotool', ['search', '--sync', '--name', 'Zelmar POS', 'windowfocus', 'key', 'Return'], { env })).code,
      0,
    );
    await till.ended();
  });
  console.log('All holds.');
} catch (error) {
  console.error(error);
  const log = join(data, 'logs', LOG_FILE_NAME);
  if (existsSync(log)) console.error(readFileSync(log, 'utf8').slice(-3000));
  await run('import', ['-window', 'root', join(home, 'screen.png')], { env: { ...process.env, DISPLAY: windows.screen } });
  process.exitCode = 1;
} finally {
  await windows.close();
  printer.kill();
  releases.stop();
  await cloud.stop();
}
