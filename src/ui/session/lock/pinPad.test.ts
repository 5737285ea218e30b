import { expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import type { PinAnswer } from '../pin/checkPin.ts';
import { createPinPad } from './pinPad.ts';

function openPad(answers: PinAnswer[], lockedForMs = 0) {
  const time = createManualTime();
  const tried: string[] = [];
  const unlock = async (pin: string) => {
    tried.push(pin);
    return answers.shift() ?? 'ok';
  };
  const pad = createPinPad({ unlock, lockedForMs: () => lockedForMs, ...time });
  pad.open();
  const type = async (digits: string) => {
    for (const digit of digits) pad.typeDigit(digit);
    await time.advance(60);
  };
  return { pad, type, tried, time };
}

test('the fourth digit submits the PIN, and further ones are ignored', async () => {
  const { pad, type, tried } = openPad([{ wrong: 1 }]);
  await type('12');
  pad.deleteDigit();
  await type('3456');
  expect(tried).toEqual(['1345']);
  expect(pad.view()).toMatchObject({ typed: 0, refused: { wrong: 1 }, refusals: 1 });
  await type('1');
  expect(pad.view().refused).toBeNull();
  pad.submitShort();
  expect(pad.view()).toMatchObject({ typed: 0, refused: 'invalid' });
});

test('an item that is scanned at the locked till does not count as a PIN', async () => {
  const { pad, type, tried, time } = openPad([]);
  for (const digit of '8901234567890') {
    pad.typeDigit(digit);
    await time.advance(12);
  }
  pad.submitShort();
  await time.advance(60);
  expect([tried, pad.view().typed, pad.view().refused]).toEqual([[], 0, 'invalid']);
  await type('2468');
  expect(tried).toEqual(['2468']);
});

test('a scan does not count as a PIN even when the computer is busy between two of its digits', async () => {
  const { pad, tried, time } = openPad([]);
  for (const [place, digit] of [...'8901234567890'].entries()) {
    if (place === 2 || place === 8) await time.advance(90);
    pad.typeDigit(digit, place * 5);
  }
  await time.advance(60);
  expect([tried, pad.view().refused]).toEqual([[], 'invalid']);
});

test('during a lockout the keypad counts down and ignores digits, also after a restart', async () => {
  const { pad, type, tried, time } = openPad([{ locked: 30_000 }], 1_100);
  expect(pad.view().lockedSeconds).toBe(2);
  await type('1234');
  expect(tried).toEqual([]);
  await time.advance(1_250);
  expect(pad.view().lockedSeconds).toBe(0);
  await type('1234');
  expect(pad.view().lockedSeconds).toBe(30);
  await time.advance(29_250);
  expect(pad.view().lockedSeconds).toBe(1);
  await type('1234');
  await time.advance(750);
  await type('1234');
  expect(tried).toEqual(['1234', '1234']);
});
