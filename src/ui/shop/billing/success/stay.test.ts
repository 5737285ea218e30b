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

test('the screen counts down and then goes on to the next customer, only once', async () => {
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

test.each([0, Number.NaN, -1])('with a countdown of %s seconds, the screen stays', async (seconds) => {
  const { stay, advance, left } = open({ seconds });
  await advance(60_000);
  expect([stay.view().secondsLeft, left()]).toEqual([0, 0]);
});

test('asking for a receipt by e-mail stops the countdown for good', async () => {
  const { stay, advance, left } = open();
  await advance(1500);
  stay.pause();
  await advance(60_000);
  expect([stay.view().secondsLeft, left()]).toEqual([0, 0]);
});

test('a hidden screen that prints nothing closes at once', () => {
  expect(open({ isHidden: true, isPrinting: false }).left()).toBe(1);
});

test('a hidden screen stays until its receipt had time to reach the printer', async () => {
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

test('a cashier who goes on early waits until the receipt is ready, and keeps the codes scanned meanwhile', async () => {
  const { stay, advance, next } = open({ isPrinting: true });
  await advance(600);
  stay.leave();
  stay.scan('8901');
  stay.scan('8902');
  expect(next).toEqual([]);
  stay.receiptReady();
  expect(next).toEqual([['8901', '8902']]);
});

test('after the countdown, a receipt that never gets ready keeps the screen open for three more seconds', async () => {
  const { advance, left } = open({ isPrinting: true, seconds: 1 });
  await advance(3999);
  expect(left()).toBe(0);
  await advance(1);
  expect(left()).toBe(1);
});

test('a cashier who has opened another screen is not taken back to billing', async () => {
  const { stay, advance, close, left } = open();
  close?.();
  await advance(5000);
  stay.receiptPrinted();
  stay.leave();
  expect(left()).toBe(0);
});

test('the second press of a double press at the payment does not close the screen; a later press does', async () => {
  const { stay, advance, left } = open();
  await advance(300);
  stay.leave();
  expect(left()).toBe(0);
  await advance(300);
  stay.leave();
  expect(left()).toBe(1);
});

test('a scanned code goes to the next customer’s bill, but a hidden screen prints its receipt first', async () => {
  const seen = open();
  seen.stay.scan('8901');
  const hidden = open({ isHidden: true });
  hidden.stay.scan('8901');
  expect([seen.next, hidden.next]).toEqual([[['8901']], []]);
  hidden.stay.receiptPrinted();
  expect(hidden.next).toEqual([['8901']]);
});
