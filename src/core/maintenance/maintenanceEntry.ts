// The entry point of the maintenance thread. It only passes on the real clock: a test starts its own entry with a faster one.

import { setTimeout as sleep } from 'node:timers/promises';
import { parentPort, workerData } from 'node:worker_threads';
import { systemClock } from '../../contracts/clock.ts';
import { serveMaintenance } from './maintenanceServer.ts';

if (parentPort) serveMaintenance(parentPort, workerData, { clock: systemClock, sleep });
