// Starts the whole program for a test, as a shop runs it: the real main process and the real page, with a sandbox cloud and a data
// folder of their own. Everything ends with the test, also when it fails.

import type { ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, onTestFinished } from 'vitest';
import { startSandbox } from '../../sandbox/startSandbox.ts';
import { hangUp, startProgram } from '../../scripts/programs.ts';
import { openScreen, type Screen } from '../../scripts/screen.ts';
import { LOG_FILE_NAME } from '../../src/core/log/rotatingLog.ts';
import { takePage, until } from './takePage.ts';

export interface TillOptions {
  /** A real window on a screen of its own, for focus, real keys and the close button; otherwise headless, which is faster. */
  readonly windowed?: boolean;
  readonly env?: NodeJS.ProcessEnv;
  /** Seed of the demo shop's history; 0 leaves the history out, which saves time. */
  readonly seed?: number;
}

export interface Till {
  /** The page in the till's window; another one after a restart. */
  page(): Page;
  readonly cloud: Awaited<ReturnType<typeof startSandbox>>;
  readonly dataDir: string;
  /** What the program was started with; `DISPLAY` too when it has a window. */
  readonly env: NodeJS.ProcessEnv;
  /** Ends the program as the system would, or kills it, and starts it again on the same data. */
  restart(how?: 'end' | 'kill'): Promise<Page>;
  /** Connects to the new page after the old one or its browser has crashed. */
  again(): Promise<Page>;
  /** The user presses the window's close button. */
  pressClose(): Promise<void>;
  /** The dialog that the program shows in front of the page. */
  box(): Promise<Page>;
  /** The exit code, once the program has ended by itself; `restart` then starts it again. */
  ended(): Promise<number | null>;
  /** All that the program printed and logged. */
  log(): Promise<string>;
  close(): Promise<void>;
}

/** Waits until this computer has all data of the shop, its latest bills too: a test that goes offline earlier has only a part. */
export const hasShop = (till: Till): Promise<void> => expect.poll(till.log, { timeout: 60_000 }).toContain('"ev":"recent-bills"');

interface Running {
  readonly program: ChildProcess;
  readonly browser: Browser;
  readonly page: Page;
}

const PAGES = 'https://zelmar.invalid/';
const BOX = 'https://box.invalid/';

const ON_PAGE = `[location.hash, document.activeElement?.outerHTML.slice(0, 300), document.body.innerText.slice(0, 10_000)].join('\\n')`;

/** Prints the program's log and what its page showed: a test that fails once in a hundred runs can't be repeated to find out. */
async function tellFailure(till: Till): Promise<void> {
  const look = async () => till.page().evaluate<string>(ON_PAGE);
  const page = await Promise.race([look().catch(String), delay(5000, 'no answer')]);
  console.log(`${await till.log()}\n--- on the page\n${page}`);
}

/** Starts a till for one test: it is closed at the end, and its log is printed when the test has failed. */
export async function openTill(o: TillOptions = {}): Promise<Till> {
  const till = await startTill(o);
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await tellFailure(till);
    await till.close();
  });
  return till;
}

/** Starts one till for all tests of a file; each test goes on where the last one has stopped. */
export function shareTill(o: TillOptions = {}): () => Till {
  let till: Till | undefined;
  beforeAll(async () => {
    till = await startTill(o);
  });
  afterEach(async ({ task }) => {
    if (till && task.result?.state === 'fail') await tellFailure(till);
  });
  afterAll(() => till?.close());
  return () => till ?? expect.fail('The till has not started');
}

