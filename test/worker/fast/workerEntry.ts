// The real data worker on a fast clock, which its maintenance thread shares.

import { parentPort, workerData } from 'node:worker_threads';
import { serveWorker } from '../../../src/core/app/serveWorker.ts';
import { createWorkerUpdates } from '../../../src/core/app/workerUpdates.ts';
import { type FastTime, runTime } from '../../support/fastTime.ts';
import { fastMaintenance } from './fastMaintenance.ts';
import { answerMemory } from './memory.ts';

const time: FastTime = workerData.time;
const running = runTime(time);
if (!parentPort) throw new Error('started as a thread only');
serveWorker(parentPort, {
  ...running,
  updates: createWorkerUpdates(running.clock, process.env),
  startMaintenance: fastMaintenance(time),
});
answerMemory(workerData.memoryPort);
