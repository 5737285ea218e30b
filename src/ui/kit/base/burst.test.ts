import { expect, test } from 'vitest';
import { createBursts, isCode, type TimedKey } from './burst.ts';

const NO_MODIFIER = { shiftKey: false, ctrlKey: false, altKey: false, metaKey: false };

function openKeyboard() {
  const { burstOf } = createBursts();
  let now = 0;
  const press = (gap: number, key: string, held: Partial<TimedKey> = {}) => {
    now += gap;
    return burstOf({ ...NO_MODIFIER, key, code: '', timeStamp: now, ...held });
  };
  const type = (text: string, gap: number) => [...text].map((letter) => press(gap, letter)).at(-1)?.typed;
  return { press, type };
}

test('a scan right after typed letters is recognised by its speed', () => {
  const { press, type } = openKeyboard();
  expect([type('tea', 120), press(500, '8').typed + type('901', 12)]).toEqual(['a', '88901']);
  expect(press(9, 'Enter')).toMatchObject({ typed: '8901', isScan: true });
  expect(press(9, '5').typed).toBe('5'); // the next code follows at once
});

test('an Enter that comes late, or after quickly typed letters, does not belong to a scan', () => {
  const { press, type } = openKeyboard();
  type('8901', 9);
  expect(press(600, 'Enter').isScan).toBe(false);
  type('bun', 30);
  expect(press(30, 'Enter')).toMatchObject({ isFast: true, isScan: false });
  type('685', 9);
  press(9, '7', { ctrlKey: true }); // a shortcut types no digit
  expect(press(9, 'Enter')).toMatchObject({ typed: '685', isScan: false });
});

test.each([
  ['Russian', 'А', 'М', '-', '0'],
  ['Arabic', '[', '{', '-', '0'], // the keys of these characters, pressed with Shift
  ['Tamil', 'F', 'V', '-', '०'],
])('with a %s keyboard, a scanned code is read as it is printed', (_, ...keys) => {
  const { press } = openKeyboard();
  const codes = ['KeyF', 'KeyV', 'Minus', 'Digit0'];
  const read = keys.map((key, at) => press(9, key, { code: codes[at], shiftKey: at < 2 }).typed);
  expect(read.at(-1)).toBe('FV-0');
});

test('a key that types two letters counts as one character of a scanned code', () => {
  const { press } = openKeyboard();
  press(9, 'لا', { code: 'KeyB' });
  expect(press(9, '7').typed).toBe('b7');
});

test('codes are told apart from amounts, names and passwords', () => {
  expect(['8901234567890', 'FV-09', '{B}T4'].map(isCode)).toEqual([true, true, true]);
  expect(['1500', '12.50', 'Table 2', 'Asha-2468', 'KUMAR'].map(isCode)).toEqual([false, false, false, false, false]);
});
