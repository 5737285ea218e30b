// The browser that shows the windows, as the rest of the layer sees it: always there. When the process dies, another one
// takes its place; whoever has set something up in it is asked to do so again.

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
  /** A browser died unasked and another one stands in its place. */
  onReplaced(fn: () => void): Off;
  close(): Promise<void>;
}

export interface StartPage {
  /**
   * A `data:` address that shows something calm at once. The browser remembers the window's place under it, so each kind
   * of window has its own; and it stands on a command line, so it says nothing private.
   */
  readonly start: string;
  readonly width: number;
  readonly height: number;
}

export interface VisibleBrowserDeps extends TargetOptions {
  /** Prepares the profile and starts the process. */
  readonly start: () => Promise<Browser>;
  /** No browser stays alive on this computer: there will be no window any more. */
  readonly lost: () => void;
}

interface Running {
  readonly browser: Browser;
  readonly targets: Targets;
}

const PAGE_MS = 20_000; // 0.5 s is usual; longer than the start that brings it may take
const DEATHS = 4; // that many within the time below: starting again only makes the screen flicker
const DEATHS_WITHIN_MS = 60_000;

export async function createVisibleBrowser(deps: VisibleBrowserDeps): Promise<VisibleBrowser> {
  const { start, lost, log } = deps;
  const preparations: ((client: Client) => Promise<void>)[] = [];
  const replacedListeners = new Set<() => void>();
  const deaths: number[] = [];
  let closing = false;
  let lastOpening: Promise<unknown> = Promise.resolve();
  let running = run(); // while a dead browser is being replaced: the next one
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
      // One at a time: the arriving page does not tell which wish it fulfils.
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
        () => {}, // none could be started
      );
    },
  });
}
