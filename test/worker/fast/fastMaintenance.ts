// Runs the maintenance thread on the fast clock of the core that starts it. It waits for a moment without sales, whose times are of that
// clock: on the real one it would wait for minutes, and hold up the uploads.

import { Worker } from 'node:worker_threads';
import type { MaintenanceThreadDeps } from '../../../src/core/maintenance/maintenanceThread.ts';
import type { FastTime } from '../../support/fastTime.ts';

export function fastMaintenance(time: FastTime): NonNullable<MaintenanceThreadDeps['startThread']> {
  return (start) =>
    new Worker(new URL('./maintenanceEntry.ts', import.meta.url), { name: 'maintenance', workerData: { start, time } });
}
