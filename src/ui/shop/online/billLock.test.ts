import { expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import { billLockRenewMs, createBillLock } from './billLock.ts';

test.each([
  [5, 30],
  [3600, 900],
  [null, 300],
])('when the server asks for %s s, the hold on an order is renewed after %i s', (asked, seconds) =>
  expect(billLockRenewMs(asked)).toBe(seconds * 1000),
);

function openLock() {
  const time = createManualTime();
  const calls: string[] = [];
  const page = { online: true, leave: (): unknown => null };
  const lock = createBillLock({
    calls: {
      async renewBillLock(id) {
        calls.push(`hold ${id}`);
        return null;
      },
      keepBillLock: (id) => void calls.push(`billed ${id}`),
      releaseBillLock: async (id) => void calls.push(`let go ${id}`),
      releaseBillLockOnLeave: (id) => calls.push(`leave ${id}`) > 0,
    },
    page: {
      isOnline: () => page.online,
      onLeave(listener) {
        page.leave = listener;
        return () => undefined;
      },
      onBack: () => () => undefined,
    },
    timers: time.timers,
    log: () => undefined,
  });
  const close = lock.open!();
  const told = () => calls.splice(0);
  return { time, page, lock, close, told };
}

test('an order is held as long as its bill is on the screen, also across a lost connection', async () => {
  const { time, page, lock, told, close } = openLock();
  lock.hold(7);
  await time.advance(300_000);
  expect(told()).toEqual(['hold 7', 'hold 7']);
  page.online = false;
  await time.advance(600_000);
  expect(told()).toEqual([]);
  page.online = true;
  await time.advance(300_000);
  lock.hold(8);
  await time.advance(1);
  expect(told()).toEqual(['hold 7', 'let go 7', 'hold 8']);
  page.leave();
  close();
  await time.advance(3_600_000);
  expect(told()).toEqual(['leave 8', 'let go 8']);
});

test('a billed order stays held when its bill leaves the screen, as the upload may take a while', async () => {
  const { time, lock, told } = openLock();
  lock.hold(7);
  lock.billed(7);
  lock.hold(null);
  await time.advance(3_600_000);
  expect(told()).toEqual(['hold 7', 'billed 7']);
});
