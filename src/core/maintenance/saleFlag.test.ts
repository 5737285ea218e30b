import { expect, it } from 'vitest';
import {
  createSaleFlag,
  idleForMs,
  maintenanceBusy,
  noteActivity,
  readSaleFlag,
  saleEnd,
  saleStart,
  setMaintenanceBusy,
  setMaintenanceCooldown,
} from './saleFlag.ts';

const HOUR = 3_600_000;

it('counts the quiet time of a till from its start, its last tap or its last answered bill', () => {
  const flag = createSaleFlag(1000.9);
  expect([idleForMs(flag, 1500), readSaleFlag(flag).inFlight]).toEqual([500, 0]);
  saleStart(flag, 2000);
  saleStart(flag, 2100);
  saleEnd(flag, 2200);
  expect([idleForMs(flag, 9000), readSaleFlag(flag).inFlight]).toEqual([0, 1]);
  saleEnd(flag, 2300);
  expect(idleForMs(flag, 2400)).toBe(100);
  noteActivity(flag, 2350);
  expect(idleForMs(flag, 2400)).toBe(50);
  expect(idleForMs(flag, 2000)).toBe(0); // the computer's clock was set back
});

it('never counts below zero when an answer has no request', () => {
  const flag = createSaleFlag(0);
  saleEnd(flag, 50);
  expect(readSaleFlag(flag)).toEqual({ inFlight: 0, lastEndAt: 50, lastActivityAt: 0 });
});

it('reports maintenance as busy during a step and its cool-down', () => {
  const flag = createSaleFlag(0);
  setMaintenanceBusy(flag, true);
  expect(maintenanceBusy(flag, 100)).toBe(true);
  setMaintenanceCooldown(flag, 300.7);
  setMaintenanceBusy(flag, false);
  expect([maintenanceBusy(flag, 299), maintenanceBusy(flag, 300)]).toEqual([true, false]);
});

it('ignores times that lie in the future after the clock was set back', () => {
  const flag = createSaleFlag(HOUR);
  saleStart(flag, HOUR);
  saleEnd(flag, HOUR);
  setMaintenanceCooldown(flag, HOUR + 200);
  expect([maintenanceBusy(flag, 9000), idleForMs(flag, 9000)]).toEqual([false, 9000]);
});

it('works without a memory block and with the shorter blocks of older layouts', () => {
  expect([maintenanceBusy(undefined, 0), readSaleFlag(null).inFlight]).toEqual([false, 0]);
  const three = new SharedArrayBuffer(24);
  noteActivity(three, 500);
  setMaintenanceCooldown(three, 500);
  setMaintenanceBusy(three, true);
  expect([readSaleFlag(three).lastActivityAt, maintenanceBusy(three, 0)]).toEqual([0, true]);
  setMaintenanceBusy(three, false);
  expect(maintenanceBusy(three, 0)).toBe(false);
});
