// Orders from the shop's online store, which the server keeps. A counter that bills an order locks it against all other counters.

import type { Clock } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import type { BillBody } from '../../../contracts/records.ts';
import { type IntakeSettings, readIntakeSettings } from '../../../rules/shop/online/intakeRecord.ts';
import type { OnlineOrderLink } from '../../../rules/shop/online/onlineOrder.ts';
import {
  type OnlineOrderDetail,
  type OnlineOrderList,
  type OrderToBill,
  readOnlineOrderDetail,
  readOnlineOrderList,
  readOrderToBill,
} from '../../../rules/shop/online/onlineOrderRecord.ts';
import { type OrderCount, readOrderCount } from '../../../rules/shop/online/orderCount.ts';
import { isRecord, type JsonRecord, numberOf, utcMsOf } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';
import type { ApiClient, ApiParams, ApiPath } from './apiClient.ts';
import type { OnlineOrdersMock } from './doubles/onlineOrders.ts';

export type OnlineOrderCalls = ReturnType<typeof createOnlineOrderCalls>;

const ORDERS = '/v1/OnlineOrders';
const MOCK_KEY = 'onlineOrders.mock';
const DEVICE_KEY_LENGTH = 64;

/** The orders to list: open ones come all at once, completed and cancelled ones by a range of days. */
export interface OnlineOrderQuery {
  readonly tab: 'open' | 'completed' | 'cancelled';
  readonly from?: string;
  readonly to?: string;
  /** From 1. */
  readonly page?: number;
}

export interface OnlineOrderCallsDeps {
  readonly api: ApiClient;
  readonly store: Pick<PageStore, 'get'>;
  readonly clock: Pick<Clock, 'now'>;
  readonly log: Log;
}

export function createOnlineOrderCalls({ api, store, clock, log }: OnlineOrderCallsDeps) {
  let double: Promise<OnlineOrdersMock> | null = null; // null while the inbox uses the real server
  const pathOf = (id: number, rest = ''): ApiPath => `${ORDERS}/${id}${rest}`;
  const dataIn = ({ data }: JsonRecord) => (isRecord(data) ? data : null);
  let clockOffset = 0; // ms by which the server is ahead of this computer
  const serverNow = () => clock.now() + clockOffset;
  const held = new Set<number>(); // orders that the server may hold locked for this counter

  function openDouble(): Promise<OnlineOrdersMock> | null {
    if (store.get(MOCK_KEY) !== '1') return null;
    double ??= import('./doubles/onlineOrders.ts').then(({ createOnlineOrdersMock }) => createOnlineOrdersMock(clock));
    return double;
  }

  async function get(path: ApiPath, params?: ApiParams): Promise<JsonRecord | null> {
    const mock = await openDouble();
    return mock ? mock.ask('GET', path.slice(ORDERS.length), { ...params }) : dataIn(await api.apiGet(path, params));
  }
  async function post(path: ApiPath, body: object = {}): Promise<JsonRecord | null> {
    const mock = await openDouble();
    return mock ? mock.ask('POST', path.slice(ORDERS.length), { ...body }) : dataIn(await api.apiPost(path, body));
  }

  /** Identifies this computer as the owner of a lock, whichever window took it. */
  function deviceKey() {
    const key = (store.get(StorageKey.CHANNEL_DEVICE_ID) ?? '').trim().slice(0, DEVICE_KEY_LENGTH);
    return key === '' ? {} : { deviceKey: key };
  }
  const billLockBody = (release: boolean) => ({ ...deviceKey(), release });

  async function releaseBillLock(id: number): Promise<void> {
    try {
      await post(pathOf(id, '/bill-lock'), billLockBody(true));
    } catch (error) {
      log('onlineOrder.lockNotReleased', { id, error: String(error) });
    }
    held.delete(id);
  }

  return Object.freeze({
    /** Epoch ms on the server's clock, by which orders expire: a till's own clock may be minutes off. */
    serverNow,
    /** Null when the answer holds no count. */
    async fetchOnlineOrderCount(): Promise<OrderCount | null> {
      const count = await get('/v1/OnlineOrders/Count');
      return count && readOrderCount(count);
    },
    async listOnlineOrders(query: OnlineOrderQuery): Promise<OnlineOrderList> {
      const list = (await get('/v1/OnlineOrders', { ...query })) ?? {};
      const serverMs = utcMsOf(list.serverTimeUtc);
      clockOffset = serverMs && serverMs - clock.now();
      return readOnlineOrderList(list, serverNow());
    },
    /** Null when the answer holds no order. */
    getOnlineOrder: async (id: number): Promise<OnlineOrderDetail | null> =>
      readOnlineOrderDetail(await get(pathOf(id)), serverNow()),
    acceptOnlineOrder: (id: number) => post(pathOf(id, '/accept')),
    rejectOnlineOrder: (id: number, reason: object) => post(pathOf(id, '/reject'), reason),
    setOnlineOrderStatus: (id: number, status: 'Preparing' | 'Ready') => post(pathOf(id, '/status'), { status }),
    cancelOnlineOrder: (id: number, reason: object) => post(pathOf(id, '/cancel'), { ...reason, ...deviceKey() }),
    /** The lines for the bill. From this call on, the order is locked for this counter. */
    async getOnlineOrderCart(id: number): Promise<OrderToBill> {
      held.add(id);
      return readOrderToBill((await get(pathOf(id, '/cart'), deviceKey())) ?? {}, serverNow());
    },
    /** Null when the answer holds no settings. */
    async getOnlineOrderSettings(): Promise<IntakeSettings | null> {
      const settings = await get('/v1/OnlineOrders/settings');
      return settings && readIntakeSettings(settings);
    },
    saveOnlineOrderSettings: (settings: object) => post('/v1/OnlineOrders/settings', settings),
    /** Creates an order that shows how orders arrive; it is never paid. */
    sendTestOnlineOrder: () => post('/v1/OnlineOrders/test'),
    /** Throws while somebody else holds the lock. Returns the seconds until the next renewal is due; null when the server doesn't say. */
    async renewBillLock(id: number): Promise<number | null> {
      held.add(id);
      const lock = await post(pathOf(id, '/bill-lock'), billLockBody(false));
      return numberOf(lock?.renewSeconds) || null;
    },
    /** Never throws: a lock that could not be released runs out on the server. */
    releaseBillLock,
    /** Called before a sign-out: afterwards the locks can't be released, and the next cashier could not bill these orders. Never throws. */
    releaseAllBillLocks: () => Promise.all([...held].map(releaseBillLock)),
    /** Called when the order's bill is saved: the lock is never released after that. */
    keepBillLock: (id: number) => void held.delete(id),
    /** Null unless the inbox is tried without a server. */
    linkSaleInDouble: async (bill: BillBody): Promise<OnlineOrderLink | null> => (await openDouble())?.linkSale(bill) ?? null,
    /** While the page closes: nobody waits for the answer. */
    releaseBillLockOnLeave: (id: number) =>
      store.get(MOCK_KEY) !== '1' && api.apiPostKeepalive(pathOf(id, '/bill-lock'), billLockBody(true)),
  });
}
