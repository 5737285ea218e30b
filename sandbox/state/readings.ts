// Photos that are being read. Nothing here knows letters: each is read as the control port was told, else as one fixed thing. A job is done
// after it was asked about a few times, so that a till sees it wait, and tests need no clock.

import type { JsonRecord } from '../../src/rules/values.ts';

interface Job {
  readonly result: JsonRecord;
  looksLeft: number;
}

export interface Readings {
  /** What the next photos show, by what they are photos of. */
  readonly given: Map<string, JsonRecord>;
  /** How often a till asks until a job is done. */
  looks: number;
  readonly jobs: Map<string, Job>;
}

export const createReadings = (): Readings => ({ given: new Map(), looks: 2, jobs: new Map() });

/** What the answer to an upload says of the job. */
export function beginReading(readings: Readings, jobId: string, result: JsonRecord): JsonRecord {
  readings.jobs.set(jobId, { result, looksLeft: readings.looks });
  return { jobId, state: 'queued', queuePosition: readings.looks };
}

/** Null for a job that nobody began. */
export function lookAtReading(readings: Readings, jobId: string): JsonRecord | null {
  const job = readings.jobs.get(jobId);
  if (!job) return null;
  if (job.looksLeft === 0) return { state: 'done', result: job.result };
  job.looksLeft -= 1;
  return job.looksLeft > 0 ? { state: 'queued', queuePosition: job.looksLeft } : { state: 'reading', page: 1, pages: 1 };
}
