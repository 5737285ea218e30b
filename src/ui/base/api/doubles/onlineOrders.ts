// An online store in the page's memory, to try the inbox without a server. It is on while the page's storage holds "1" under
// `onlineOrders.mock`, starts with three orders, and takes and refuses the same steps as the server.

import type { BillBody } from '../../../../contracts/records.ts';
import { ApiErrorType } from '../../../../contracts/requests.ts';
import type { OnlineOrderLink } from '../../../../rules/shop/online/onlineOrder.ts';
import { type JsonRecord, numberOf, text, utcMsOf, utcStamp } from '../../../../rules/values.ts';
import { ApiError } from '../apiError.ts';

export interface OnlineOrdersMock {
  /** `path` is the part after "/v1/OnlineOrders". Returns the data of the answer; throws what the server would refuse. */
  ask(method: 'GET' | 'POST', path: string, given: JsonRecord): JsonRecord;
  /** What saving this bill does to its online order. */
  linkSale(bill: BillBody, canManage?: boolean): OnlineOrderLink;
}

export interface OnlineOrdersMockDeps {
  /** Epoch ms. */
  readonly now: () => number;
  /** The name of the signed-in user. */
  readonly user?: () => string;
}

interface Line {
  readonly productId: number;
  readonly title: string;
  readonly qty: number;
  readonly price: number;
}

interface Order {
  readonly id: number;
  readonly orderNo: number;
  readonly placedAt: number;
  readonly customerName: string;
  readonly phoneCc: string;
  readonly phoneLocal: string;
  readonly table: string;
  readonly note: string;
  readonly lines: readonly Line[];
  readonly isTest: boolean;
  statusId: number;
  handledBy: string | null;
  reasonCode: number | null;
  reasonNote: string;
  receiptNumber: string | null;
  billUuid: string | null;
  lock: { readonly user: string; readonly since: number } | null;
  readonly events: JsonRecord[];
}

const [WAITING, ACCEPTED, PREPARING, READY, BILLED, CANCELLED, REJECTED, EXPIRED] = [10, 20, 30, 40, 50, 80, 81, 82];
const NAMES = new Map([
  [WAITING, 'waiting'],
  [ACCEPTED, 'accepted'],
  [PREPARING, 'preparing'],
  [READY, 'ready'],
  [BILLED, 'billed'],
]);
const MINUTE_MS = 60_000;
const LOCK_MS = 15 * MINUTE_MS;
const ACCEPT_MS = 30 * MINUTE_MS;
const RENEW_SECONDS = 300;
const MANY_FROM_ONE = 5;
const BLOCK_REASON = 4;
const PAUSES = new Map([
  ['30m', 30 * MINUTE_MS],
  ['1h', 60 * MINUTE_MS],
]);

const MILK: Line = { productId: 1, title: 'Toned milk 1 L', qty: 2, price: 58 };
const BREAD: Line = { productId: 2, title: 'Brown bread', qty: 1, price: 50 };
const COFFEE: Line = { productId: 3, title: 'Filter coffee', qty: 1, price: 40 };

const money = (amount: number) => `₹${amount.toFixed(2)}`;
const isOpen = ({ statusId }: Order) => statusId >= ACCEPTED && statusId <= READY;

function refuse(reason: string, message: string, data: JsonRecord = {}): never {
  throw new ApiError(message, ApiErrorType.BUSINESS_ERROR, { reason, data });
}

