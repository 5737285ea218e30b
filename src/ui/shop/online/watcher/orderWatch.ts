// Watches for new online orders while somebody is signed in, and rings until they are answered. A till runs for weeks, and neither a lost
// connection nor a lock, a night or a close that was called off may stop the watch. So one step, taken every two seconds, checks everything
// anew, and nothing depends on an event to work again.

import type { Clock, TimerHandle, Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { OrderCount } from '../../../../rules/shop/online/orderCount.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import type { OnlineOrderCountStore } from '../../../base/status/onlineOrderCounts.ts';
import { type AlertSettings, shouldPlayAlert } from '../newOrderAlert.ts';
import type { OrderPage } from '../orderPage.ts';
import { ONLINE_ORDER_POLL, PollMode, pollIntervalOf, pollModeOf } from '../orderPolling.ts';
import type { AlertSound } from './alertSound.ts';
import { createWindowLeader, type WindowChannel, type WindowMessage, type WindowSign } from './windowLeader.ts';

export interface OrderWatchDeps {
  readonly fetchCount: () => Promise<OrderCount | null>;
  readonly calls: { readonly storefront: Pick<Shop['calls']['storefront'], 'getStorefrontSettings'> };
  readonly storeLinkBook: Pick<Shop['storeLinkBook'], 'storeLinks'>;
  readonly onlineOrderCountStore: OnlineOrderCountStore;
  readonly events: Pick<Shop['events'], 'on'>;
  readonly alerts: Pick<AlertSettings, 'readAlertMode'>;
  readonly sound: AlertSound;
  readonly page: OrderPage;
  readonly channel: WindowChannel;
  readonly newUuid: () => string;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly log: Log;
}

export interface OrderWatchView {
  /** New orders that nobody has answered; 0 while the number can't be known. */
  readonly count: number;
  /** True when the browser plays nothing before somebody has touched the page. */
  readonly soundBlocked: boolean;
}

export interface OrderWatch extends Desk<OrderWatchView> {
  look(now: { readonly canView: boolean; readonly inboxOpen: boolean }): void;
  unlockSound(): Promise<void>;
}

const STEP_MS = 2_000;
const STALE_MS = 60_000; // ms; an older count would ring for orders that others may have answered
const LOST_MS = 60_000; // ms; an answer that takes longer is given up
const STORE_CHECK_MS = 600_000;

export function createOrderWatch(deps: OrderWatchDeps): OrderWatch {
  const { onlineOrderCountStore, page, channel, clock, timers, sound, alerts, log } = deps;
  const { view, subscribe, change } = createView<OrderWatchView>({ count: 0, soundBlocked: false });
  const leader = createWindowLeader({ id: deps.newUuid(), channel, isVisible: page.isVisible, clock });

  let [canView, inboxOpen] = [false, false];
  let mode: PollMode = PollMode.OFF;
  // Times on the monotonic clock; null for never.
  let askedAt: number | null = null;
  let isAsking = false;
  let isDue = true; // ask at the next step, whatever the time
  let countedAt: number | null = null;
  let lastCount: OrderCount | null = null;
  let storeAskedAt: number | null = null;
  let notSetUpSince: number | null = null;
  let failing = false; // so that a failure is logged once, not every fifteen seconds of a night
  const rung = { at: null as number | null, latestId: 0, whileOpen: 0 };
  let timer: TimerHandle = null;

  const isPast = (since: number | null, ms: number) => since === null || clock.elapsed() - since >= ms;

  function noteFailure(event: string, error: unknown): void {
    if (!failing) log(event, { error: String(error) });
    failing = true;
  }

  async function checkStore(): Promise<void> {
    storeAskedAt = clock.elapsed();
    try {
      const settings = await deps.calls.storefront.getStorefrontSettings();
      const { storeUrl } = deps.storeLinkBook.storeLinks(settings?.address ?? {});
      onlineOrderCountStore.set({ published: settings?.published ?? null, storeUrl });
      step();
    } catch (error) {
      noteFailure('onlineOrders.storeNotRead', error);
    }
  }

  function take(counted: OrderCount): void {
    lastCount = counted;
    countedAt = clock.elapsed();
    notSetUpSince = counted.setUp === false ? (notSetUpSince ?? countedAt) : null;
    if (counted.waiting === 0) Object.assign(rung, { whileOpen: 0, latestId: counted.latestId });
    onlineOrderCountStore.set(counted);
  }

  function ring(): void {
    const { waiting, latestId } = onlineOrderCountStore.view();
    if (mode === PollMode.OFF || isPast(countedAt, STALE_MS) || !leader.isLeader()) return;
    const nowMs = clock.elapsed();
    const alertMode = alerts.readAlertMode();
    const isHeard = shouldPlayAlert({
      mode: alertMode,
      isLeader: true,
      waiting,
      latestId,
      lastLatestId: rung.latestId,
      lastPlayedAt: rung.at,
      nowMs,
      inboxOpen,
      playsWhileOpen: rung.whileOpen,
    });
    rung.latestId = Math.max(rung.latestId, latestId);
    if (!isHeard) return;
    Object.assign(rung, { at: nowMs, whileOpen: inboxOpen ? rung.whileOpen + 1 : 0 });
    void sound.play(alertMode).then((outcome) => change({ soundBlocked: outcome === 'blocked' }));
  }

  async function poll(): Promise<void> {
    const at = clock.elapsed();
    askedAt = at;
    isAsking = true;
    isDue = false;
    try {
      const counted = await deps.fetchCount();
      if (askedAt !== at || !canView) return; // given up meanwhile
      failing = false;
      if (!counted) return;
      take(counted);
      channel.post({ type: 'count', data: counted });
    } catch (error) {
      noteFailure('onlineOrders.notCounted', error);
    } finally {
      if (askedAt === at) isAsking = false;
    }
    step();
  }

  /** Works out whether and how often to ask for orders, and how many are shown as new. */
  function follow(): void {
    const { published, setUp, paused, open, waiting } = onlineOrderCountStore.view();
    const next = pollModeOf({ canView, online: page.isOnline(), published, setUp, paused, hasOpen: open + waiting > 0 });
    if (next !== mode) isDue = true;
    mode = next;
    onlineOrderCountStore.set({ active: mode !== PollMode.OFF });
    const count = mode === PollMode.OFF ? 0 : onlineOrderCountStore.view().waiting;
    if (count !== view().count) change({ count });
  }

  function step(): void {
    if (canView && page.isOnline() && isPast(storeAskedAt, STORE_CHECK_MS)) void checkStore();
    if (notSetUpSince !== null && isPast(notSetUpSince, ONLINE_ORDER_POLL.SETUP_RECHECK)) {
      notSetUpSince = null;
      onlineOrderCountStore.set({ setUp: null });
    }
    follow();
    if (!leader.isLeader()) return;
    const every = pollIntervalOf(mode, page.isVisible(), onlineOrderCountStore.view().waiting > 0);
    const isFree = !isAsking || isPast(askedAt, LOST_MS);
    if (every !== null && isFree && (isDue || isPast(askedAt, every))) void poll();
    ring();
  }

  function pollNow(): void {
    if (leader.isLeader()) isDue = true;
    else channel.post({ type: 'poke' });
    step();
  }

  /** Gives a new window the latest count, so that it neither asks nor rings for the same orders again. */
  function greet(window: WindowSign): void {
    const wasLeader = leader.isLeader();
    if (!leader.heard(window) || !wasLeader) return;
    leader.beat();
    if (lastCount) channel.post({ type: 'count', data: lastCount });
  }

  function hearCount(counted: OrderCount): void {
    if (!canView) return;
    take(counted);
    const { waiting, latestId } = onlineOrderCountStore.view();
    if (waiting > 0 && latestId > rung.latestId) Object.assign(rung, { at: clock.elapsed(), latestId }); // the other window has rung for it
    follow();
  }

  function hear(message: WindowMessage): void {
    if (message.type === 'hb') greet(message.window);
    else if (message.type === 'bye') leader.gone(message.id);
    else if (message.type === 'count') hearCount(message.data);
    else if (leader.isLeader()) pollNow();
  }

  function tick(): void {
    timer = timers.setTimeout(tick, STEP_MS); // set first, so that no error can end the ticking
    leader.beat();
    step();
  }

  return Object.freeze<OrderWatch>({
    view,
    subscribe,
    open() {
      onlineOrderCountStore.reset();
      const ends = [
        channel.onMessage(hear),
        page.onReturn(() => {
          leader.noteFocus();
          leader.beat();
          pollNow();
        }),
        page.onNetwork(pollNow),
        page.onLeave(leader.leave),
        deps.events.on('zelmar:online-order-billed', pollNow),
        deps.events.on('zelmar:online-orders-poke', ({ settings }) => {
          if (settings) {
            storeAskedAt = null;
            notSetUpSince = null;
            onlineOrderCountStore.set({ setUp: null });
          }
          pollNow();
        }),
      ];
      tick();
      return () => {
        timers.clearTimeout(timer);
        for (const end of ends) end();
        leader.leave();
        onlineOrderCountStore.reset();
      };
    },
    look(now) {
      const isNew = now.canView !== canView;
      ({ canView, inboxOpen } = now);
      if (isNew) step();
    },
    async unlockSound() {
      if (!(await sound.unlock())) return;
      change({ soundBlocked: (await sound.play(alerts.readAlertMode())) === 'blocked' });
    },
  });
}
