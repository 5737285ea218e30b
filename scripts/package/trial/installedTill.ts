// Opens the installed program as the start menu does, and uses it through its own page.

import { setTimeout as sleep } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';
import type { Windows } from './wine.ts';

export interface InstalledTill {
  /** Settles when its page is shown in a window, also after an update. */
  open(): Promise<void>;
  page(): Page;
  /** The user presses the window's close button; settles when the program has ended. */
  close(): Promise<void>;
  /** Settles when no till runs. */
  ended(): Promise<void>;
}

const PAGES = 'https://zelmar.invalid/';
const PATIENCE_MS = 180_000; // modules load ten times slower in Wine

export function holdTill(windows: Windows, launcher: string): InstalledTill {
  let held: { readonly browser: Browser; readonly page: Page } | null = null;

  async function until<T>(what: string, look: () => Promise<T | null | undefined | false>): Promise<T> {
    for (const latest = performance.now() + PATIENCE_MS; performance.now() < latest; await sleep(200)) {
      const found = await look();
      if (found) return found;
    }
    throw new Error(`${what} does not happen.`);
  }

  /** Null while the browser has no page of the till. The page may belong to a till that is just closing for an update. */
  async function take() {
    const address = `http://127.0.0.1:${windows.browserPort}`;
    const browser = await chromium.connectOverCDP(address, { noDefaults: true }).catch(() => null);
    const pages = browser?.contexts()[0]?.pages() ?? [];
    for (const page of pages) page.on('dialog', () => {}); // otherwise the driver itself answers the question before closing
    const page = pages.find((candidate) => candidate.url().startsWith(PAGES));
    if (browser && page) return { browser, page };
    await browser?.close();
    return null;
  }

  const page = () => {
    if (!held) throw new Error('No till is open.');
    return held.page;
  };
  const ended = async () => {
    await until('The end of the till', async () => windows.running('main.js').length === 0);
    held = null;
  };
  return Object.freeze<InstalledTill>({
    async open() {
      await windows.run(launcher);
      held = await until('The window of the till', take);
    },
    page,
    async close() {
      // With items that wait for upload, the till would ask before it closes.
      await until('The upload', async () => (await page().evaluate('zelmarDesktop.unsentCount()')) === 0);
      const devTools = await page().context().newCDPSession(page());
      devTools.send('Page.close').catch(() => {}); // the page closes before it can answer
      await ended();
    },
    ended,
  });
}