/** The caller has to close the till. */
export async function startTill({ windowed = false, env: extra = {}, seed = 1 }: TillOptions = {}): Promise<Till> {
  const dataDir = await mkdtemp(join(tmpdir(), 'till-'));
  const cloud = await startSandbox({ port: 0, seed, answersEarly: true });
  const screen = windowed && process.platform === 'linux' ? await openScreen() : null;
  const env = { ...process.env, ...environment(dataDir, cloud, windowed, screen), ...extra };
  let printed = '';
  let running: Running | null = null;

  const log = async () => {
    const written = await readFile(join(dataDir, 'logs', LOG_FILE_NAME), 'utf8').catch(() => '(none)');
    return `--- printed\n${printed}\n--- logged\n${written}`;
  };

  const start = async () => {
    await rm(join(dataDir, 'session/DevToolsActivePort'), { force: true }); // the last run's
    const program = startProgram('src/shell/main.ts', [], { env, stdio: ['ignore', 'pipe', 'pipe', 'ipc'] });
    for (const stream of [program.stdout, program.stderr]) stream?.setEncoding('utf8').on('data', (text) => (printed += text));
    try {
      running = { program, ...(await takePage(program, join(dataDir, 'session'), PAGES)) };
      return running.page;
    } catch (error) {
      await hangUp(program);
      throw new Error(`The program did not open its page.\n${await log()}`, { cause: error });
    }
  };

  const end = async () => {
    const last = running;
    running = null;
    await last?.browser.close(); // only disconnects
    if (last) await hangUp(last.program);
  };

  const close = async () => {
    await end();
    await Promise.all([cloud.stop(), screen?.close()]);
    await rm(dataDir, { recursive: true, force: true, maxRetries: 10 });
  };

  try {
    await start();
  } catch (error) {
    await close();
    throw error;
  }

  const now = () => {
    if (!running) throw new Error('The program does not run');
    return running;
  };

  return Object.freeze<Till>({
    page: () => now().page,
    cloud,
    dataDir,
    env,
    restart: async (how = 'end') => {
      if (how === 'kill' && running) {
        running.program.kill('SIGKILL');
        await once(running.program, 'exit');
      }
      await end();
      return start();
    },
    async again() {
      const { program, browser } = now();
      await browser.close().catch(() => {}); // gone with its browser
      const take = () => takePage(program, join(dataDir, 'session'), PAGES).catch(() => null); // the file may still name the dead browser's port
      const taken = await until(program, take);
      running = { program, ...taken };
      return taken.page;
    },
    async pressClose() {
      const { page } = now();
      const browser = await page.context().newCDPSession(page);
      browser.send('Page.close').catch(() => {}); // no answer comes while the close is held, or after the page is gone
    },
    async box() {
      const { program, page } = now();
      const find = async () =>
        page
          .context()
          .pages()
          .find((other) => other.url().startsWith(BOX));
      const box = await until(program, find);
      await box.getByRole('alert').waitFor();
      return box;
    },
    async ended() {
      const { program } = now();
      if (program.exitCode === null) await once(program, 'exit');
      return program.exitCode;
    },
    log,
    close,
  });
}

function environment(dataDir: string, cloud: Till['cloud'], windowed: boolean, screen: Screen | null): NodeJS.ProcessEnv {
  return {
    ZELMAR_API_ORIGIN: cloud.origin,
    ZELMAR_API_BASIC_USER: cloud.pair?.username,
    ZELMAR_API_BASIC_PASS: cloud.pair?.password,
    ZELMAR_OWNER_PUSH_OK: '1',
    ZELMAR_OWNER_BASIC_TEXT_OK: '1',
    ZELMAR_USER_DATA_DIR: dataDir,
    ZELMAR_UPDATE_URL: `${cloud.origin}/updates`,
    ZELMAR_UPDATE_TEST: '1',
    ZELMAR_UPDATE_TEST_KEY: cloud.updateKey,
    ZELMAR_RESTART_CODE: '75',
    ZELMAR_DEVTOOLS_PORT: '0', // the browser chooses a free port
    ...(windowed ? {} : { ZELMAR_HEADLESS: '1' }),
    ...(screen ? { DISPLAY: screen.display } : {}),
  };
}
