// What `npm run package` runs once the packages are installed. Everything is made in a separate folder and moved to its place
// when it is complete, so that a run that fails or is stopped leaves the last release as it was.

import { copyFileSync, mkdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { UpdateChannel } from '../../src/contracts/autoUpdate.ts';
import { compareVersions, parseVersion } from '../../src/rules/updates/version.ts';
import { parseRecord } from '../../src/rules/values.ts';
import { alone } from '../lock.mjs';
import { root } from '../packages.mjs';
import { runTool } from '../programs.ts';
import { say } from '../setUp.mjs';
import { findMakensis, makeInstaller, PROGRAM } from './installer.ts';
import { packProgram } from './program.ts';
import { readSigningKey, SIGNING_KEY_ENV, signRelease } from './release.ts';
import { readSettings, type ShopBuild } from './settings.ts';
import { copyPackages, installForWindows, licences, nodeOf } from './windowsParts.ts';

const USAGE = `npm run package -- SETTINGS --key FILE

  SETTINGS           a file with the settings of the shop build; scripts/package/settings.ts tells them
  --key FILE         the private key that signs the release; without it ${SIGNING_KEY_ENV} holds its text
  --out FOLDER       the release folder, build/release when absent
  --beta             a release for tills that take early versions
  --minimum VERSION  tills below it make no new bills after their time of grace
  --node FILE        for trials: another node.exe`;

const WORK = join(root, 'build/package');

/** Returns the exit code. */
export async function packageShop(args: readonly string[]): Promise<number> {
  try {
    const order = readOrder(args);
    const wait = () => say('Another one is packaging, waiting for it …');
    await alone(join(root, 'build/package.lock'), wait, () => makeRelease(order));
    return 0;
  } catch (error) {
    console.error(messageOf(error));
    return 1;
  }
}

type Order = ReturnType<typeof readOrder>;

/** Reports everything that can be wrong before anything is made. */
function readOrder(args: readonly string[]) {
  const { file, values } = readArgs(args);
  const build = settingsIn(file);
  const { version } = parseRecord(readFileSync(join(root, 'package.json'), 'utf8'));
  const { minimum } = values;
  if (minimum !== undefined && (!parseVersion(minimum) || compareVersions(minimum, version) === 1)) {
    throw new Error(`--minimum must be a version, and none above ${version}, or the new one would sell no more either.`);
  }
  return {
    build,
    key: readSigningKey(values.key && pathOf(values.key), process.env, build.releaseKeys),
    makensis: findMakensis(),
    node: values.node && pathOf(values.node),
    folder: values.out ? pathOf(values.out) : join(root, 'build/release'),
    release: {
      appId: build.profile.appId,
      version: String(version),
      channel: values.beta ? UpdateChannel.Beta : UpdateChannel.Stable,
      minimumVersion: minimum ?? null,
      releasedAt: new Date().toISOString(),
    },
  };
}

function readArgs(args: readonly string[]) {
  try {
    const { positionals, values } = parseArgs({
      args: [...args],
      allowPositionals: true,
      options: {
        key: { type: 'string' },
        out: { type: 'string' },
        beta: { type: 'boolean' },
        minimum: { type: 'string' },
        node: { type: 'string' },
      },
    });
    const [file, ...more] = positionals;
    if (file && more.length === 0) return { file, values };
  } catch (error) {
    throw new Error(`${messageOf(error)}\n\n${USAGE}`);
  }
  throw new Error(USAGE);
}

/** The path from where the user typed it, because npm changes to the project's folder first. */
const pathOf = (given: string) => resolve(process.env.INIT_CWD ?? '', given);

function settingsIn(file: string): ShopBuild {
  try {
    return readSettings(readFileSync(pathOf(file), 'utf8'));
  } catch (error) {
    throw new Error(`${file}: ${messageOf(error)}`);
  }
}

async function makeRelease({ build, key, makensis, node, folder, release }: Order): Promise<void> {
  say('Putting the program together …');
  const program = join(WORK, PROGRAM);
  const app = join(program, 'app');
  rmSync(program, { recursive: true, force: true });
  const packages = await installForWindows(WORK);
  await packProgram(app, release.version, build);
  await buildPages(join(app, 'build/pages'), build);
  await copyPackages(packages, join(app, 'node_modules'));
  copyFileSync(node ?? nodeOf(packages), join(program, 'node.exe'));
  writeFileSync(join(program, 'licences.txt'), await licences(packages, WORK));

  say('Making the installer, half a minute …');
  const installer = await makeInstaller(makensis, WORK, release.version, build.profile);
  const files = [installer, ...(await signRelease(installer, release, key, build.releaseKeys))];
  publish(files, folder);
  say(`${basename(installer)}, ${(statSync(join(folder, basename(installer))).size / 1e6).toFixed(1)} MB, is in ${folder}`);
}

async function buildPages(folder: string, { seller }: ShopBuild): Promise<void> {
  const args = ['build', '--mode', 'pages', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn'];
  const env = { ...process.env, NODE_ENV: 'production', ZELMAR_SELLER: JSON.stringify(seller) };
  const { code, output } = await runTool('vite', args, { env });
  if (code !== 0) throw new Error(`${output}\nThe pages could not be built.`);
}

/** The manifest is moved last. A till that looks in between refuses files that don't match, and looks again later. */
function publish(files: readonly string[], folder: string): void {
  const whole = join(folder, '.new'); // on the same disk
  mkdirSync(whole, { recursive: true });
  try {
    for (const file of files) copyFileSync(file, join(whole, basename(file)));
    for (const file of files) renameSync(join(whole, basename(file)), join(folder, basename(file)));
  } finally {
    rmSync(whole, { recursive: true, force: true });
  }
  for (const file of files) rmSync(file);
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
