import { expect, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../../../../test/support/manualTime.ts';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import { readOrderCount } from '../../../../rules/shop/online/orderCount.ts';
import type { PageEventDetails } from '../../../base/pageEvents.ts';
import type { AlertMode } from '../newOrderAlert.ts';
import type { SoundOutcome } from './alertSound.ts';
import { createOrderWatch } from './orderWatch.ts';
import type { WindowChannel, WindowMessage } from './windowLeader.ts';

const [SECOND, MINUTE, HOUR] = [1_000, 60_000, 3_600_000];

/** One computer with its windows, and the shop's store on the server. */
function openComputer(time: ManualTime = createManualTime()) {
  const store = { waiting: 0, latestId: 40, isReached: true, hangs: false, setUp: true, asked: 0 };
  const rings: { readonly window: string; readonly at: number }[] = [];
  const ears = new Map<string, (message: WindowMessage) => void>();
  const start = time.clock.elapsed();

  function openWindow(id: string, { mode = 'loud' as AlertMode, canView = true } = {}) {
    const { shop, logged } = openPageShop({ answer: () => accepted({ data: { isEnabled: true } }) });
    const page = { visible: true, online: true, outcome: 'played' as SoundOutcome };
    const on: Record<string, () => void> = {};
    const heard: Partial<Record<keyof PageEventDetails, (detail: never) => void>> = {};
    const listen = (event: string) => (listener: () => void) => {
      on[event] = listener;
      return () => delete on[event];
    };
    const channel: WindowChannel = {
      post: (message) => {
        for (const [other, hear] of ears) if (other !== id) hear(message);
      },
      onMessage(hear) {
        ears.set(id, hear);
        return () => void ears.delete(id);
      },
    };
    const play = async () => {
      rings.push({ window: id, at: time.clock.elapsed() - start });
      return page.outcome;
    };
    const watch = createOrderWatch({
      ...shop,
      ...time,
      fetchCount: async () => {
        store.asked += 1;
        if (store.hangs) return new Promise<never>(() => undefined);
        if (!store.isReached) throw new Error('No internet');
        return readOrderCount(store);
      },
      alerts: { readAlertMode: () => mode },
      sound: { play: (now) => (now === 'off' ? Promise.resolve('off') : play()), unlock: async () => true },
      page: {
        isVisible: () => page.visible,
        isOnline: () => page.online,
        onReturn: listen('return'),
        onNetwork: listen('network'),
        onLeave: listen('leave'),
        onBack: listen('back'),
      },
      channel,
      events: {
        on(name, listener) {
          heard[name] = listener;
          return () => delete heard[name];
        },
      },
      newUuid: () => id,
    });
    const close = watch.open!();
    watch.look({ canView, inboxOpen: false });
    return { watch, page, on, heard, close, logged, counts: shop.onlineOrderCountStore };
  }
  const order = () => {
    store.waiting += 1;
    store.latestId += 1;
  };
  return { time, store, rings, openWindow, order };
}

test('ten orders in quick succession ring once each, in the window that was used last', async () => {
  const { time, rings, openWindow, order } = openComputer();
  const first = openWindow('till', { mode: 'normal' });
  await time.advance(5 * SECOND);
  const second = openWindow('office', { mode: 'normal' });
  for (let at = 0; at < 10; at++) {
    order();
    await time.advance(16 * SECOND);
  }
  expect(new Set(rings.map(({ window }) => window))).toEqual(new Set(['office']));
  expect(rings).toHaveLength(10);
  expect([first, second].map(({ watch }) => watch.view().count)).toEqual([10, 10]);

  // A user who returns to the till doesn't hear again what rang in the office, but new orders ring at the till.
  const before = rings.length;
  first.on.return?.();
  await time.advance(10 * SECOND);
  expect(rings).toHaveLength(before);
  order();
  await time.advance(16 * SECOND);
  expect(rings.slice(before).map(({ window }) => window)).toEqual(['till']);
});

test.each([
  ['loud', 6],
  ['normal', 2],
  ['off', 0],
] as const)('with the sound set to %s, an unanswered order rings %i times a minute', async (mode, times) => {
  const { time, store, rings, openWindow, order } = openComputer();
  const { watch } = openWindow('till', { mode });
  order();
  await time.advance(16 * SECOND);
  rings.length = 0;
  await time.advance(MINUTE);
  expect(rings).toHaveLength(times);
  store.waiting = 0;
  await time.advance(16 * SECOND);
  rings.length = 0;
  await time.advance(MINUTE);
  expect([rings, watch.view().count]).toEqual([[], 0]);
});

test('old orders don’t ring during a night offline, and the first new order rings again', async () => {
  const { time, store, rings, openWindow, order } = openComputer();
  const { watch, page, on, logged } = openWindow('till');
  order();
  await time.advance(16 * SECOND);
  store.isReached = false;
  await time.advance(2 * MINUTE);
  rings.length = 0;
  page.visible = false; // the screen goes dark
  await time.advance(8 * HOUR);
  expect(rings).toEqual([]);
  expect(logged.filter((event) => event === 'onlineOrders.notCounted')).toHaveLength(1);
  time.setWall(time.clock.now() - 2 * HOUR); // somebody sets the clock

  store.isReached = true;
  store.waiting = 0;
  page.visible = true;
  on.return?.();
  await time.advance(SECOND);
  order();
  await time.advance(16 * SECOND);
  expect([rings.length > 0, watch.view().count]).toEqual([true, 1]);
});

test('a window whose closing was called off goes on ringing, and a closed one leaves it to the other window', async () => {
  const { time, rings, openWindow, order } = openComputer();
  openWindow('office');
  await time.advance(SECOND);
  const till = openWindow('till');
  till.on.leave?.();
  await time.advance(4 * SECOND);
  order();
  await time.advance(16 * SECOND);
  expect(new Set(rings.map(({ window }) => window))).toEqual(new Set(['till']));

  till.close();
  rings.length = 0;
  await time.advance(16 * SECOND);
  expect(new Set(rings.map(({ window }) => window))).toEqual(new Set(['office']));
});

test('orders are counted at once after a change and when the connection returns, and never offline', async () => {
  const { time, store, openWindow, order } = openComputer();
  const { watch, heard, page, on } = openWindow('till');
  await time.advance(SECOND);
  order();
  heard['zelmar:online-orders-poke']?.({ settings: false } as never);
  await time.advance(1);
  expect(watch.view().count).toBe(1);

  page.online = false;
  on.network?.();
  const asked = store.asked;
  await time.advance(HOUR);
  expect([store.asked, watch.view().count]).toEqual([asked, 0]);
  page.online = true;
  on.network?.();
  await time.advance(1);
  expect(watch.view().count).toBe(1);
});

test('a store that is not set up is checked every ten minutes, and never for a user who may not see orders', async () => {
  const { time, store, openWindow } = openComputer();
  openWindow('guest', { canView: false });
  await time.advance(HOUR);
  expect(store.asked).toBe(0);

  store.setUp = false;
  openWindow('till');
  await time.advance(9 * MINUTE);
  expect(store.asked).toBe(1);
  await time.advance(2 * MINUTE);
  expect(store.asked).toBe(2);
});

test('a sound that the browser blocks is reported, and plays after the user has unlocked it', async () => {
  const { time, rings, openWindow, order } = openComputer();
  const { watch, page } = openWindow('till', { mode: 'normal' });
  page.outcome = 'blocked';
  order();
  await time.advance(16 * SECOND);
  expect(watch.view()).toEqual({ count: 1, soundBlocked: true });
  page.outcome = 'played';
  await watch.unlockSound();
  expect([watch.view().soundBlocked, rings.length]).toEqual([false, 2]);
});

test('when an answer never comes, orders are counted again after a minute', async () => {
  const { time, store, openWindow, order } = openComputer();
  const { watch } = openWindow('till');
  store.hangs = true;
  await time.advance(16 * SECOND);
  order();
  store.hangs = false;
  await time.advance(30 * SECOND);
  expect(watch.view().count).toBe(0);
  await time.advance(32 * SECOND);
  expect(watch.view().count).toBe(1);
});
