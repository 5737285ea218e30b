import { expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import { createUnasked } from './unasked.ts';

function open() {
  const { clock, timers, advance } = createManualTime();
  const dialog = createUnasked({ timers, elapsed: clock.elapsed });
  const type = async (letters: string) => {
    for (const _ of letters) {
      dialog.noteWork(false);
      await advance(200);
    }
  };
  const isOpen = () => dialog.view().isOpen;
  return { dialog, advance, type, isOpen };
}

test('a dialog that opens by itself waits for a pause in typing, and stays closed once it is no longer wanted', async () => {
  const { dialog, advance, type, isOpen } = open();
  dialog.want(true);
  await advance(900);
  await type('toned milk');
  expect(isOpen()).toBe(false);
  dialog.want(false);
  await advance(5_000);
  expect(isOpen()).toBe(false);
  dialog.want(true);
  await advance(1_000);
  expect(isOpen()).toBe(true);
});

test('a dialog that opened by itself ignores an Enter right after it opened or right after typing', async () => {
  const { dialog, advance, type } = open();
  dialog.want(true);
  await advance(1_000);
  const answers = [dialog.isRead()];
  await type('milk');
  answers.push(dialog.isRead());
  dialog.noteWork(true);
  await advance(600);
  answers.push(dialog.isRead());
  expect(answers).toEqual([false, false, true]);
});
