import { expect, test } from 'vitest';
import type { PinAnswer } from '../../session/pin/checkPin.ts';
import { createPinDialogDesk, type PinMode } from './pinDialogDesk.ts';

/** The lock of a user whose PIN is 1234. */
function openDesk(mode: PinMode) {
  const done: string[] = [];
  let tries = 3;
  const check = async (pin: string): Promise<PinAnswer> => {
    if (tries === 0) return { locked: 30_000 };
    if (pin === '1234') return 'ok';
    tries -= 1;
    return tries === 0 ? { locked: 30_000 } : { wrong: tries };
  };
  const desk = createPinDialogDesk(mode, {
    turnOn: async (pin) => {
      done.push(`on ${pin}`);
      return 'ok';
    },
    turnOff: check,
    checkCurrent: check,
    changePin: async (current, pin) => {
      done.push(`${current} to ${pin}`);
      return 'ok';
    },
  });
  async function enter(...pins: string[]) {
    for (const pin of pins) {
      desk.type(pin);
      await desk.submit();
    }
    return desk.view();
  }
  return { enter, done };
}

test('a new PIN is typed twice, in the digits of any script', async () => {
  const { enter, done } = openDesk('on');
  expect(await enter('12')).toMatchObject({ step: 'new', problem: 'invalidFormat' });
  expect(await enter('5678', '5679')).toMatchObject({ step: 'new', typed: '', problem: 'mismatch' });
  expect(await enter('٥٦٧٨', '56-78')).toMatchObject({ isDone: true });
  expect(done).toEqual(['on 5678']);
});

test('a PIN is changed and turned off only with the current one', async () => {
  const change = openDesk('change');
  expect(await change.enter('1111')).toMatchObject({ step: 'current', problem: 'wrongPin' });
  expect(await change.enter('1234', '5678', '5678')).toMatchObject({ isDone: true });
  expect(change.done).toEqual(['1234 to 5678']);

  const off = openDesk('off');
  expect(await off.enter('1111', '2222', '3333')).toMatchObject({ problem: 'lockedSettings', isDone: false });
  expect(await openDesk('off').enter('1234')).toMatchObject({ isDone: true });
});
