// The inbox of online orders. Other counters and phones work on the same orders, so the list is read again at every sign of a change, and
// after every step that was refused.

import type { TimerHandle, Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { IntakeSettings } from '../../../../rules/shop/online/intakeRecord.ts';
import type { OnlineOrder, OnlineOrderDetail, OnlineOrderList } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import type { OnlineOrderTab } from '../../../../rules/shop/online/orderStatus.ts';
import { ApiError, isNetworkError } from '../../../base/api/apiError.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Notice, Said } from '../../../base/said.ts';
import type { Shop, ShopCalls } from '../../../base/shop.ts';
import type { OnlineOrderCounts } from '../../../base/status/onlineOrderCounts.ts';
import { onlineOrdersSaid } from '../../../locales/features/onlineOrders.ts';
import { acceptSecondsLeft } from '../acceptCountdown.ts';
import { type PauseFor, pauseSettingsBody } from '../intakeSettings.ts';
import { listTabOf, onlineOrderTabCounts, ordersOfTab } from '../orderLists.ts';
import type { OrderPage } from '../orderPage.ts';
import { onlineOrderRefusal, type ReasonBody, type ReasonKind } from '../orderSteps.ts';

export interface InboxView {
  readonly tab: OnlineOrderTab;
  /** Date keys, for the tabs of finished orders. */
  readonly from: string;
  readonly to: string;
  /** How many pages of the server's list are shown. */
  readonly pages: number;
  /** True when the last page brought no new orders. */
  readonly isWhole: boolean;
  /** Null until the first list has loaded, and while a different one loads. */
  readonly orders: readonly OnlineOrder[] | null;
  /** The server's latest answer in full. */
  readonly reply: OnlineOrderList | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  readonly isOnline: boolean;
  /** Epoch ms by the server's clock; updated every second while an order has a countdown. */
  readonly now: number;
  readonly picked: OnlineOrder | null;
  /** The details of the picked order. */
  readonly detail: OnlineOrderDetail | null;
  /** Orders on which a step is being taken. */
  readonly busy: ReadonlySet<number>;
  readonly asked: { readonly kind: ReasonKind; readonly order: OnlineOrder } | null;
  /** How the store takes orders; null until the settings have loaded. */
  readonly intake: IntakeSettings | null;
  readonly toast: Notice | null;
}

export interface InboxDeskDeps {
  readonly calls: { readonly onlineOrders: ShopCalls['onlineOrders'] };
  readonly onlineOrderCountStore: Pick<Shop['onlineOrderCountStore'], 'view' | 'subscribe'>;
  readonly events: Pick<Shop['events'], 'emit'>;
  readonly page: Pick<OrderPage, 'isOnline' | 'isVisible' | 'onNetwork'>;
  readonly canView: boolean;
  readonly today: () => string;
  readonly timers: Timers;
  readonly log: Log;
}

export interface InboxDesk extends Desk<InboxView> {
  showTab(tab: OnlineOrderTab): void;
  setDays(days: Partial<Pick<InboxView, 'from' | 'to'>>): void;
  /** Loads one more page of finished orders, which the server sends page by page. */
  showMore(): void;
  refresh(): void;
  pick(order: OnlineOrder | null): void;
  accept(order: OnlineOrder): void;
  setStatus(order: OnlineOrder, status: 'Preparing' | 'Ready'): void;
  ask(kind: ReasonKind, order: OnlineOrder): void;
  closeQuestion(): void;
  /** Takes the step that needed a reason. */
  giveReason(reason: ReasonBody): Promise<void>;
  /** Runs a step of another desk, which returns the reason when it failed. */
  take(order: OnlineOrder, step: () => Promise<Said | null>): Promise<void>;
  pause(pauseFor: PauseFor): Promise<void>;
  sendTestOrder(): Promise<void>;
  tell(type: Notice['type'], text: Said): void;
  forgetToast(): void;
}

const SECOND_MS = 1_000;
const INBOX_REFRESH_MS = 30_000;
const TEST_ARRIVES_MS = 1_500;
const OFFLINE = onlineOrdersSaid('errOffline');

const newsOf = ({ latestId, waiting, open, paused }: OnlineOrderCounts) => [latestId, waiting, open, paused].join();

export function createInboxDesk(deps: InboxDeskDeps): InboxDesk {
  const { events, page, timers, log, today } = deps;
  const calls = deps.calls.onlineOrders;
  const { view, subscribe, change } = createView<InboxView>({
    tab: 'waiting',
    from: today(),
    to: today(),
    pages: 1,
    isWhole: false,
    orders: null,
    reply: null,
    isLoading: false,
    problem: null,
    isOnline: page.isOnline(),
    now: calls.serverNow(),
    picked: null,
    detail: null,
    busy: new Set(),
    asked: null,
    intake: null,
    toast: null,
  });
  let loads = 0; // these count the requests, so that a late answer never replaces a newer one
  let looks = 0;
  let readings = 0;
  let seconds = 0;
  let news = newsOf(deps.onlineOrderCountStore.view());
  let timer: TimerHandle = null;

  const poke = (settings: boolean) => events.emit('zelmar:online-orders-poke', { settings });
  const tell = (type: Notice['type'], text: Said) => change({ toast: { type, text } });

  async function load(isQuiet: boolean): Promise<void> {
    if (!deps.canView) return;
    loads += 1;
    const [mine, { tab, from, to, pages }] = [loads, view()];
    const scope = listTabOf(tab);
    change(isQuiet ? {} : { isLoading: true });
    try {
      const days = scope === 'open' ? {} : { from, to };
      const pageOf = (at: number) => calls.listOnlineOrders({ tab: scope, ...days, ...(at > 1 && { page: at }) });
      const answers = await Promise.all(Array.from({ length: pages }, (_, at) => pageOf(at + 1)));
      if (mine !== loads) return;
      const [reply = null] = answers;
      const lists = answers.map((answer) => answer.orders);
      const byId = new Map(lists.flat().map((order) => [order.id, order])); // one that moved on to the next page meanwhile comes twice
      const orders = [...byId.values()];
      const before = new Set(lists.slice(0, -1).flatMap((list) => list.map(({ id }) => id)));
      const isWhole = pages > 1 && before.size === byId.size;
      const { picked } = view();
      change({
        orders,
        isWhole,
        reply,
        now: calls.serverNow(),
        isLoading: false,
        problem: null,
        picked: (picked && byId.get(picked.id)) ?? picked,
      });
      // The badge in the menu must not show fewer orders than the list beside it.
      const { active, waiting } = deps.onlineOrderCountStore.view();
      if (active && scope === 'open' && onlineOrderTabCounts(reply?.counts ?? null, orders).waiting !== waiting) poke(false);
    } catch (error) {
      if (mine !== loads) return;
      if (!isNetworkError(error)) log('onlineOrders.notListed', { error: String(error) });
      change({ isLoading: false, problem: onlineOrderRefusal(error, calls.serverNow(), 'errLoad') });
    }
  }

  async function readDetail(): Promise<void> {
    const { picked } = view();
    looks += 1;
    const mine = looks;
    if (!picked) return;
    try {
      const detail = await calls.getOnlineOrder(picked.id);
      if (mine === looks && detail) change({ detail });
    } catch (error) {
      if (mine !== looks) return;
      if (error instanceof ApiError && error.reason === 'notFound') change({ picked: null, detail: null });
      else log('onlineOrders.orderNotRead', { error: String(error) });
    }
  }

  async function readIntake(): Promise<void> {
    if (!deps.canView || !page.isOnline()) return;
    readings += 1;
    const mine = readings;
    try {
      const intake = await calls.getOnlineOrderSettings();
      if (mine === readings && intake) change({ intake });
    } catch (error) {
      log('onlineOrders.settingsNotRead', { error: String(error) });
    }
  }

  /** Reads the list, the store's settings, and the picked order: it may have left the list, and only its own details tell why. */
  const readOrders = () => Promise.all([load(true), readDetail(), readIntake()]);

  function readAgain(settings = false): Promise<unknown> {
    poke(settings);
    return readOrders();
  }

  async function take({ id }: OnlineOrder, step: () => Promise<Said | null>): Promise<void> {
    if (view().busy.has(id)) return;
    if (!page.isOnline()) return tell('error', OFFLINE);
    change({ busy: new Set(view().busy).add(id) });
    try {
      const refusal = await step();
      if (refusal) tell('error', refusal);
      await readAgain();
    } finally {
      change({ busy: new Set([...view().busy].filter((other) => other !== id)) });
    }
  }

  const send = (order: OnlineOrder, call: (id: number) => Promise<unknown>, done?: Said) =>
    take(order, async () => {
      try {
        await call(order.id);
        if (done) tell('success', done);
        return null;
      } catch (error) {
        return onlineOrderRefusal(error, calls.serverNow());
      }
    });

  /** Runs once a second for the countdowns, and reads the orders again every half minute. */
  function tick(): void {
    timer = timers.setTimeout(tick, SECOND_MS);
    seconds += 1;
    const { orders, intake } = view();
    const now = calls.serverNow();
    const runs = ordersOfTab(orders ?? [], 'waiting').some(
      (order) => acceptSecondsLeft(order, now, intake?.acceptMinutes) !== null,
    );
    if (runs) change({ now });
    if (seconds % (INBOX_REFRESH_MS / SECOND_MS) === 0 && page.isVisible() && page.isOnline()) void readOrders();
  }

  function followCounts(): void {
    const next = newsOf(deps.onlineOrderCountStore.view());
    if (next === news) return;
    news = next;
    void readOrders();
  }

  return Object.freeze<InboxDesk>({
    view,
    subscribe,
    open() {
      void load(false);
      void readIntake();
      timer = timers.setTimeout(tick, SECOND_MS);
      const ends = [
        deps.onlineOrderCountStore.subscribe(followCounts),
        page.onNetwork(() => {
          change({ isOnline: page.isOnline() });
          if (page.isOnline()) void readOrders();
        }),
      ];
      return () => {
        loads += 1;
        looks += 1;
        timers.clearTimeout(timer);
        for (const end of ends) end();
      };
    },
    showTab(tab) {
      const isOther = listTabOf(tab) !== listTabOf(view().tab);
      change({ tab, picked: null, detail: null, ...(isOther && { orders: null, problem: null, pages: 1 }) });
      if (isOther) void load(false);
    },
    setDays(days) {
      const [from = view().from, to = view().to] = [days.from || undefined, days.to || undefined]; // a cleared date keeps its old value
      change({ pages: 1, orders: null, problem: null, ...(from <= to ? { from, to } : { from, to: from }) }); // no orders under other dates
      void load(false);
    },
    showMore() {
      change({ pages: view().pages + 1 });
      void load(false);
    },
    refresh() {
      void load(false);
      void readDetail();
      void readIntake();
    },
    pick(order) {
      const isSame = order?.id === view().picked?.id;
      change({ picked: order, ...(!isSame && { detail: null }) });
      void readDetail();
    },
    accept: (order) => void send(order, calls.acceptOnlineOrder),
    setStatus: (order, status) => void send(order, (id) => calls.setOnlineOrderStatus(id, status)),
    ask(kind, order) {
      if (page.isOnline()) change({ asked: { kind, order } });
      else tell('error', OFFLINE);
    },
    closeQuestion: () => change({ asked: null }),
    async giveReason(reason) {
      const { asked } = view();
      if (!asked) return;
      const { kind, order } = asked;
      const done = onlineOrdersSaid('orderCancelled', { orderNo: order.orderNo ?? '' });
      const call = kind === 'reject' ? calls.rejectOnlineOrder : calls.cancelOnlineOrder;
      const close = () => view().asked === asked && change({ asked: null }); // leave a newer question open
      // The dialog closes as soon as the server has answered: reading the list again may take long.
      await send(order, (id) => call(id, reason).finally(close), kind === 'cancel' ? done : undefined);
      close();
    },
    take,
    async pause(pauseFor) {
      if (!page.isOnline()) return tell('error', OFFLINE);
      try {
        const now = await calls.getOnlineOrderSettings(); // the owner may have changed the settings meanwhile
        await calls.saveOnlineOrderSettings(pauseSettingsBody(now, pauseFor));
      } catch (error) {
        tell('error', onlineOrderRefusal(error, calls.serverNow()));
      }
      await readAgain(true);
    },
    async sendTestOrder() {
      if (!page.isOnline()) return tell('error', OFFLINE);
      try {
        await calls.sendTestOnlineOrder();
        tell('success', onlineOrdersSaid('testOrderSent'));
        poke(false);
        timers.setTimeout(() => void load(true), TEST_ARRIVES_MS);
      } catch (error) {
        tell('error', onlineOrderRefusal(error, calls.serverNow()));
      }
    },
    tell,
    forgetToast: () => change({ toast: null }),
  });
}
