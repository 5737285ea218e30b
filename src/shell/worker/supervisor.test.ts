import { EventEmitter } from 'node:events';
import { expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { createWorkerSupervisor, type WorkerHandle } from './supervisor.ts';

interface FakeWorker extends WorkerHandle {
  readonly number: number;
  die(code: number): void;
}

function supervise() {
  const time = createManualTime();
  const steps: string[] = [];
  const workers: FakeWorker[] = [];
  const failures: Error[] = []; // errors for the next starts
  let starting: Promise<void> | null = null;

  function startWorker(): FakeWorker {
    const number = workers.length + 1;
    const thread = Object.assign(new EventEmitter(), { terminate: () => steps.push(`ended ${number}`) });
    const rpc = { call: async () => null, close: () => void steps.push(`closed ${number}`) };
    const worker = { number, worker: thread, rpc, die: (code: number) => void thread.emit('exit', code) };
    workers.push(worker);
    return worker;
  }

  const supervisor = createWorkerSupervisor({
    timers: time.timers,
    elapsed: time.clock.elapsed,
    async start() {
      await starting;
      const failure = failures.shift();
      if (failure) throw failure;
      return startWorker();
    },
    onRestarting: ({ attempt, code }) => {
      steps.push(`restarting ${attempt} ${code}`);
      throw new Error('listener');
    },
    onRestarted: ({ number }, attempt) => steps.push(`restarted ${number} ${attempt}`),
    onGaveUp: ({ restarts }) => steps.push(`gave up ${restarts}`),
  });
  /** Waits until the next worker runs; returns how many ms it took. */
  async function untilRestarted(): Promise<number> {
    let waited = 0;
    for (; !supervisor.current && waited < 20_000; waited += 100) await time.advance(100);
    return waited;
  }
  return {
    supervisor,
    time,
    steps,
    workers,
    failures,
    untilRestarted,
    hold(until: Promise<void>) {
      starting = until;
    },
  };
}

it('restarts a dying worker after growing waits, and gives up at the sixth death within ten minutes', async () => {
  const { supervisor, steps, workers, untilRestarted, time } = supervise();
  await supervisor.boot();
  const waits: number[] = [];
  for (let death = 0; death < 5; death += 1) {
    workers.at(-1)?.die(death);
    expect([supervisor.current, supervisor.restarting]).toEqual([null, true]);
    waits.push(await untilRestarted());
  }
  expect(waits).toEqual([500, 2_000, 5_000, 15_000, 15_000]);
  expect(supervisor.restarts).toBe(5);
  expect(steps.slice(0, 3)).toEqual(['closed 1', 'restarting 1 0', 'restarted 2 1']);

  workers.at(-1)?.die(1);
  await time.advance(3_600_000);
  expect(steps.at(-1)).toBe('gave up 5');
  expect([supervisor.current, supervisor.restarting, time.waiting]).toEqual([null, false, 0]);
});

it('forgets deaths that are ten minutes old, and counts a failed start as one', async () => {
  const { supervisor, steps, workers, failures, untilRestarted, time } = supervise();
  await supervisor.boot();
  workers[0]?.die(1);
  failures.push(new Error('no key'));
  expect(await untilRestarted()).toBe(2_500);
  expect(steps).toContain('restarting 2 start-failed');
  await time.advance(600_000);
  workers.at(-1)?.die(1);
  expect(await untilRestarted()).toBe(500);
});

it('the end of a worker that was already replaced does not count as a death', async () => {
  const { supervisor, workers, untilRestarted } = supervise();
  await supervisor.boot();
  workers[0]?.die(1);
  await untilRestarted();
  workers[0]?.die(1);
  expect(supervisor.current?.number).toBe(2);
});

it('no worker starts once the supervisor was stopped, and one that was starting is ended', async () => {
  const waiting = supervise();
  await waiting.supervisor.boot();
  waiting.workers[0]?.die(0);
  waiting.supervisor.stop();
  await waiting.time.advance(60_000);
  expect(waiting.workers).toHaveLength(1);

  const starting = supervise();
  await starting.supervisor.boot();
  let ready = () => {};
  starting.hold(
    new Promise((resolve) => {
      ready = resolve;
    }),
  );
  starting.workers[0]?.die(0);
  await starting.time.advance(500);
  starting.supervisor.stop();
  ready();
  await starting.time.advance(1);
  expect(starting.steps.slice(-2)).toEqual(['closed 2', 'ended 2']);
  expect(starting.supervisor.current).toBeNull();

  const running = supervise();
  await running.supervisor.boot();
  running.supervisor.stop();
  running.workers[0]?.die(0);
  expect(running.steps).toEqual(['closed 1']);
});

it('a failed first start is reported to the caller, and not tried again', async () => {
  const { supervisor, failures, time } = supervise();
  failures.push(new Error('init-failed'));
  await expect(supervisor.boot()).rejects.toThrow('init-failed');
  await time.advance(60_000);
  expect(supervisor.current).toBeNull();
});
