// The entry file of the data worker's thread. It only passes in the real clock: tests start their own entry with a faster one.

import { parentPort } from 'node:worker_threads';
import { systemClock } from '../../contracts/clock.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { serveWorker } from './serveWorker.ts';
import { createWorkerUpdates } from './workerUpdates.ts';

if (!parentPort) throw new Error('The data worker runs as a thread of the main process.');
serveWorker(parentPort, {
  clock: systemClock,
  timers: backgroundTimers,
  updates: createWorkerUpdates(systemClock, process.env),
});
