import { expect, test } from 'vitest';
import { createBursts, isCode } from './burst.ts';

function openKeyboard() {
  const { burstOf } = createBursts();
  let now = 0;
  const press = (gap: number, key: string, code = '') => {
    now += gap;
    return burstOf({ key, code, timeStamp: now });
  };
  const type = (text: string, gap: number) => [...text].map((letter) => press(gap, letter)).at(-1)?.typed;
  return { press, type };
}

test('a scan behind a half-typed word is told from it by its speed', () => {
  const { press, type } = openKeyboard();
  expect([type('tea', 120), press(500, '8').typed + type('901', 12)]).toEqual(['a', '88901']);
  expect(press(9, 'Enter')).toMatchObject({ typed: '8901', isScan: true });
  expect(press(9, '5').typed).toBe('5'); // the next code follows at once
});

test('the Enter of a hand presses its key: behind a code that was read first, and behind keys that slip', () => {
  const { press, type } = openKeyboard();
  type('8901', 9);
  expect(press(600, 'Enter').isScan).toBe(false);
  type('bun', 30);
  expect(press(30, 'Enter')).toMatchObject({ isFast: true, isScan: false });
});

test('a code is read as it was printed, whatever language the computer types in', () => {
  const { press } = openKeyboard();
  const keys = [
    ['А', 'KeyF'],
    ['М', 'KeyV'],
    ['-', 'Minus'],
    ['0', 'Digit0'],
  ] as const;
  expect(keys.map(([key, code]) => press(9, key, code)).at(-1)?.typed).toBe('FV-0');
});

test('a code is told from what else comes at once', () => {
  expect(['8901234567890', 'FV-09', '{B}T4'].map(isCode)).toEqual([true, true, true]);
  expect(['1500', '12.50', 'Table 2', 'Asha-2468', 'KUMAR'].map(isCode)).toEqual([false, false, false, false, false]);
});
