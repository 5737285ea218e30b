// The maintenance thread on the clock of the core that starts it. On the real one it would wait for a quiet till that, by the times
// in the sale flag, is minutes away, and hold the uploads up meanwhile.

import { Worker } from 'node:worker_threads';
import type { MaintenanceThreadDeps } from '../../../src/core/maintenance/maintenanceThread.ts';
import type { FastTime } from '../../support/fastTime.ts';

export function fastMaintenance(time: FastTime): NonNullable<MaintenanceThreadDeps['startThread']> {
  return (start) =>
    new Worker(new URL('./maintenanceEntry.ts', import.meta.url), { name: 'maintenance', workerData: { start, time } });
}
