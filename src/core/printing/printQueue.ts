// The print queue of this computer: jobs print one at a time and in order, without holding up the sale. A temporary failure is
// tried again after a growing pause. But a job that the system's spooler has taken can't be taken back, so from then on only a
// reported failure leads to another attempt, never a missing answer: one press of Print must not give two receipts.

import type { Timers } from '../../contracts/clock.ts';
import { FailReason, JobKind, JobState } from '../../contracts/printing.ts';
import { isFailReason } from '../../rules/printing/printTexts.ts';
import { isRecord } from '../../rules/values.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { noteLoss, quietly } from '../quietly.ts';
import { PrintError, RETRYABLE } from './printVocabulary.ts';

export interface RetryPolicy {
  /** Including the first. */
  readonly maxAttempts: number;
  readonly initialBackoffMs: number;
  readonly multiplier: number;
  readonly maxBackoffMs: number;
  readonly attemptTimeoutMs: number;
  /** How long to wait for an answer after the hand-over. There is no further attempt when this time runs out. */
  readonly handedOverTimeoutMs: number;
}

/** A job as the queue keeps it; `payload` is whatever `run` needs, kept for reprints and PDF copies. */
export interface JobRecord<Payload> {
  readonly id: number;
  readonly kind: JobKind;
  readonly state: JobState;
  /** Attempts started so far. */
  readonly attempts: number;
  readonly reason: FailReason | null;
  readonly payload: Payload;
  readonly at: number;
  readonly auto: boolean;
}

export interface RunJob<Payload> {
  readonly id: number;
  readonly kind: JobKind;
  readonly payload: Payload;
  readonly attempt: number;
  /** Restarts the time limit, after each step of preparing a long receipt. False: the attempt has timed out already, so stop. */
  goOn(): boolean;
  /** To be called right before sending what can't be taken back. False: the attempt has timed out already, so send nothing. */
  handOver(): boolean;
}

export interface QueueStatus {
  readonly id: number;
  readonly kind: JobKind;
  readonly state: JobState;
  readonly attempt: number;
  readonly reason: FailReason | null;
  readonly auto: boolean;
}

export interface PrintQueueOptions<Payload> {
  /** One attempt; a `PrintError` says whether another makes sense. */
  run(job: RunJob<Payload>): unknown;
  /**
   * Runs once before a job's first attempt, without a time limit: an attempt that waited for the cashier's answer could time out
   * and print twice.
   */
  prepare?(job: Pick<RunJob<Payload>, 'id' | 'kind' | 'payload'>): unknown;
  onStatus?(status: QueueStatus): void;
  readonly policy?: Partial<RetryPolicy>;
  readonly timers?: Timers;
  readonly now?: () => number;
}

export interface PrintQueue<Payload> {
  /** Never waits and never throws: the bill is stored and the cashier moves on. */
  enqueue(kind: JobKind, payload: Payload, options?: { readonly auto?: boolean }): number;
  /** The id of a copy, or null when the job is no longer kept. */
  reprint(id: unknown): number | null;
  get(id: unknown): JobRecord<Payload> | null;
  /** The latest kept job of a kind that can be printed again. */
  last(kind: JobKind): JobRecord<Payload> | null;
  pending(): number;
  whenIdle(): Promise<void>;
  /** Waiting jobs are still printed; jobs added later fail as cancelled. */
  close(): void;
}

const DEFAULT_POLICY: RetryPolicy = Object.freeze({
  maxAttempts: 3,
  initialBackoffMs: 500,
  multiplier: 2,
  maxBackoffMs: 4000,
  attemptTimeoutMs: 15_000,
  handedOverTimeoutMs: 10 * 60_000, // a Save or print dialog may stand open that long
});

// A printer that fails sooner has refused the connection: it is there, but busy with another till's receipt. Windows tries a
// refused connection again for 2 s before it reports the refusal.
const SILENCE_MS = 2500;

export const RECENT_JOBS = 32; // an hour at a busy counter; a receipt's markup has some 100 kB

export function backoffFor(attempt: number, policy: RetryPolicy = DEFAULT_POLICY): number {
  const { initialBackoffMs, multiplier, maxBackoffMs } = policy;
  return Math.round(Math.min(maxBackoffMs, initialBackoffMs * multiplier ** (Math.max(1, attempt) - 1)));
}

type Job<Payload> = { -readonly [Field in keyof JobRecord<Payload>]: JobRecord<Payload>[Field] };

