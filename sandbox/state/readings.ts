// Jobs that read photos. No text is recognised: the result is the one set through the control port, or else a fixed one. A job is
// done after a till has asked for it a few times, so that the till sees it waiting and tests need no clock.

import type { JsonRecord } from '../../src/rules/values.ts';

interface Job {
  readonly result: JsonRecord;
  looksLeft: number;
}

export interface Readings {
  /** The results for the next photos, by kind of photo. */
  readonly given: Map<string, JsonRecord>;
  /** How often a till asks until a job is done. */
  looks: number;
  readonly jobs: Map<string, Job>;
}

export const createReadings = (): Readings => ({ given: new Map(), looks: 2, jobs: new Map() });

/** The job's state for the answer to the upload. */
export function beginReading(readings: Readings, jobId: string, result: JsonRecord): JsonRecord {
  readings.jobs.set(jobId, { result, looksLeft: readings.looks });
  return { jobId, state: 'queued', queuePosition: readings.looks };
}

/** Null when there is no such job. */
export function lookAtReading(readings: Readings, jobId: string): JsonRecord | null {
  const job = readings.jobs.get(jobId);
  if (!job) return null;
  if (job.looksLeft === 0) return { state: 'done', result: job.result };
  job.looksLeft -= 1;
  return job.looksLeft > 0 ? { state: 'queued', queuePosition: job.looksLeft } : { state: 'reading', page: 1, pages: 1 };
}
