import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../test/support/manualTime.ts';
import { createStay, type StayDeps } from './stay.ts';

function open(given: Partial<StayDeps> = {}) {
  const { clock, timers, advance } = createManualTime();
  const next: (readonly string[])[] = [];
  const onNewOrder = (scanned: readonly string[]) => void next.push(scanned);
  const stay = createStay({
    seconds: 3,
    isHidden: false,
    isPrinting: given.isHidden === true,
    timers,
    elapsed: clock.elapsed,
    onNewOrder,
    ...given,
  });
  const close = stay.open?.();
  return { stay, advance, close, next, left: () => next.length };
}

test('the screen counts down and leads on by itself, once', async () => {
  const { stay, advance, left } = open();
  const seen = [stay.view().secondsLeft];
  for (let second = 0; second < 3; second += 1) {
    await advance(1000);
    seen.push(stay.view().secondsLeft);
  }
  expect([seen, left()]).toEqual([[3, 2, 1, 0], 1]);
  stay.leave(); // Enter, in the moment in which the screen goes
  expect(left()).toBe(1);
});

test.each([0, Number.NaN, -1])('set to %s seconds, it stays', async (seconds) => {
  const { stay, advance, left } = open({ seconds });
  await advance(60_000);
  expect([stay.view().secondsLeft, left()]).toEqual([0, 0]);
});

test('who asks for a receipt by e-mail is not sent away, not even after the dialog has closed', async () => {
  const { stay, advance, left } = open();
  await advance(1500);
  stay.pause();
  await advance(60_000);
  expect([stay.view().secondsLeft, left()]).toEqual([0, 0]);
});

test('a hidden screen that prints nothing is gone at once', () => {
  expect(open({ isHidden: true, isPrinting: false }).left()).toBe(1);
});

test('a hidden screen stays until its receipt is handed over, however late the receipt is', async () => {
  const { stay, advance, left } = open({ isHidden: true });
  await advance(1000);
  stay.receiptReady();
  await advance(249);
  expect(left()).toBe(0);
  await advance(1);
  expect(left()).toBe(1);
  stay.receiptPrinted();
  expect(left()).toBe(1);
});

test('a hidden screen whose receipt never gets ready holds up the next customer for three seconds at most', async () => {
  const { advance, left } = open({ isHidden: true });
  await advance(3000);
  expect(left()).toBe(1);
});

test('whoever is faster than his receipt is led on when it is on its way to the printer, with all that was scanned meanwhile', async () => {
  const { stay, advance, next } = open({ isPrinting: true });
  await advance(600);
  stay.leave();
  stay.scan('8901');
  stay.scan('8902');
  expect(next).toEqual([]);
  stay.receiptReady();
  expect(next).toEqual([['8901', '8902']]);
});

test('a receipt that never gets ready holds nobody up for long', async () => {
  const { advance, left } = open({ isPrinting: true, seconds: 1 });
  await advance(3999);
  expect(left()).toBe(0);
  await advance(1);
  expect(left()).toBe(1);
});

test('whoever has gone elsewhere is not brought back to billing', async () => {
  const { stay, advance, close, left } = open();
  close?.();
  await advance(5000);
  stay.receiptPrinted();
  stay.leave();
  expect(left()).toBe(0);
});

test('the second of two quick presses at the payment does not skip the change; a later one leads on', async () => {
  const { stay, advance, left } = open();
  await advance(300);
  stay.leave();
  expect(left()).toBe(0);
  await advance(300);
  stay.leave();
  expect(left()).toBe(1);
});

test('an item that is scanned belongs to the next customer, and keeps no receipt from the printer', async () => {
  const seen = open();
  seen.stay.scan('8901');
  const hidden = open({ isHidden: true });
  hidden.stay.scan('8901');
  expect([seen.next, hidden.next]).toEqual([[['8901']], []]);
  hidden.stay.receiptPrinted();
  expect(hidden.next).toEqual([['8901']]);
});
