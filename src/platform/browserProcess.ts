// One browser process: started as our child, controlled over a pipe, and ended with us. Each window is opened by starting the
// program a second time, because only that gives a window without tabs and address bar; the second process passes the request on
// to the first and exits.

import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import { browserFlags } from './browserFlags.ts';
import { type Client, createPipeClient } from './pipeClient.ts';
import type { PlatformOptions } from './types.ts';

export interface BrowserOptions {
  /** Path of the program, as `findBrowser` returns it. */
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
  /** The last lines that the browser wrote, for the error report. */
  readonly output: string;
}

export interface Browser {
  readonly client: Client;
  readonly exited: Promise<BrowserExit>;
  /**
   * Asks for one window; its page is reported as a new target. The browser stores the window's size and place under the address
   * `start`.
   */
  openBlank(start: string, size: { readonly width: number; readonly height: number }): Promise<void>;
  /** Does not ask the pages whether they may close: close the windows first. */
  close(): Promise<void>;
  kill(): void;
}

const ANSWER_MS = 15_000; // 0.7 s is usual; a slow disk after a cold start takes several
const EXIT_TOLD_MS = 200; // the pipe closes a little before the process reports its exit
const RENEWED_MS = 1000; // a browser that restarted itself without our pipe exits within this time and releases the profile
const SECOND_START_MS = 15_000; // 0.35 s is usual; on a busy computer it takes seconds
const CLOSE_MS = 3000; // 0.1 s is usual
const OUTPUT_KEPT = 1000; // characters
const HEADLESS_FRAME_PX = 87; // without a screen, the page is this much lower than its window

/** Settles when the browser answers. */
export async function startBrowser(o: BrowserOptions): Promise<Browser> {
  const first = await tryStart(o);
  if (first !== 'renewed') return first;
  await new Promise((done) => setTimeout(done, RENEWED_MS));
  const second = await tryStart(o);
  if (second === 'renewed') throw new Error(`The browser ${o.path} was started but ended at once.`);
  return second;
}

/** 'renewed': the browser installed an update and restarted itself, without our pipe. */
async function tryStart(o: BrowserOptions): Promise<Browser | 'renewed'> {
  const root = process.getuid?.() === 0;
  const edge = /msedge|microsoft-edge/i.test(o.path);
  const { __COMPAT_LAYER: _, ...env } = process.env; // this variable makes Edge restart itself, which would lose the pipe
  const flags = { system: process.platform, profile: o.profile, crashDumps: o.crashDumps, root, edge, headless: o.headless };

  const child = spawn(o.path, browserFlags({ ...flags, start: 'pipe', devPort: o.devPort }), {
    env,
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    // In its own process group, the browser doesn't get a Ctrl+C typed in the terminal: only we do, and pages can still save.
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
      child.kill('SIGKILL'); // the process group no longer exists
    }
  };

  const answered = await within(ANSWER_MS, client.send('Browser.getVersion')).catch(() => null);
  if (!answered) {
    const diedByItself = await Promise.race([exited, new Promise<null>((resolve) => setTimeout(resolve, EXIT_TOLD_MS, null))]);
    kill();
    const { code, output } = await exited;
    o.log('browser.noAnswer', { path: o.path, code, output });
    if (code === 0) return 'renewed'; // exit code 0: it was not killed but restarted itself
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
    // If the first browser has just died, the second start becomes a browser of its own that we don't control, so it is killed.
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
      // Without a screen, a second start fails; a window with tabs does as well there, since nobody sees it.
      await client.send('Target.createTarget', {
        url: 'about:blank',
        newWindow: true,
        width,
        height: height + HEADLESS_FRAME_PX,
      });
    },
    close: async () => {
      client.send('Browser.close').catch(() => {}); // the browser may exit before its answer arrives
      await within(CLOSE_MS, exited).catch(kill);
      await exited;
    },
    kill,
  });
}

/** The last two lines of the browser's output, without time and source position. */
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
