import { expect, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { type FailReason, JobKind } from '../../contracts/printing.ts';
import { backoffFor, createPrintQueue, type PrintQueueOptions, RECENT_JOBS, type RunJob } from './printQueue.ts';
import { PrintError } from './printVocabulary.ts';

const never = () => new Promise<void>(() => {});
const failing = (reason: FailReason) => () => Promise.reject(new PrintError(reason));

/**
 * A queue with a diary of every status. Its attempts run the functions in `attempts` in turn, and the last one for all further
 * attempts.
 */
function queueOf(attempts: ((job: RunJob<string>) => unknown)[], options: Partial<PrintQueueOptions<string>> = {}) {
  const time = createManualTime(0);
  const diary: string[] = [];
  let runs = 0;
  const queue = createPrintQueue<string>({
    run: (job) => {
      const step = attempts[Math.min(runs, attempts.length - 1)];
      runs += 1;
      return step?.(job);
    },
    onStatus: ({ id, state, attempt, reason }) =>
      diary.push(`${time.clock.elapsed()} #${id} ${state} ${attempt}${reason ? ` ${reason}` : ''}`),
    timers: time.timers,
    now: time.clock.now,
    ...options,
  });
  return { queue, time, diary, runs: () => runs };
}

const MINUTE = 60_000;

test.each<[string, ((job: RunJob<string>) => unknown)[], string[]]>([
  [
    'a printer that still starts up prints at the third attempt',
    [failing('unreachable'), failing('unreachable'), () => {}],
    ['0 #1 queued 0', '0 #1 printing 1', '500 #1 printing 2', '1500 #1 printing 3', '1500 #1 printed 3'],
  ],
  [
    'a printer that stays off fails after three attempts',
    [failing('unreachable')],
    ['0 #1 queued 0', '0 #1 printing 1', '500 #1 printing 2', '1500 #1 printing 3', '1500 #1 failed 3 unreachable'],
  ],
  [
    'a missing printer is not tried again',
    [failing('printer-not-found')],
    ['0 #1 queued 0', '0 #1 printing 1', '0 #1 failed 1 printer-not-found'],
  ],
  [
    'an attempt that hangs is given up after 15 s and tried again',
    [never],
    ['0 #1 queued 0', '0 #1 printing 1', '15500 #1 printing 2', '31500 #1 printing 3', '46500 #1 failed 3 timeout'],
  ],
  [
    'what the spooler has taken is never printed again for want of an answer',
    [
      (job) => {
        job.handOver();
        return never();
      },
    ],
    ['0 #1 queued 0', '0 #1 printing 1', '600000 #1 failed 1 timeout'],
  ],
  [
    'what the spooler has taken and calls failed is tried again',
    [
      (job) => {
        job.handOver();
        throw new PrintError('io-error');
      },
      () => {},
    ],
    ['0 #1 queued 0', '0 #1 printing 1', '500 #1 printing 2', '500 #1 printed 2'],
  ],
  [
    'a plain error counts by the reason that it carries, else as io-error',
    [() => Promise.reject(Object.assign(new Error('x'), { reason: 'not-configured' }))],
    ['0 #1 queued 0', '0 #1 printing 1', '0 #1 failed 1 not-configured'],
  ],
])('%s', async (_what, attempts, told) => {
  const { queue, time, diary } = queueOf(attempts);
  queue.enqueue(JobKind.Receipt, 'bill');
  await time.advance(20 * MINUTE);
  expect(diary).toEqual(told);
  expect([queue.pending(), time.waiting]).toEqual([0, 0]);
});

test('the pause between attempts grows from 0.5 s to 4 s', () => {
  expect([0, 1, 2, 3, 4, 5].map((attempt) => backoffFor(attempt))).toEqual([500, 500, 1000, 2000, 4000, 4000]);
});

test('an attempt that has timed out may not send anything any more', async () => {
  const late: RunJob<string>[] = [];
  const { queue, time } = queueOf([
    (job) => {
      late.push(job);
      return never();
    },
    () => {},
  ]);
  queue.enqueue(JobKind.Receipt, 'bill');
  await time.advance(14_999);
  expect(late[0]?.goOn()).toBe(true);
  await time.advance(MINUTE);
  expect([late[0]?.goOn(), late[0]?.handOver()]).toEqual([false, false]);
  expect(queue.get('1')).toMatchObject({ state: 'printed', attempts: 2, reason: null });
});

test('the time limit applies to each step of a print job, not to the whole job', async () => {
  const { queue, time, diary } = queueOf([
    async ({ goOn }) => {
      for (let step = 1; step <= 5; step += 1) {
        await new Promise<void>((resolve) => time.timers.setTimeout(resolve, 14_000));
        goOn();
      }
    },
  ]);
  queue.enqueue(JobKind.Receipt, 'bill');
  await time.advance(2 * MINUTE);
  expect(diary).toEqual(['0 #1 queued 0', '0 #1 printing 1', '70000 #1 printed 1']);
});

test('jobs print one at a time and in order, and a failed job does not hold up the next', async () => {
  const order: string[] = [];
  const { queue, time, diary } = queueOf([
    async ({ id, payload }) => {
      order.push(`+${payload}`);
      await new Promise<void>((resolve) => time.timers.setTimeout(resolve, 1000));
      order.push(`-${payload}`);
      if (id === 1) throw new PrintError('not-configured');
    },
  ]);
  const ids = ['a', 'b'].map((payload) => queue.enqueue(JobKind.Receipt, payload));
  expect([ids, order, queue.pending()]).toEqual([[1, 2], [], 2]);
  let idle = false;
  queue.whenIdle().then(() => {
    idle = true;
  });
  await time.advance(1500);
  queue.enqueue(JobKind.Test, 'c');
  await time.advance(1000);
  expect([idle, queue.pending()]).toEqual([false, 1]);
  await time.advance(1000);
  expect(order).toEqual(['+a', '-a', '+b', '-b', '+c', '-c']);
  expect(diary.filter((line) => line.includes('#2'))).toEqual(['0 #2 queued 0', '1000 #2 printing 1', '2000 #2 printed 1']);
  expect(idle).toBe(true);
  await queue.whenIdle();
});

test('when a printer does not answer, the receipts that wait get one attempt each until one prints', async () => {
  let isOn = false;
  const { queue, time, diary } = queueOf([
    async ({ payload, attempt }) => {
      await new Promise<void>((resolve) => time.timers.setTimeout(resolve, 5000));
      if (!isOn) throw new PrintError('unreachable');
      if (payload === 'f' && attempt === 1) throw new PrintError('io-error');
    },
  ]);
  const add = (bills: string) => [...bills].map((bill) => queue.enqueue(JobKind.Receipt, bill));
  add('abc');
  await time.advance(MINUTE);
  add('d'); // no job was waiting after the last failure, so the printer may be starting up
  await time.advance(MINUTE);
  add('def');
  await time.advance(16_500);
  isOn = true;
  await time.advance(MINUTE);
  expect(diary.filter((line) => /failed|printed/.test(line))).toEqual([
    '16500 #1 failed 3 unreachable',
    '21500 #2 failed 1 unreachable',
    '26500 #3 failed 1 unreachable',
    '76500 #4 failed 3 unreachable',
    '136500 #5 failed 3 unreachable',
    '141500 #6 printed 1',
    '152000 #7 printed 2',
  ]);
});

test.each([
  ['a drawer that does not answer: it may hang on another printer', JobKind.Drawer, 'unreachable', 0, 5000],
  ['a receipt that fails at a printer that answers', JobKind.Receipt, 'io-error', 0, 5000],
  ["a receipt that a printer refuses, busy with another till's", JobKind.Receipt, 'unreachable', 0, 0],
  ['a receipt that took long to draw and was refused as slowly as on Windows', JobKind.Receipt, 'unreachable', 4000, 2000],
] as const)('the next receipt keeps all its attempts after %s', async (_what, kind, reason, drawMs, afterMs) => {
  const { queue, time } = queueOf([
    async ({ handOver }) => {
      await new Promise<void>((resolve) => time.timers.setTimeout(resolve, drawMs));
      handOver();
      await new Promise<void>((resolve) => time.timers.setTimeout(resolve, afterMs));
      throw new PrintError(reason);
    },
  ]);
  queue.enqueue(kind, 'first');
  queue.enqueue(JobKind.Receipt, 'bill');
  await time.advance(MINUTE);
  expect(queue.get(2)?.attempts).toBe(3);
});

test('the queue waits for the cashier’s answer before the first attempt, and prints anyway when the question fails', async () => {
  let answer = () => {};
  const { queue, time, runs } = queueOf([failing('unreachable'), () => {}], {
    prepare: ({ kind }) => {
      if (kind === JobKind.Test) throw new Error('no box');
      return new Promise<void>((resolve) => {
        answer = resolve;
      });
    },
  });
  queue.enqueue(JobKind.Receipt, 'bill');
  await time.advance(30 * MINUTE);
  expect([runs(), queue.get(1)?.attempts]).toEqual([0, 0]);
  answer();
  await time.advance(MINUTE);
  expect(queue.get(1)).toMatchObject({ state: 'printed', attempts: 2 });
  queue.enqueue(JobKind.Test, 'test');
  await time.advance(0);
  expect(queue.get(2)?.state).toBe('printed');
});

test('every job prints, but only the most recent ones can be printed again', async () => {
  const printed: string[] = [];
  const { queue, time } = queueOf([({ payload }) => printed.push(payload)], {
    onStatus: () => {
      throw new Error('no page listens');
    },
  });
  for (let n = 1; n <= RECENT_JOBS + 1; n += 1) queue.enqueue(JobKind.Receipt, `bill ${n}`, { auto: true });
  expect([queue.get(1), queue.reprint(1), queue.get(2)?.payload]).toEqual([null, null, 'bill 2']);
  await time.advance(0);
  expect(printed).toEqual(Array.from({ length: RECENT_JOBS + 1 }, (_, n) => `bill ${n + 1}`));

  const copy = queue.reprint('33');
  await time.advance(0);
  expect(queue.get(copy)).toMatchObject({ id: 34, kind: 'receipt', payload: 'bill 33', auto: false, state: 'printed' });
  expect([queue.last(JobKind.Receipt)?.id, queue.last(JobKind.Shift), queue.reprint('x')]).toEqual([34, null, null]);
});

test('after the queue is closed, waiting jobs still print and new ones fail as cancelled', async () => {
  const { queue, time, diary } = queueOf([() => {}]);
  queue.enqueue(JobKind.Receipt, 'bill');
  queue.close();
  const copy = queue.reprint(1);
  await time.advance(0);
  expect(queue.get(1)?.state).toBe('printed');
  expect(queue.get(copy)).toMatchObject({ state: 'failed', reason: 'cancelled', attempts: 0 });
  expect(diary).toContain('0 #2 failed 0 cancelled');
});
