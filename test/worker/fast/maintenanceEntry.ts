import { parentPort, workerData } from 'node:worker_threads';
import { serveMaintenance } from '../../../src/core/maintenance/maintenanceServer.ts';
import { runTime } from '../../support/fastTime.ts';

if (parentPort) serveMaintenance(parentPort, workerData.start, runTime(workerData.time));
