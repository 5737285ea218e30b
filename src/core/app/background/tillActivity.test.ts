import { beforeEach, describe, expect, it } from 'vitest';
import { createManualTime, type ManualTime } from '../../../../test/support/manualTime.ts';
import { createSaleFlag, readSaleFlag, type SaleFlag, setMaintenanceBusy } from '../../maintenance/saleFlag.ts';
import type { BackgroundGate } from './backgroundGate.ts';
import { createTillActivity, type TillActivity } from './tillActivity.ts';

let time: ManualTime;
let flag: SaleFlag;
let thread: { stepsInFlight: number; copyInFlight: boolean } | null;
let till: TillActivity;

beforeEach(() => {
  time = createManualTime();
  flag = createSaleFlag(time.clock.now());
  thread = null;
  till = createTillActivity({ ...time, flag, maintenance: () => thread });
});

/** How long a step waits that asks for its turn now. */
async function waitAt(gate: BackgroundGate): Promise<number> {
  const askedAt = time.clock.elapsed();
  let releasedAt = Number.NaN;
  gate.turn().then(() => {
    releasedAt = time.clock.elapsed();
  });
  for (let step = 0; Number.isNaN(releasedAt) && step < 3_000; step += 1) await time.advance(5);
  return releasedAt - askedAt;
}

describe('background writes', () => {
  it('go at once in a till that has just opened', () => {
    expect([till.gateClosed(), till.backgroundGate.isOpen(), till.saleBusy()]).toEqual([false, true, false]);
  });

  it('wait until both bills are saved and 2 s have passed', async () => {
    const ends = [till.writeStarted(), till.writeStarted()];
    await time.advance(2_500);
    ends[0]?.();
    expect([till.gateClosed(), till.saleBusy(), till.idleFor()]).toEqual([true, true, 0]);
    ends[1]?.();
    expect(await waitAt(till.backgroundGate)).toBeCloseTo(2_000, -2);
    expect(till.saleBusy()).toBe(false);
    expect(till.idleFor()).toBeGreaterThanOrEqual(2_000);
  });

  it('use a gap of 100 ms once they were held for 10 s, but never run during a bill', async () => {
    let released = 0;
    const next = () => {
      till.backgroundGate.turn().then(() => {
        released += 1;
        next();
      });
    };
    next();
    for (let ms = 0; ms < 11_000; ms += 90) {
      till.noteActivity();
      await time.advance(90);
    }
    expect(released).toBe(0);
    const ended = till.writeStarted();
    await time.advance(2_000);
    expect(released).toBe(0);
    ended();
    await time.advance(90);
    expect(released).toBe(0);
    for (let ms = 0; ms < 700; ms += 5) await time.advance(5);
    expect(released).toBe(3);
  });

  it('go on while a save waits for a slow server, also between the taps of a busy cashier', async () => {
    const ended = till.writeStarted();
    expect(await waitAt(till.backgroundGate)).toBeCloseTo(3_000, -2);
    till.noteActivity();
    await time.advance(100);
    expect([till.gateClosed(), till.starveOk(), till.saleBusy(), till.idleFor()]).toEqual([true, true, true, 100]);
    const sold = till.writeStarted();
    await time.advance(100);
    expect(till.starveOk()).toBe(false);
    for (const end of [sold, ended]) end();
    expect([till.saleBusy(), readSaleFlag(flag).inFlight]).toEqual([false, 0]);
  });

  it.each([
    ['a step of the maintenance thread', true, 0, false],
    ['a step that was asked for', false, 1, false],
    ['a backup copy', false, 0, true],
  ])('wait for %s', (_case, isBusy, stepsInFlight, copyInFlight) => {
    setMaintenanceBusy(flag, isBusy);
    thread = { stepsInFlight, copyInFlight };
    expect([till.gateClosed(), till.starveOk()]).toEqual([true, false]);
  });
});

it('makes background reads give way to a bill only, and for 2 s at most', async () => {
  till.noteActivity();
  expect(await waitAt(till.readLane)).toBeLessThan(20);
  const ended = till.writeStarted();
  expect(await waitAt(till.readLane)).toBeCloseTo(2_000, -2);
  ended();
  expect(await waitAt(till.readLane)).toBeGreaterThanOrEqual(40);
});

it('makes a report wait for screen reads, for 400 ms at most', async () => {
  till.screenReadStarted();
  expect(await waitAt(till.reportLane)).toBeCloseTo(400, -1);
  till.screenReadEnded();
  expect(await waitAt(till.reportLane)).toBeGreaterThanOrEqual(60);
  expect(await waitAt(till.reportLane)).toBeLessThan(20);
});

it.each([
  // age of the lease, quiet for, may be written
  [10_000, 2_000, true],
  [39_999, 1_999, false],
  [45_000, 99, false],
  [45_000, 100, true],
  [52_000, 0, true],
])('a lease that is %d ms old may be renewed %d ms after a tap: %s', async (age, quiet, expected) => {
  till.noteActivity();
  await time.advance(quiet);
  expect(till.leaseWriteOk(age)).toBe(expected);
});
