// The ground that every screen stands on: opening the window, and one question from a page to the database thread.

import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { hangUp, startProgram } from '../../scripts/programs.ts';
import type { Bench } from '../../scripts/runBenches.ts';
import { openScreen } from '../../scripts/screen.ts';
import { findBrowser } from '../../src/platform/findBrowser.ts';
import { takePage } from '../e2e/takePage.ts';
import { startTill } from '../e2e/till.ts';

const STARTS = 5;
const CALLS = 500;

export default async function ground(bench: Bench): Promise<void> {
  await starting(bench);
  await asking(bench);
}

async function starting(bench: Bench): Promise<void> {
  const screen = await openScreen();
  const env = { ...process.env, DISPLAY: screen.display, ZELMAR_DEVTOOLS_PORT: '0', ZELMAR_RESTART_CODE: '75' };
  const dataDir = await mkdtemp(join(tmpdir(), 'start-'));
  await bench.compare({
    figure: 'From the start of the program to the painted page',
    run: () => {
      const program = () => startProgram('src/shell/main.ts', [], { env: { ...env, ZELMAR_USER_DATA_DIR: dataDir } });
      return untilPainted(program, join(dataDir, 'session'), 'https://zelmar.invalid/');
    },
    limit: 'the bare browser with an empty page',
    runLimit: async () => {
      const profile = await mkdtemp(join(tmpdir(), 'bare-'));
      const answer = await untilPainted(() => bareBrowser(profile, env), profile, 'data:');
      await rm(profile, { recursive: true, force: true, maxRetries: 10 });
      return answer;
    },
    rounds: STARTS,
  });
  await rm(dataDir, { recursive: true, force: true, maxRetries: 10 });
  await screen.close();
}

async function asking(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  const browser = await page.context().newCDPSession(page);
  await bench.compare({
    figure: 'A question of the page, answered from the database',
    run: async () => ({ ms: await page.evaluate(ONE_QUESTION) }),
    limit: 'an empty message to the page and back',
    runLimit: () => browser.send('Runtime.evaluate', { expression: '1' }),
    rounds: CALLS,
  });
  await till.close();
}

const ONE_QUESTION = `(async () => {
  const began = performance.now();
  await till.read();
  return performance.now() - began;
})()`;

// The page knows best when it was painted; asking from outside would add the asking.
const PAINTED_AT = `new Promise((done) => {
  new PerformanceObserver((list) => {
    for (const paint of list.getEntriesByName('first-contentful-paint')) done(performance.timeOrigin + paint.startTime);
  }).observe({ type: 'paint', buffered: true });
})`;

async function untilPainted(start: () => ChildProcess, profile: string, address: string): Promise<{ ms: number }> {
  await rm(join(profile, 'DevToolsActivePort'), { force: true }); // the last round's
  const began = Date.now();
  const program = start();
  const { browser, page } = await takePage(program, profile, address);
  const painted = Number(await page.evaluate(PAINTED_AT));
  await browser.close();
  await hangUp(program);
  return { ms: painted - began };
}

function bareBrowser(profile: string, env: NodeJS.ProcessEnv): ChildProcess {
  const program = findBrowser(process.platform, existsSync);
  if (!program) throw new Error('No browser found');
  const flags = ['--remote-debugging-port=0', `--user-data-dir=${profile}`, '--no-first-run', '--app=data:text/html,empty'];
  return spawn(program, process.getuid?.() === 0 ? [...flags, '--no-sandbox', '--test-type'] : flags, { env, stdio: 'ignore' });
}
