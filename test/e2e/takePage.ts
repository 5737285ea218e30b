// Connects a test to the page of a browser that the program has started, through the browser's development port.

import type { ChildProcess } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';

const START_MS = 60_000; // one second is usual; many browsers at once on a small computer take longer
const LOOK_AGAIN_MS = 10;

/** Throws when `program` ends before the page is there. `address` is how the page's address begins. */
export async function takePage(
  program: ChildProcess,
  profile: string,
  address: string,
): Promise<{ browser: Browser; page: Page }> {
  const port = await until(program, async () => {
    const text = await readFile(join(profile, 'DevToolsActivePort'), 'utf8').catch(() => '');
    return text.split('\n')[0] || null;
  });
  // Without `noDefaults`, Playwright would send all downloads to a folder of its own.
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`, { noDefaults: true });
  const context = browser.contexts()[0];
  if (!context) throw new Error('The browser has no pages');
  // Without a listener, Playwright itself answers the question with which a page holds its close, and the window is gone.
  const leaveDialogs = (page: Page) => void page.on('dialog', () => {});
  context.on('page', leaveDialogs);
  context.pages().forEach(leaveDialogs);
  const page = await until(program, async () => context.pages().find((candidate) => candidate.url().startsWith(address)));
  return { browser, page };
}

/** Calls `look` until it finds something. Throws when the program ends, or after 60 s. */
export async function until<T>(program: ChildProcess, look: () => Promise<T | null | undefined>): Promise<T> {
  const latest = performance.now() + START_MS;
  while (performance.now() < latest) {
    if (program.exitCode !== null || program.signalCode !== null)
      throw new Error(`It ended: ${program.exitCode ?? program.signalCode}`);
    const found = await look();
    if (found) return found;
    await sleep(LOOK_AGAIN_MS);
  }
  throw new Error('Nothing within 60 s');
}
