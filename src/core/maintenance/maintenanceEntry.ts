// Where the maintenance thread begins. It only hands over the real time: a test starts an entry of its own with a faster one.

import { setTimeout as sleep } from 'node:timers/promises';
import { parentPort, workerData } from 'node:worker_threads';
import { systemClock } from '../../contracts/clock.ts';
import { serveMaintenance } from './maintenanceServer.ts';

if (parentPort) serveMaintenance(parentPort, workerData, { clock: systemClock, sleep });
