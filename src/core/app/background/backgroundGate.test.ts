import { MessageChannel } from 'node:worker_threads';
import { expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import { createBackgroundGate, type GateOptions } from './backgroundGate.ts';

const roundOfLoop = () => new Promise<void>((resolve) => setImmediate(resolve));

/** A gate on a clock of its own; each released step is noted with its time and may block the thread for a while. */
function gateOf(options: GateOptions = {}) {
  const time = createManualTime();
  const now = time.clock.elapsed;
  let blocked = 0; // a step that blocks moves the clock under the gate
  const gate = createBackgroundGate({ now: () => now() + blocked, later: time.timers.setTimeout, ...options });
  const released: [name: string, at: number][] = [];
  return {
    gate,
    released,
    ask(name: string, blocksMs = 0) {
      return gate.turn().then(() => {
        released.push([name, now() + blocked]);
        blocked += blocksMs;
      });
    },
    async pass(ms: number) {
      await roundOfLoop();
      for (let passed = 0; passed < ms; passed += 1) {
        await time.advance(1);
        await roundOfLoop();
        await roundOfLoop();
      }
    },
  };
}

const WRITE_GATE = { starveMs: 10_000, starveEveryMs: 300, gapMs: 10, duty: 2 };

test('a background step never runs in its caller’s own turn, and a bill that arrives during it goes before the next step', async () => {
  const { port1: window, port2: worker } = new MessageChannel();
  const gate = createBackgroundGate();
  const seen: string[] = [];
  worker.on('message', (message) => seen.push(message));
  const first = gate.turn().then(() => {
    seen.push('first step');
    window.postMessage('a bill');
  });
  const second = gate.turn().then(() => seen.push('second step'));
  await Promise.resolve();
  expect([seen, gate.waiting]).toEqual([[], 2]);
  await first;
  await second;
  expect(seen).toEqual(['first step', 'a bill', 'second step']);
  worker.close();
});

test('background steps wait while the cashier works, then run in order, each after a pause', async () => {
  let billing = true;
  const till = gateOf({ ...WRITE_GATE, closed: () => billing });
  till.ask('a', 300);
  till.ask('b', 800);
  till.ask('c');
  await till.pass(5000);
  expect([till.released, till.gate.isOpen(), till.gate.waiting]).toEqual([[], false, 3]);
  billing = false;
  await till.pass(3000);
  const [a, b, c] = till.released.map(([, at]) => at);
  expect(till.released.map(([name]) => name)).toEqual(['a', 'b', 'c']);
  expect(b! - a!).toBeGreaterThanOrEqual(300 + 600);
  expect(b! - a!).toBeLessThan(300 + 650);
  expect(c! - b!).toBeGreaterThanOrEqual(800 + 1000); // the pause after a slow step has its limit
  expect(c! - b!).toBeLessThan(800 + 1050);
});

test('a till that bills without a pause still lets a step through now and then, in a gap between two bills', async () => {
  let gap = true;
  let closed = true;
  const till = gateOf({ ...WRITE_GATE, closed: () => closed, starveOk: () => gap });
  for (const name of ['a', 'b', 'c', 'd']) till.ask(name);
  await till.pass(9_980);
  expect([till.released.length, till.gate.starving]).toEqual([0, false]);
  await till.pass(700);
  const times = till.released.map(([, at]) => at);
  expect(times).toHaveLength(3);
  expect(times[0]).toBeGreaterThanOrEqual(10_000);
  expect(Math.min(times[1]! - times[0]!, times[2]! - times[1]!)).toBeGreaterThanOrEqual(300);
  expect([till.gate.starving, till.gate.starved, till.gate.lastReleaseStarved]).toEqual([true, 3, true]);
  gap = false;
  await till.pass(1000);
  expect(till.released).toHaveLength(3);
  closed = false;
  await till.pass(50);
  expect([till.released.length, till.gate.starving, till.gate.lastReleaseStarved]).toEqual([4, false, false]);
});

test('a step waits the full ten seconds, however long the till was busy before it asked', async () => {
  let closed = true;
  const till = gateOf({ ...WRITE_GATE, closed: () => closed, starveOk: () => true });
  till.ask('a');
  await till.pass(9_000);
  closed = false;
  await till.pass(20);
  closed = true;
  await till.pass(5_000);
  till.ask('b');
  await till.pass(9_900);
  expect(till.released.map(([name]) => name)).toEqual(['a']);
  await till.pass(200);
  expect(till.released.map(([name]) => name)).toEqual(['a', 'b']);
});

test('a soft hold delays each step up to a limit; a hard hold has no limit', async () => {
  const soft = gateOf({ busy: () => true, maxHoldMs: 400 });
  soft.ask('a');
  soft.ask('b');
  await soft.pass(900);
  const [a, b] = soft.released.map(([, at]) => at);
  expect(Math.abs(a! - 400)).toBeLessThan(10);
  expect(Math.abs(b! - 800)).toBeLessThan(15);

  const hard = gateOf({ ...WRITE_GATE, hardBusy: () => true, closed: () => true, starveOk: () => true });
  hard.ask('a');
  await hard.pass(12_000);
  expect(hard.released).toEqual([]);
});

test('a check that throws holds no step back', async () => {
  const broken = () => {
    throw new Error('no such thread');
  };
  const till = gateOf({ closed: broken, busy: broken, hardBusy: broken });
  till.ask('a');
  await till.pass(1);
  expect([till.released.length, till.gate.isOpen()]).toEqual([1, true]);
});

test('a step let through a busy till still needs a gap between bills after its pause', async () => {
  let gap = true;
  const till = gateOf({ ...WRITE_GATE, starveMs: 50, starveEveryMs: 1, closed: () => true, starveOk: () => gap });
  till.ask('a', 500); // the next step then waits a second
  till.ask('b');
  await till.pass(200);
  expect(till.released).toHaveLength(1);
  gap = false;
  await till.pass(2000);
  expect(till.released).toHaveLength(1);
  gap = true;
  await till.pass(100);
  expect(till.released).toHaveLength(2);
});