export function createPrintQueue<Payload>({
  run,
  prepare,
  onStatus,
  policy: overrides,
  timers = backgroundTimers,
  now = Date.now,
}: PrintQueueOptions<Payload>): PrintQueue<Payload> {
  const policy: RetryPolicy = { ...DEFAULT_POLICY, ...overrides };
  const recent = new Map<number, Job<Payload>>(); // in the order of adding
  const waiting: Job<Payload>[] = [];
  let lastId = 0;
  let current: Job<Payload> | null = null;
  let processing: Promise<void> | null = null; // null while idle
  // The printer did not answer a receipt, and more jobs were waiting: they get one attempt each until one succeeds.
  let isAway = false;
  let closed = false;

  function publish({ id, kind, state, attempts, reason, auto }: Job<Payload>): void {
    quietly(() => onStatus?.({ id, kind, state, attempt: attempts, reason, auto }));
  }

  function setState(job: Job<Payload>, state: JobState, reason: FailReason | null = null): void {
    job.state = state;
    job.reason = reason;
    publish(job);
  }

  function enqueue(kind: JobKind, payload: Payload, { auto = false }: { readonly auto?: boolean } = {}): number {
    lastId += 1;
    const job: Job<Payload> = {
      id: lastId,
      kind,
      state: JobState.Queued,
      attempts: 0,
      reason: null,
      payload,
      at: now(),
      auto,
    };
    recent.set(job.id, job);
    for (const id of recent.keys()) {
      if (recent.size <= RECENT_JOBS) break;
      recent.delete(id);
    }
    if (closed) {
      setState(job, JobState.Failed, FailReason.Cancelled);
      return job.id;
    }
    waiting.push(job);
    publish(job);
    processing ??= Promise.resolve().then(printAll);
    return job.id;
  }

  async function printAll(): Promise<void> {
    for (;;) {
      current = waiting.shift() ?? null;
      if (!current) break;
      await carryOut(current);
    }
    isAway = false; // when the next receipt comes, the printer may be starting up
    processing = null;
  }

  async function carryOut(job: Job<Payload>): Promise<void> {
    const { id, kind, payload } = job;
    try {
      await prepare?.({ id, kind, payload });
    } catch (error) {
      noteLoss(error); // the attempts will show whether printing works
    }
    for (;;) {
      job.attempts += 1;
      setState(job, JobState.Printing);
      let sentAt = now();
      const error = await attempt(job, () => {
        sentAt = now(); // drawing the receipt takes time too, and without the internet its logo is waited for
      });
      if (error === null) {
        isAway = false;
        return setState(job, JobState.Printed);
      }
      const mostAttempts = isAway ? 1 : policy.maxAttempts;
      const isWorthIt = !error.final && RETRYABLE.has(error.reason) && job.attempts < mostAttempts;
      if (!isWorthIt) {
        const isSilent = error.reason === FailReason.Unreachable && now() - sentAt >= SILENCE_MS;
        if (isSilent && kind !== JobKind.Drawer) isAway = true; // the drawer may be connected to another printer
        return setState(job, JobState.Failed, error.reason);
      }
      await new Promise<void>((goOn) => timers.setTimeout(goOn, backoffFor(job.attempts, policy)));
    }
  }

  function attempt({ id, kind, payload, attempts }: Job<Payload>, onHandOver: () => void): Promise<PrintError | null> {
    return new Promise((settle) => {
      let live = true;
      const end = (error: PrintError | null) => {
        if (!live) return;
        live = false;
        timers.clearTimeout(timer);
        settle(error);
      };
      let timer: unknown;
      const waitAtMost = (ms: number, message: string, isFinal = false) => {
        if (!live) return false;
        timers.clearTimeout(timer);
        timer = timers.setTimeout(() => end(new PrintError(FailReason.Timeout, message, { final: isFinal })), ms);
        return true;
      };
      const goOn = () => waitAtMost(policy.attemptTimeoutMs, 'attempt timed out');
      goOn();
      const job: RunJob<Payload> = {
        id,
        kind,
        payload,
        attempt: attempts,
        goOn,
        handOver: () => {
          onHandOver();
          return waitAtMost(policy.handedOverTimeoutMs, 'no answer from the printer', true);
        },
      };
      Promise.try(() => run(job)).then(
        () => end(null),
        (error: unknown) => end(printErrorOf(error)),
      );
    });
  }

  const get = (id: unknown) => recent.get(Number(id)) ?? null;

  return Object.freeze<PrintQueue<Payload>>({
    enqueue,
    reprint: (id) => {
      const job = get(id);
      return job && job.payload != null ? enqueue(job.kind, job.payload) : null;
    },
    get,
    last: (kind) => [...recent.values()].findLast((job) => job.kind === kind && job.payload != null) ?? null,
    pending: () => waiting.length + (current ? 1 : 0),
    whenIdle: async () => {
      while (processing) await processing;
    },
    close: () => {
      closed = true;
    },
  });
}

function printErrorOf(error: unknown): PrintError {
  if (error instanceof PrintError) return error;
  const reason = isRecord(error) && isFailReason(error.reason) ? error.reason : FailReason.IoError;
  return new PrintError(reason, error instanceof Error ? error.message : String(error));
}
