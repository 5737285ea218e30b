// Makes the Windows installer with NSIS, on any system. All file names are relative to the working folder, so that the same
// program gives the same installer, byte for byte.

import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import type { BuildProfile } from '../../src/contracts/profile.ts';
import { PRODUCT_NAME, SHOP_DATA_FOLDER } from '../../src/core/config/runProfile.ts';
import { parseVersion } from '../../src/rules/updates/version.ts';
import { root } from '../packages.mjs';
import { run, TILL_FLAGS } from '../programs.ts';

/** The folder in `work` that is installed as it is. */
export const PROGRAM = 'program';
const ICON = 'icon.ico';

export function findMakensis(env: NodeJS.ProcessEnv = process.env): string {
  const folders = (env.PATH ?? '').split(delimiter);
  if (env['ProgramFiles(x86)']) folders.push(join(env['ProgramFiles(x86)'], 'NSIS'));
  const name = process.platform === 'win32' ? 'makensis.exe' : 'makensis';
  const found = folders.map((folder) => join(folder, name)).find((file) => existsSync(file));
  if (!found)
    throw new Error('This needs makensis: install the package nsis (sudo apt-get install nsis), then type the same again.');
  return found;
}

/** Adds the program that the start menu opens; returns the installer's path. */
export async function makeInstaller(makensis: string, work: string, version: string, profile: BuildProfile): Promise<string> {
  const name = PRODUCT_NAME[profile.name];
  const { major = 0, minor = 0, patch = 0 } = parseVersion(version) ?? {};
  const common = { NAME: name, APP_ID: profile.appId, VERSION: version, NUMBERS: `${major}.${minor}.${patch}.0`, ICON };
  const make = async (script: string, more: Record<string, string | number>) => {
    const defines = Object.entries({ ...common, ...more }).map(([key, value]) => `-D${key}=${value}`);
    const args = ['-NOCD', '-V2', '-WX', '-INPUTCHARSET', 'UTF8', ...defines, join(root, 'scripts/package', script)];
    const { code, output } = await run(makensis, args, { cwd: work, env: { ...process.env, LC_ALL: 'C.UTF-8' } });
    if (code !== 0) throw new Error(`${output}\nmakensis could not make ${more.OUT}.`);
  };
  writeFileSync(join(work, ICON), iconOf(readFileSync(join(root, 'src/ui/public/icon.png'))));
  await make('launcher.nsi', { OUT: join(PROGRAM, `${name}.exe`), FLAGS: TILL_FLAGS.join(' ') });

  writeFileSync(join(work, 'files.nsh'), unpacking(work, PROGRAM, `$INSTDIR\\${PROGRAM}.new`).join('\n'));
  const installer = `${name.replaceAll(' ', '-')}-Setup-${version}-x64.exe`;
  const data = SHOP_DATA_FOLDER[profile.name] ?? name;
  await make('installer.nsi', {
    OUT: installer,
    DATA_FOLDER: data,
    KILOBYTES: kilobytesOf(join(work, PROGRAM)),
  });
  return join(work, installer);
}

/** Names every file, in order: NSIS itself would take them in the order of the disk. */
function unpacking(work: string, folder: string, target: string): string[] {
  const entries = readdirSync(join(work, folder), { withFileTypes: true }).sort((a, b) => (a.name < b.name ? -1 : 1));
  const folders = entries.filter((entry) => entry.isDirectory());
  const files = entries.filter((entry) => entry.isFile());
  return [
    `SetOutPath "${target}"`,
    ...files.map(({ name }) => `File "${join(folder, name)}"`),
    ...folders.flatMap(({ name }) => unpacking(work, join(folder, name), `${target}\\${name}`)),
  ];
}

function kilobytesOf(folder: string): number {
  const entries = readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => statSync(join(folder, name)));
  const files = entries.filter((entry) => entry.isFile()); // the size of a folder itself differs from disk to disk
  return Math.ceil(files.reduce((sum, { size }) => sum + size, 0) / 1024);
}

/** An icon file may contain a whole PNG picture, after a header with its kind, position and length. */
function iconOf(png: Buffer): Buffer {
  const head = Buffer.alloc(22);
  head.set([0, 0, 1, 0, 1, 0, 0, 0, 0, 0, 1, 0, 32, 0]); // one icon of 256 dots (written as 0), 32 bits each
  head.writeUInt32LE(png.length, 14);
  head.writeUInt32LE(head.length, 18);
  return Buffer.concat([head, png]);
}
