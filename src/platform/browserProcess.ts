// One browser process: started as our child, spoken to over its pipe, ended with us. Windows are opened by starting the
// program a second time, since only that way gives one without tabs and address bar; the second process hands the wish to
// the first and ends.

import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import { browserFlags } from './browserFlags.ts';
import { type Client, createPipeClient } from './pipeClient.ts';
import type { PlatformOptions } from './types.ts';

export interface BrowserOptions {
  /** The program itself, as `findBrowser` names it. */
  readonly path: string;
  /** Prepared by `prepareProfile`. */
  readonly profile: string;
  readonly crashDumps: string;
  readonly headless: boolean;
  readonly devPort?: number | null;
  readonly log: PlatformOptions['log'];
}

export interface BrowserExit {
  readonly code: number | null;
  readonly signal: string | null;
  /** The last lines that it wrote: what a fault report needs. */
  readonly output: string;
}

export interface Browser {
  readonly client: Client;
  readonly exited: Promise<BrowserExit>;
  /** Asks for one window; its page arrives as a target. `start` is the address that the browser keeps its place under. */
  openBlank(start: string, size: { readonly width: number; readonly height: number }): Promise<void>;
  /** Asks no page: close the windows first. */
  close(): Promise<void>;
  kill(): void;
}

const ANSWER_MS = 15_000; // 0.7 s is usual; a slow disk after a cold start takes several
const EXIT_TOLD_MS = 200; // its pipe closes a little before its end is known
const RENEWED_MS = 1000; // without our pipe it ends at once, and lets go of the profile
const SECOND_START_MS = 15_000; // 0.35 s is usual; on a busy computer it takes seconds
const CLOSE_MS = 3000; // 0.1 s is usual
const OUTPUT_KEPT = 1000; // characters
const HEADLESS_FRAME_PX = 87; // a page without a screen is that much less high than its window

/** Settles when the browser answers. */
export async function startBrowser(o: BrowserOptions): Promise<Browser> {
  const first = await tryStart(o);
  if (first !== 'renewed') return first;
  await new Promise((done) => setTimeout(done, RENEWED_MS));
  const second = await tryStart(o);
  if (second === 'renewed') throw new Error(`The browser ${o.path} was started but ended at once.`);
  return second;
}

/** 'renewed': it has put an update in its place and started itself anew, without our pipe. */
async function tryStart(o: BrowserOptions): Promise<Browser | 'renewed'> {
  const root = process.getuid?.() === 0;
  const edge = /msedge|microsoft-edge/i.test(o.path);
  const { __COMPAT_LAYER: _, ...env } = process.env; // makes Edge start itself anew, and the pipe would be lost
  const flags = { system: process.platform, profile: o.profile, crashDumps: o.crashDumps, root, edge, headless: o.headless };

  const child = spawn(o.path, browserFlags({ ...flags, start: 'pipe', devPort: o.devPort }), {
    env,
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    // In a group of its own, Ctrl+C in a terminal reaches only us, and pages can still save.
    detached: process.platform !== 'win32',
  });
  const exited = watchExit(child);
  const [, , , toBrowser, fromBrowser] = child.stdio;
  const client = createPipeClient(toBrowser as Writable, fromBrowser as Readable, (error) =>
    o.log('browser.listenerFailed', { error: String(error) }),
  );

  const kill = () => {
    if (child.pid === undefined || child.exitCode !== null || child.signalCode !== null) return;
    try {
      if (process.platform === 'win32') child.kill('SIGKILL');
      else process.kill(-child.pid, 'SIGKILL');
    } catch {
      child.kill('SIGKILL'); // the group is gone already
    }
  };

  const answered = await within(ANSWER_MS, client.send('Browser.getVersion')).catch(() => null);
  if (!answered) {
    const diedByItself = await Promise.race([exited, new Promise<null>((resolve) => setTimeout(resolve, EXIT_TOLD_MS, null))]);
    kill();
    const { code, output } = await exited;
    o.log('browser.noAnswer', { path: o.path, code, output });
    if (code === 0) return 'renewed'; // nobody has ended it
    const why = diedByItself
      ? `ended at once. ${lastWords(output)}`
      : 'does not answer. A policy of this computer may forbid remote debugging.';
    throw new Error(`The browser ${o.path} was started but ${why}`);
  }
  o.log('browser.started', { product: answered.product, pid: child.pid });

  async function secondStart(start: string): Promise<void> {
    const second = spawn(o.path, browserFlags({ ...flags, start: { window: start } }), { env, stdio: 'ignore' });
    const ended = new Promise<number | null>((resolve, reject) => {
      second.on('exit', resolve).on('error', reject);
    });
    // When the first one has just died, the second becomes a browser of its own that nothing guards.
    const orphaned = exited.then(() => {
      throw new Error('The browser is gone.');
    });
    const code = await within(SECOND_START_MS, Promise.race([ended, orphaned])).catch((error: unknown) => {
      second.kill('SIGKILL');
      throw error;
    });
    if (code !== 0) throw new Error(`The browser opened no window (code ${code}).`);
  }

  return Object.freeze<Browser>({
    client,
    exited,
    openBlank: async (start, { width, height }) => {
      if (!o.headless) return secondStart(start);
      // Without a screen a second start fails, and a tabbed window looks like any other.
      await client.send('Target.createTarget', {
        url: 'about:blank',
        newWindow: true,
        width,
        height: height + HEADLESS_FRAME_PX,
      });
    },
    close: async () => {
      client.send('Browser.close').catch(() => {}); // its answer may be cut off by its end
      await within(CLOSE_MS, exited).catch(kill);
      await exited;
    },
    kill,
  });
}

/** Its last two lines, without time and place in the source. */
const lastWords = (output: string) =>
  output
    .trim()
    .split('\n')
    .slice(-2)
    .map((line) => line.replace(/^\[.*?\] /, ''))
    .join(' ');

function watchExit(child: ChildProcess): Promise<BrowserExit> {
  let output = '';
  child.stderr?.setEncoding('utf8').on('data', (text: string) => {
    output = (output + text).slice(-OUTPUT_KEPT);
  });
  return new Promise((resolve) => {
    child.on('exit', (code, signal) => resolve({ code, signal, output }));
    child.on('error', (error) => resolve({ code: null, signal: null, output: error.message }));
  });
}

export function within<T>(ms: number, promise: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`no answer within ${ms} ms`)), ms);
    promise.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
