// What every screen depends on: opening the window, and sending a bill from the page to the database.

import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { hangUp, startProgram } from '../../scripts/programs.ts';
import type { Bench } from '../../scripts/runBenches.ts';
import { openScreen } from '../../scripts/screen.ts';
import { findBrowser } from '../../src/platform/findBrowser.ts';
import { takePage } from '../e2e/takePage.ts';
import { startTill } from '../e2e/till.ts';
import { fastTime } from '../support/fastTime.ts';
import { signInAt } from '../support/tillPage.ts';
import { openWorkerTill } from '../worker/workerTill.ts';

const STARTS = 5;
const BILLS = 200;

export default async function ground(bench: Bench): Promise<void> {
  await starting(bench);
  await selling(bench);
}

async function starting(bench: Bench): Promise<void> {
  const screen = await openScreen();
  const env = {
    ...process.env,
    DISPLAY: screen.display,
    ZELMAR_DEVTOOLS_PORT: '0',
    ZELMAR_RESTART_CODE: '75',
    ZELMAR_OWNER_BASIC_TEXT_OK: '1',
  };
  const dataDir = await mkdtemp(join(tmpdir(), 'start-'));
  await bench.compare({
    figure: 'From the start of the program to the painted sign-in',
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

async function selling(bench: Bench): Promise<void> {
  const till = await startTill({ env: { ZELMAR_OWNER_PUSH_OK: '0' } });
  const alone = await openWorkerTill({ time: fastTime(1), profile: { pushEnabled: false } });
  const page = till.page();
  await signInAt(page);
  await alone.signIn();
  const bill = createBillMaker();
  await bench.compare({
    figure: "A bill from the page's call to its answer",
    run: async () => ({ ms: await page.evaluate(saleOf(bill([['milk', 2]]))) }),
    limit: 'the data worker alone',
    runLimit: () => alone.ask('POST', '/v3/Sales/Order/Create', alone.bill([['milk', 2]])),
    rounds: BILLS,
  });
  await changingScreens(bench, page);
  await Promise.all([till.close(), alone.close()]);
}

/** Between two pages of the back office that are loaded, from the press to the painted page. */
async function changingScreens(bench: Bench, page: Page): Promise<void> {
  const pages = [
    ['Settings', 'settings'],
    ['Customers', 'customerList'],
  ] as const;
  let at = 0;
  for (const [title, screen] of pages) await page.evaluate(changeTo(screen, title));
  await bench.compare({
    figure: 'From one page of the back office to another',
    run: async () => {
      at += 1;
      const [title, screen] = pages[at % 2 === 0 ? 1 : 0];
      return { ms: await page.evaluate(changeTo(screen, title)) };
    },
    limit: 'the next picture of the browser',
    runLimit: async () => ({ ms: await page.evaluate(`(async () => { const began = performance.now(); ${PICTURE} })()`) }),
    withinMs: 100,
  });
}

const PICTURE = `
  await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
  return performance.now() - began;`;

const changeTo = (screen: string, title: string) => `(async () => {
  const began = performance.now();
  location.hash = '${screen}';
  while (document.querySelector('h1')?.textContent !== '${title}') await new Promise((done) => setTimeout(done));
  ${PICTURE}
})()`;

const saleOf = (data: unknown) => `(async () => {
  const request = ${JSON.stringify({ method: 'POST', url: '/v3/Sales/Order/Create', data })};
  const began = performance.now();
  await zelmarDesktop.request(request);
  return performance.now() - began;
})()`;

// The page knows best when it was painted; asking from outside would add the asking.
const PAINTED_AT = `new Promise((done) => {
  new PerformanceObserver((list) => {
    for (const paint of list.getEntriesByName('first-contentful-paint')) done(performance.timeOrigin + paint.startTime);
  }).observe({ type: 'paint', buffered: true });
})`;

async function untilPainted(start: () => ChildProcess, profile: string, address: string): Promise<{ ms: number }> {
  await rm(join(profile, 'DevToolsActivePort'), { force: true }); // left over from the last round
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
