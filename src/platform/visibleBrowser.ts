// The browser that shows the windows. For the rest of the platform layer it always exists: when its process dies, another one
// replaces it, and everything that was prepared in the old one is prepared again.

import type { Browser } from './browserProcess.ts';
import type { Client } from './pipeClient.ts';
import { type Attached, type TargetOptions, type Targets, watchTargets } from './targets.ts';
import type { Off } from './types.ts';

export interface VisibleBrowser {
  /** The running browser's connection; another one after a restart. */
  client(): Client;
  /** A new window without tabs, its page still paused: prepare it, then `resume()`. */
  openPage(o: StartPage): Promise<Attached>;
  /** Prepares the running browser and each one that replaces it, before it shows a window. */
  prepare(fn: (client: Client) => Promise<void>): Promise<void>;
  /** Called when a browser has died and another one has replaced it. */
  onReplaced(fn: () => void): Off;
  close(): Promise<void>;
}

export interface StartPage {
  /**
   * A `data:` address of a plain page that is shown at once. The browser stores the window's size and place under it, so each
   * kind of window has its own. It must contain nothing private, because it is passed on a command line.
   */
  readonly start: string;
  readonly width: number;
  readonly height: number;
}

export interface VisibleBrowserDeps extends TargetOptions {
  /** Prepares the profile and starts the process. */
  readonly start: () => Promise<Browser>;
  /** Called when no browser stays running on this computer: there will be no window any more. */
  readonly lost: () => void;
}

interface Running {
  readonly browser: Browser;
  readonly targets: Targets;
}

const PAGE_MS = 20_000; // 0.5 s is usual; must be longer than the second start that opens the window may take
const DEATHS = 4; // after this many deaths within the time below no browser is started again: the screen would only flicker
const DEATHS_WITHIN_MS = 60_000;

export async function createVisibleBrowser(deps: VisibleBrowserDeps): Promise<VisibleBrowser> {
  const { start, lost, log } = deps;
  const preparations: ((client: Client) => Promise<void>)[] = [];
  const replacedListeners = new Set<() => void>();
  const deaths: number[] = [];
  let closing = false;
  let lastOpening: Promise<unknown> = Promise.resolve();
  let running = run(); // while a dead browser is being replaced, resolves with the next one
  let { client } = (await running).browser;

  async function run(): Promise<Running> {
    const browser = await start();
    try {
      const targets = await watchTargets(browser.client, deps);
      for (const prepare of preparations) await prepare(browser.client);
      browser.exited.then(({ code, signal, output }) => {
        if (closing) return;
        log('browser.died', { code, signal, output });
        replace();
      });
      return { browser, targets };
    } catch (error) {
      browser.kill();
      throw error;
    }
  }

  function replace(): void {
    deaths.push(performance.now());
    if (deaths.length >= DEATHS && deaths.at(-1)! - deaths.at(-DEATHS)! < DEATHS_WITHIN_MS) {
      lost();
      return;
    }
    running = run();
    running.then(
      (next) => {
        client = next.browser.client;
        for (const fn of replacedListeners) fn();
      },
      (error: unknown) => {
        log('browser.notReplaced', { error: String(error) });
        if (!closing) replace();
      },
    );
  }

  async function open({ start: address, width, height }: StartPage): Promise<Attached> {
    const { browser, targets } = await running;
    const page = targets.nextPage(PAGE_MS);
    const [attached] = await Promise.all([page, browser.openBlank(address, { width, height })]);
    return attached;
  }

  return Object.freeze<VisibleBrowser>({
    client: () => client,
    openPage: (o) => {
      // One window at a time, because a new page doesn't tell which request it belongs to.
      const opening = lastOpening.then(() => open(o));
      lastOpening = opening.catch(() => {});
      return opening;
    },
    prepare: async (fn) => {
      preparations.push(fn);
      await fn((await running).browser.client);
    },
    onReplaced: (fn) => {
      replacedListeners.add(fn);
      return () => {
        replacedListeners.delete(fn);
      };
    },
    close: async () => {
      closing = true;
      await running.then(
        ({ browser }) => browser.close(),
        () => {}, // no browser could be started
      );
    },
  });
}