export function createOnlineOrdersMock({ now, user = () => 'You' }: OnlineOrdersMockDeps): OnlineOrdersMock {
  const orders: Order[] = [];
  let settings: JsonRecord = {
    takeOrders: true,
    allowPickup: true,
    allowDineIn: true,
    allowDelivery: true,
    pauseMessage: '',
    blockedPhones: [],
    pauseFor: 'off',
    pausedUntilUtc: null,
    acceptMinutes: 30,
    serverReady: true,
    setUp: true,
  };

  function place(order: Partial<Order> & Pick<Order, 'customerName' | 'lines'>): Order {
    const placed: Order = {
      id: 101 + orders.length,
      orderNo: 21 + orders.length,
      placedAt: now(),
      phoneCc: '91',
      phoneLocal: '',
      table: '',
      note: '',
      isTest: false,
      statusId: WAITING,
      handledBy: null,
      reasonCode: null,
      reasonNote: '',
      receiptNumber: null,
      billUuid: null,
      lock: null,
      events: [],
      ...order,
    };
    orders.push(placed);
    return placed;
  }

  function move(order: Order, statusId: number): void {
    Object.assign(order, { statusId, handledBy: user() });
    order.events.push({ toStatusId: statusId, userName: user(), atLocal: utcStamp(now()) });
  }

  place({ customerName: 'Meera Nair', phoneLocal: '9845011276', note: 'Please ring twice.', lines: [MILK] });
  place({
    customerName: 'Omar Khan',
    phoneCc: '971',
    phoneLocal: '500000023',
    table: '4',
    placedAt: now() - 3 * MINUTE_MS,
    lines: [COFFEE, BREAD],
  });
  move(place({ customerName: 'Divya Rao', phoneLocal: '9886350021', lines: [MILK, BREAD, COFFEE] }), ACCEPTED);

  const isPaused = () =>
    settings.pauseFor !== 'off' && (settings.pausedUntilUtc === null || utcMsOf(settings.pausedUntilUtc) > now());
  const waiting = () => orders.filter(({ statusId }) => statusId === WAITING);
  const store = () => ({
    paused: isPaused(),
    pausedUntilUtc: isPaused() ? settings.pausedUntilUtc : null,
    manyFromOneSource: [...Map.groupBy(waiting(), ({ phoneLocal }) => phoneLocal).values()].some(
      ({ length }) => length >= MANY_FROM_ONE,
    ),
    serverTimeUtc: utcStamp(now()),
  });

  /** The lock of another user, unless it has run out. */
  const otherLock = ({ lock }: Order) => (lock && lock.user !== user() && now() - lock.since < LOCK_MS ? lock : null);
  const holderOf = ({ user: name, since }: NonNullable<Order['lock']>) => ({
    name,
    minutesAgo: Math.floor((now() - since) / MINUTE_MS),
  });
  function refuseWhileBilled(order: Order): void {
    const lock = otherLock(order);
    if (!lock) return;
    const billingBy = holderOf(lock);
    const words = `Being billed by ${billingBy.name} (${billingBy.minutesAgo} min ago). Try again when they finish.`;
    refuse('beingBilled', words, { billingBy });
  }

  function row(order: Order): JsonRecord {
    const { lines, phoneCc, phoneLocal, lock, placedAt, events: _events, billUuid, ...fields } = order;
    const total = money(lines.reduce((sum, { qty, price }) => sum + qty * price, 0));
    return {
      ...fields,
      orderTypeId: fields.table === '' ? 1 : 2,
      phone: phoneCc + phoneLocal,
      itemCount: lines.length,
      itemsTotalDisplay: total,
      placedAtLocal: utcStamp(placedAt).slice(11, 16),
      expiresAtUtc: fields.statusId === WAITING ? utcStamp(placedAt + ACCEPT_MS) : null,
      billingBy: lock && holderOf(lock),
      notBilled: isOpen(order) && billUuid === null,
    };
  }
  const customerOf = ({ customerName: name, phoneCc, phoneLocal }: Order) => ({ name, phoneCc, phoneLocal, customerId: null });
  const detail = (order: Order): JsonRecord => ({
    ...row(order),
    customer: customerOf(order),
    serverTimeUtc: utcStamp(now()),
    items: order.lines.map(({ productId, title, qty, price }) => {
      return { productId, title, qty, unitPriceDisplay: money(price), lineTotalDisplay: money(price * qty), available: true };
    }),
    events: order.events,
  });

  function step(order: Order, from: readonly number[], statusId: number): JsonRecord {
    if (!from.includes(order.statusId)) {
      if (order.statusId === EXPIRED) refuse('expired', 'This order expired');
      refuse('alreadyHandled', 'Already handled', { handledBy: order.handledBy });
    }
    move(order, statusId);
    return detail(order);
  }

  function cancel(order: Order, given: JsonRecord): JsonRecord {
    if (order.statusId === CANCELLED) return { alreadyDone: true };
    if (order.billUuid !== null) refuse('alreadyHandled', 'Already billed', { handledBy: order.handledBy });
    refuseWhileBilled(order);
    Object.assign(order, { reasonCode: numberOf(given.reasonCode), reasonNote: text(given.note) ?? '' });
    const done = step(order, [ACCEPTED, PREPARING, READY], CANCELLED);
    order.lock = null;
    return done;
  }

  function hold(order: Order): void {
    if (order.statusId === BILLED) refuse('alreadyHandled', 'Already billed', { handledBy: order.handledBy });
    if (!isOpen(order)) refuse('badStep', 'This step is not possible now');
    refuseWhileBilled(order);
    order.lock = { user: user(), since: order.lock?.user === user() ? order.lock.since : now() };
  }

  const steps: Readonly<Record<string, (order: Order, given: JsonRecord) => JsonRecord>> = {
    accept: (order) => step(order, [WAITING], ACCEPTED),
    reject(order, given) {
      const done = step(order, [WAITING], REJECTED);
      Object.assign(order, { reasonCode: numberOf(given.reasonCode), reasonNote: text(given.note) ?? '' });
      if (order.reasonCode === BLOCK_REASON && given.block === true) {
        settings = { ...settings, blockedPhones: [settings.blockedPhones, order.phoneLocal].flat() };
      }
      return done;
    },
    status(order, { status }) {
      if (status === 'Preparing' && order.statusId === ACCEPTED) return step(order, [ACCEPTED], PREPARING);
      if (status === 'Ready' && [ACCEPTED, PREPARING].includes(order.statusId)) return step(order, [ACCEPTED, PREPARING], READY);
      return refuse('badStep', 'This step is not possible now');
    },
    cancel,
    cart(order) {
      hold(order);
      const { id, orderNo, lines, table, note } = order;
      return {
        onlineOrderId: id,
        orderNo,
        lines: lines.map(({ productId, qty }) => ({ productId, qty })),
        customer: customerOf(order),
        note: [`Online #${orderNo}`, table && `Table ${table}`, note].filter(Boolean).join(' · '),
      };
    },
    'bill-lock'(order, { release }) {
      if (release === true) {
        const released = order.lock?.user === user();
        if (released) order.lock = null;
        return { released };
      }
      hold(order);
      return { held: true, lockUntilUtc: utcStamp(now() + LOCK_MS), renewSeconds: RENEW_SECONDS };
    },
  };

  function list({ tab }: JsonRecord): JsonRecord {
    const isListed = ({ statusId }: Order) =>
      tab === 'completed' ? statusId === BILLED : tab === 'cancelled' ? statusId >= CANCELLED : statusId <= READY;
    const countOf = (status: number) => orders.filter(({ statusId }) => statusId === status).length;
    const counts = Object.fromEntries([...NAMES].map(([status, name]) => [name, countOf(status)]));
    const cancelled = orders.filter(({ statusId }) => statusId >= CANCELLED).length;
    return { ...store(), counts: { ...counts, cancelled }, orders: orders.filter(isListed).reverse().map(row) };
  }

  function save(given: JsonRecord): void {
    const pauseFor = text(given.pauseFor) ?? settings.pauseFor;
    const rest = PAUSES.get(String(pauseFor));
    settings = { ...settings, ...given, pauseFor, pausedUntilUtc: rest === undefined ? null : utcStamp(now() + rest) };
  }

  return Object.freeze<OnlineOrdersMock>({
    ask(method, path, given) {
      const [first = '', name = ''] = path.split('/').filter(Boolean);
      if (first === '') return list(given);
      if (first === 'Count') {
        return {
          ...store(),
          waiting: waiting().length,
          open: orders.filter(isOpen).length,
          latestId: 100 + orders.length,
          setUp: true,
        };
      }
      if (first === 'settings') {
        if (method === 'POST') save(given);
        return { ...settings, isPaused: isPaused() };
      }
      if (first === 'test') return detail(place({ customerName: 'Test order', lines: [MILK], isTest: true }));
      const order = orders.find(({ id }) => String(id) === first) ?? refuse('notFound', 'This order was not found');
      if (name === '') return detail(order);
      const take = Object.hasOwn(steps, name) ? steps[name] : undefined;
      return take ? take(order, given) : refuse('notFound', 'This order was not found');
    },
    linkSale({ onlineOrderId, uuid, receiptNumber }, canManage = true) {
      const order = orders.find(({ id }) => id === Number(onlineOrderId));
      if (!order) return 'notFound';
      if (order.billUuid !== null) return order.billUuid === uuid ? 'linked' : 'alreadyBilled';
      if (!canManage) return 'noPermission';
      if (!isOpen(order)) return 'alreadyClosed';
      Object.assign(order, { billUuid: String(uuid), receiptNumber: String(receiptNumber), lock: null });
      move(order, BILLED);
      return 'linked';
    },
  });
}
