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

test('it waits for whoever types the next item, and stays away when that has begun a bill', async () => {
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

test('an Enter that was on its way is no answer, and neither is the one behind what was typed over it', async () => {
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
