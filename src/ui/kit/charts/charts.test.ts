import { expect, test } from 'vitest';
import { barsPath, smoothLine } from './paths.ts';
import { sliceAt, slicesOf } from './slices.ts';
import { spread } from './spread.ts';
import { stacksOf } from './stacks.ts';
import { cutTo, textWidth } from './textRoom.ts';
import { valueAxis } from './valueAxis.ts';

test.each([
  ['a month of sales', [29_320.5, 66_286.88], [0, 20_000, 40_000, 60_000, 80_000]],
  ['lakhs', [540_000, 28_000], [0, 150_000, 300_000, 450_000, 600_000]],
  ['a loss', [-1_200, 2_500.5], [-2_000, -1_000, 0, 1_000, 2_000, 3_000]],
  ['only losses', [-40], [-40, -30, -20, -10, 0]],
  ['three bills: no half ones', [3, 1], [0, 1, 2, 3]],
  ['dinars in thousandths', [0.146], [0, 0.04, 0.08, 0.12, 0.16]],
  ['nothing sold', [0, 0], [0, 1]],
  ['no rows', [], [0, 1]],
])('an axis has round steps and includes zero: %s', (_, values, ticks) => {
  expect(valueAxis(values)).toEqual({ low: ticks[0], high: ticks.at(-1), ticks });
});

test('a smoothed line stays between its highest and its lowest point', () => {
  const heights = [
    ...smoothLine([
      [0, 10],
      [10, 100],
      [20, 100],
      [30, 20],
    ]).matchAll(/-?[\d.]+ (-?[\d.]+)/g),
  ].map(([, y]) => Number(y));
  expect(Math.max(...heights)).toBe(100);
  expect(Math.min(...heights)).toBe(10);
});

test.each([
  ['stands', [{ side: 5, from: 100, to: 40 }], 20, false, 'M5 100V44q0 -4 4 -4h12q4 0 4 4V100z'],
  ['hangs below zero', [{ side: 5, from: 100, to: 130 }], 20, false, 'M5 100V126q0 4 4 4h12q4 0 4 -4V100z'],
  ['lies', [{ side: 5, from: 50, to: 90 }], 20, true, 'M50 5H86q4 0 4 4v12q0 4 -4 4H50z'],
  ['is lower than its corners', [{ side: 0, from: 100, to: 99 }], 20, false, 'M0 100V100q0 -1 1 -1h18q1 0 1 1V100z'],
  ['is one of thousands', [{ side: 0, from: 9, to: 4 }], 0.5, false, 'M0 9V4h0.5V9z'],
  ['is nothing', [{ side: 0, from: 9, to: 9 }], 20, false, ''],
] as const)('the right outline is drawn for a bar that %s', (_, bars, width, lying, path) => {
  expect(barsPath(bars, width, lying)).toBe(path);
});

test('stacked bars begin where the last one ends, and those below zero are stacked downwards', () => {
  expect(stacksOf([{ values: [10, -5] }, { values: [20, 3] }, { values: [-1, -2] }])).toEqual([
    [
      [0, 10],
      [0, -5],
    ],
    [
      [10, 30],
      [0, 3],
    ],
    [
      [0, -1],
      [-5, -7],
    ],
  ]);
});

test.each([
  ['shares', [25, 75, 100], [0.125, 0.375, 0.5]],
  ['one slice is drawn too', [5], [1]],
  ['a returned sale takes no room', [150, -50], [1.5, -0.5]],
  ['nothing sold', [0, 0], [0, 0]],
])('the slices of a ring: %s', (_, values, shares) => {
  const slices = slicesOf(values);
  expect(slices.map(({ share }) => share)).toEqual(shares);
  for (const { from, to } of slices) expect(to - from).toBeLessThan(1);
});

test.each([
  ['at the top, a little after noon', [1, -50], 0],
  ['at the top, a little before noon', [-1, -50], 2],
  ['on the right', [50, 0], 0],
  ['below, on the left', [-1, 50], 1],
  ['in the hole', [5, 5], null],
  ['beside', [90, 0], null],
] as const)('the slice of a ring under a pointer: %s', (_, point, at) => {
  expect(sliceAt(slicesOf([4, 2, 2]), point, 60, 20)).toBe(at);
});

test('the labels at the ends of lines don’t overlap or leave the chart', () => {
  expect(spread([100, 102, 40], 200)).toEqual([100, 116, 40]);
  expect(spread([198, 196, 190], 200)).toEqual([200, 184, 168]);
});

test.each([
  ['Net Sale', 200, 'Net Sale'],
  ['Wheat flour 5 kg', 64, 'Wheat f…'],
  ['बासमती चावल', 45, 'बासम…'],
  ['कितना', 30, 'कि…'],
  ['散装大米', 30, '散…'],
])('the label %s is cut to fit into %i pixels', (text, room, cut) => {
  expect(cutTo(room, text)).toBe(cut);
  expect(textWidth(cut)).toBeLessThanOrEqual(room);
});
