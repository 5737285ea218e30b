import { expect, test } from 'vitest';
import { createScanTail, isCode } from './scanTail.ts';

test('a scan behind a half-typed word is told from it by its speed', () => {
  const tail = createScanTail();
  const type = (text: string, from: number, gap: number) => {
    for (let at = 0; at < text.length; at++) tail.note(from + at * gap);
  };
  type('tea', 0, 120);
  expect(tail.of('tea')).toBe('');
  type('8901', 2000, 12);
  expect(tail.of('tea8901')).toBe('8901');
  type('bun', 5000, 30); // three keys that slip
  expect(tail.of('tea8901bun')).toBe('');
});

test('the Enter at the end of a scan is no press of a key', () => {
  const tail = createScanTail();
  const scan = (from: number) => {
    for (const at of [0, 9, 18, 27, 36]) tail.note(from + at);
  };
  scan(0);
  expect(tail.enter(45)).toBe(true);
  tail.note(54);
  expect(tail.enter(63)).toBe(false);
  scan(100);
  expect(tail.enter(600)).toBe(false); // read, and then confirmed
});

test('a code is told from what else comes at once', () => {
  expect(['8901234567890', 'FV-09', '{B}T4'].map(isCode)).toEqual([true, true, true]);
  expect(['1500', '12.50', 'Table 2', 'Asha-2468', 'KUMAR'].map(isCode)).toEqual([false, false, false, false, false]);
});
