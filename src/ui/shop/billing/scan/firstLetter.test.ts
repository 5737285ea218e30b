import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../test/support/manualTime.ts';
import { createFirstLetter } from './firstLetter.ts';

function press() {
  const { timers, advance } = createManualTime();
  const first = createFirstLetter(timers);
  const done: string[] = [];
  first.hold('P', 1000, () => done.push('price'));
  return { first, done, advance };
}

test('a letter typed alone triggers its shortcut after 50 ms, and only once', async () => {
  const { first, done, advance } = press();
  await advance(50);
  expect(done).toEqual(['price']);
  expect([first.next('4', 1080), done]).toEqual(['', ['price']]);
});

test('the first letter of a scanned code triggers no shortcut', async () => {
  const { first, done, advance } = press();
  expect([first.next('Shift', 1004), first.next('Q', 1008), first.next('7', 1016)]).toEqual(['', 'P', '']);
  await advance(1000);
  expect(done).toEqual([]);
});

test.each([
  ['an arrow at once', 'ArrowDown', 1010],
  ['a digit by hand, while the timer is late', '4', 1090],
])('a letter’s shortcut acts before %s', async (_, key, at) => {
  const { first, done, advance } = press();
  expect([first.next(key, at), done]).toEqual(['', ['price']]);
  await advance(1000);
  expect(done).toEqual(['price']);
});
