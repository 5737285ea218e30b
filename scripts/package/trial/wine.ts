// A Windows computer to install on: Wine with a drive of its own and a user whose name has a blank and an umlaut. Edge and
// everything else that Wine lacks come from a folder of stand-ins that is not part of this project.

import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { run } from '../../programs.ts';
import { openScreen } from '../../screen.ts';

export interface Windows {
  readonly user: string;
  /** The folder of drive C. */
  readonly drive: string;
  /** The folder of this user's programs and their files. Its folder "Programs" is a disk of its own, which can be filled. */
  readonly local: string;
  readonly screen: string;
  /** The port of the browser that draws the windows. */
  readonly browserPort: number;
  /** Runs a program to its end; returns its exit code. */
  run(program: string, args?: readonly string[]): Promise<number>;
  /** The ids of the processes that have this text in their command line. */
  running(part: string): readonly number[];
  close(): Promise<void>;
}

const USER = 'Jürgen Müller';
const WINE = '/usr/lib/wine/wine64';
const BROWSER_PORT = 9555;
const HOST_PORT = 9556;
const PROGRAMS_DISK = '400m'; // during an update, the program is there twice

/** Wine's user has the name of the system's user, so Wine alone gets another list of users. */
const AS_USER = 'mount --bind "$0" /etc/passwd && exec "$@"';

/** `more`: environment variables for all that runs there. */
export async function openWindows(standIns: string, home: string, more: NodeJS.ProcessEnv = {}): Promise<Windows> {
  const prefix = join(home, 'windows');
  const drive = join(prefix, 'drive_c');
  const local = join(drive, 'users', USER, 'AppData/Local');
  const programs = join(local, 'Programs');
  await run('umount', [programs]); // left over from a trial that was killed
  rmSync(prefix, { recursive: true, force: true });
  mkdirSync(programs, { recursive: true });
  await run('mount', ['-t', 'tmpfs', '-o', `size=${PROGRAMS_DISK}`, 'tmpfs', programs]);
  const users = join(home, 'passwd');
  writeFileSync(users, readFileSync('/etc/passwd', 'utf8').replace(/^[^:]*(?=:[^:]*:0:)/m, USER));

  const screen = await openScreen();
  const { NODE_OPTIONS: _, ...outside } = process.env;
  const env: NodeJS.ProcessEnv = {
    ...outside,
    ...more,
    WINEPREFIX: prefix,
    WINEDLLOVERRIDES: 'mscoree,mshtml=',
    WINEDEBUG: '-all',
    WINE_BROWSER_PORT: String(HOST_PORT),
    DISPLAY: screen.display,
    LC_ALL: 'C.UTF-8',
  };
  const wine = async (args: readonly string[]) => {
    const child = spawn('unshare', ['--mount', 'sh', '-c', AS_USER, users, WINE, ...args], { env, stdio: 'ignore', cwd: home });
    const [code] = await once(child, 'exit');
    return Number(code);
  };
  const helper = (script: string, args: readonly string[]): ChildProcess =>
    spawn(process.execPath, [join(standIns, script), ...args], {
      env: { ...env, WINE_BROWSER_ARGS: `--remote-debugging-port=${BROWSER_PORT}` },
      stdio: 'ignore',
    });

  await wine(['winecfg', '-v', 'win10']);
  await once(helper('randomLibrary.mjs', [join(drive, 'windows/system32/bcryptprimitives.dll')]), 'exit');
  const edge = join(drive, 'Program Files (x86)/Microsoft/Edge/Application');
  mkdirSync(edge, { recursive: true });
  writeFileSync(join(edge, 'msedge.exe'), '');
  cpSync(join(standIns, 'inside'), join(drive, 'inside'), { recursive: true });
  const browsers = helper('browserHost.mjs', [String(HOST_PORT), prefix]);

  env.NODE_OPTIONS = ['wine.mjs', 'as24.mjs'].map((name) => `--import=file:///C:/inside/${name}`).join(' ');

  const commandOf = (id: string) => {
    try {
      return readFileSync(`/proc/${id}/cmdline`, 'utf8');
    } catch {
      return ''; // no process, or it has ended
    }
  };
  return Object.freeze<Windows>({
    user: USER,
    drive,
    local,
    screen: screen.display,
    browserPort: BROWSER_PORT,
    run: (program, args = []) => wine([program, ...args]),
    running: (part) =>
      readdirSync('/proc')
        .filter((id) => commandOf(id).includes(part))
        .map(Number),
    async close() {
      await run('/usr/lib/wine/wineserver64', ['-k'], { env });
      browsers.kill();
      await screen.close();
      await run('umount', ['--lazy', programs]); // what runs there may take a moment to end
    },
  });
}
