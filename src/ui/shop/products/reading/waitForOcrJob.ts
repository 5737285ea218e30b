// A photo is read in its own time, and the cloud tells how far it is when it is asked. Some answers get lost on the way; a job that is asked
// for in vain too often, or for too long, is given up.

import type { Clock, Timers } from '../../../../contracts/clock.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import {
  answerCodeOf,
  dataOf,
  isCancelled,
  jobStatusOf,
  type OcrJobStatus,
  type ReaderRefusal,
  readRefusal,
} from './readerAnswer.ts';

export type JobEnd =
  | { readonly kind: 'cancelled' }
  | { readonly kind: 'done'; readonly result: unknown }
  | { readonly kind: 'refused'; readonly refusal: ReaderRefusal }
  /** `reason` is a word of the server or one of "gaveUp", "noAnswer", "lost"; null when only `message` tells why. */
  | { readonly kind: 'failed'; readonly reason: string | null; readonly message: string };

export interface JobLimits {
  readonly pollMs: number;
  readonly giveUpMs: number;
  /** In a row. */
  readonly mostMisses: number;
}

export interface JobToFollow extends JobLimits {
  readonly ask: () => Promise<JsonRecord | null>;
  readonly signal: AbortSignal;
  readonly onStatus: (status: OcrJobStatus) => void;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly timers: Timers;
}

/** False when the waiting was broken off. */
export function waitOrAbort(ms: number, signal: AbortSignal, timers: Timers): Promise<boolean> {
  if (signal.aborted) return Promise.resolve(false);
  const { promise, resolve } = Promise.withResolvers<boolean>();
  const timer = timers.setTimeout(() => resolve(true), ms);
  const abort = () => resolve(false);
  signal.addEventListener('abort', abort, { once: true });
  return promise.finally(() => {
    timers.clearTimeout(timer);
    signal.removeEventListener('abort', abort);
  });
}

const failed = (reason: string | null, message = ''): JobEnd => ({ kind: 'failed', reason, message });

/** Null: it goes on. */
function endOf(answer: JsonRecord): JobEnd | null {
  const refusal = readRefusal(answer);
  if (refusal) return { kind: 'refused', refusal };
  const message = String(answer.message ?? '');
  if (answerCodeOf(answer) !== '0') return failed(null, message);
  const job = dataOf(answer);
  if (job.state === 'done') return { kind: 'done', result: job.result };
  return job.state === 'failed' ? failed(String(job.reason ?? 'lost'), String(job.message ?? '')) : null;
}

/** Never fails. */
export async function waitForOcrJob({ ask, signal, onStatus, clock, timers, ...limits }: JobToFollow): Promise<JobEnd> {
  const startedAt = clock.elapsed();
  let misses = 0;
  while (await waitOrAbort(limits.pollMs, signal, timers)) {
    const answer = await ask().catch((error: unknown) => (isCancelled(error) ? 'cancelled' : null));
    if (signal.aborted || answer === 'cancelled') break;
    if (clock.elapsed() - startedAt >= limits.giveUpMs) return failed('gaveUp');
    if (answer === null) {
      misses += 1;
      if (misses >= limits.mostMisses) return failed('noAnswer');
      continue;
    }
    const end = endOf(answer);
    if (end) return end;
    misses = 0;
    onStatus(jobStatusOf(dataOf(answer)));
  }
  return { kind: 'cancelled' };
}
