// Follows the job that reads a photo by asking how far it is. Some answers get lost, so the job is given up only after too many failures in a
// row, or after too long a time.

import type { Clock, Timers } from '../../../../contracts/clock.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { isCancelled, type OcrJobStatus, type ReaderRefusal, readAnswer, refusalFor } from './readerAnswer.ts';

export type JobEnd =
  | { readonly kind: 'cancelled' }
  | { readonly kind: 'done'; readonly result: unknown }
  | { readonly kind: 'refused'; readonly refusal: ReaderRefusal };

export interface JobLimits {
  readonly pollMs: number;
  readonly giveUpMs: number;
  /** The most failed requests in a row. */
  readonly mostMisses: number;
}

export interface JobToFollow extends JobLimits {
  readonly ask: () => Promise<JsonRecord | null>;
  readonly signal: AbortSignal;
  readonly onStatus: (status: OcrJobStatus) => void;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly timers: Timers;
}

/** Resolves to false when the wait was cancelled. */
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

const refusedFor = (reason: string): JobEnd => ({ kind: 'refused', refusal: refusalFor(reason) });

/** Never rejects. */
export async function waitForOcrJob({ ask, signal, onStatus, clock, timers, ...limits }: JobToFollow): Promise<JobEnd> {
  const startedAt = clock.elapsed();
  let misses = 0;
  while (await waitOrAbort(limits.pollMs, signal, timers)) {
    const answer = await ask().catch((error: unknown) => (isCancelled(error) ? 'cancelled' : null));
    if (signal.aborted || answer === 'cancelled') break;
    if (clock.elapsed() - startedAt >= limits.giveUpMs) return refusedFor('gaveUp');
    if (answer === null) {
      misses += 1;
      if (misses >= limits.mostMisses) return refusedFor('noAnswer');
      continue;
    }
    const told = readAnswer(answer);
    if ('refusal' in told) return { kind: 'refused', refusal: told.refusal };
    const { status, result } = told.job;
    if (status.state === 'done') return { kind: 'done', result };
    misses = 0;
    onStatus(status);
  }
  return { kind: 'cancelled' };
}
