// The program starts here. The first checks may refuse the start before anything is written: is the profile valid, and has a
// newer version used this data? Of several copies on one data folder, only the first goes on; the code in start/ does the rest.

import fs, { mkdirSync, readFileSync } from 'node:fs';
import net from 'node:net';
import { join, resolve } from 'node:path';
import { Worker } from 'node:worker_threads';
import { systemClock } from '../contracts/clock.ts';
import { backgroundTimers } from '../core/clock/backgroundTimers.ts';
import { logLosses, originOf } from '../core/log/lossLog.ts';
import { createRotatingLog } from '../core/log/rotatingLog.ts';
import { createShareWriter } from '../core/printing/shareWriter.ts';
import { checkStamp } from '../core/updates/dataStamp.ts';
import { openPlatform, type Platform, type PlatformOptions, takeInstance, tellWithoutBrowser } from '../platform/index.ts';
import { parseRecord } from '../rules/values.ts';
import type { CreatePrinting } from './mainPrinting.ts';
import { createPrintBridge } from './printing/printBridge.ts';
import { openTill } from './start/openTill.ts';
import { bareLayer, refuseStart } from './start/refuseStart.ts';
import { loadRunProfile, type RunProfile } from './start/runProfile.ts';
import { messageOf, StartRefused } from './start/startRefused.ts';
import { THREAD_NAME } from './worker/startWorker.ts';

const version = String(parseRecord(readFileSync(join(import.meta.dirname, '../../package.json'), 'utf8')).version);
const env = Object.freeze({ ...process.env });
const RENDERER_DIR = resolve(env.ZELMAR_RENDERER_DIR || join(import.meta.dirname, '../../build/pages'));
const SYNC_PROBLEMS_DIR = resolve(env.ZELMAR_SYNC_PROBLEMS_DIR || join(RENDERER_DIR, 'syncProblems'));

const makeThread = () => new Worker(new URL('../core/app/workerEntry.ts', import.meta.url), { name: THREAD_NAME });

const createPrinting: CreatePrinting = (deps) =>
  createPrintBridge({
    ...deps,
    fs,
    shares: { promises: { writeFile: createShareWriter() } },
    net,
    clock: systemClock,
    timers: backgroundTimers,
    firstPrintAsks: true,
  });

let layer: Promise<Platform> | null = null;
function openLayer(options: PlatformOptions): Promise<Platform> {
  layer = openPlatform(options);
  return layer;
}

function checkedProfile(): RunProfile {
  let run: RunProfile;
  try {
    run = loadRunProfile(env);
  } catch (error) {
    throw new StartRefused(`The app can't start: ${messageOf(error)}`);
  }
  const stamp = checkStamp(fs, run.profile.userDataDir, version);
  if (!stamp.ok) throw new StartRefused(stamp.message);
  return run;
}

async function start(): Promise<void> {
  const { profile, ownerFlagsFile } = checkedProfile();
  const { userDataDir } = profile;
  mkdirSync(userDataDir, { recursive: true });
  const log = createRotatingLog({ dir: join(userDataDir, 'logs') });
  process.on('exit', log.flushSync);
  logLosses(log.write);
  // A background task has failed. No sale waits for it, so the till goes on.
  process.on('unhandledRejection', (error) => log.write('step-failed', { error, origin: originOf(error) }));

  const instance = await takeInstance('zelmar', userDataDir);
  if (!instance) {
    console.log('The till is open already: its window is in front now.');
    process.exit(0);
  }
  await openTill({
    profile,
    ownerFlagsFile,
    env,
    version,
    pagesDir: RENDERER_DIR,
    syncProblemsDir: SYNC_PROBLEMS_DIR,
    instance,
    openPlatform: openLayer,
    tellWithoutBrowser,
    makeThread,
    createPrinting,
    exit: process.exit,
    clock: systemClock,
    timers: backgroundTimers,
    log: log.write,
  });
}

start().catch((error: unknown) =>
  refuseStart(error, { layer: () => layer ?? openPlatform(bareLayer(RENDERER_DIR)), tellWithoutBrowser, exit: process.exit }),
);
