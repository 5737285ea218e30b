// Orders from the shop's online store, which the server keeps. Who makes a bill of one holds it, so that no other counter bills it as well.

import type { Log } from '../../../contracts/log.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';
import type { ApiClient, ApiPath } from './apiClient.ts';

export type OnlineOrderCalls = ReturnType<typeof createOnlineOrderCalls>;

const DEVICE_KEY_LENGTH = 64;

export function createOnlineOrderCalls({ apiGet, apiPost }: ApiClient, store: Pick<PageStore, 'get'>, log: Log) {
  const pathOf = (id: number, rest = ''): ApiPath => `/v1/OnlineOrders/${id}${rest}`;
  const dataIn = ({ data }: JsonRecord): unknown => data ?? null;

  function lockBody(release: boolean) {
    const deviceKey = (store.get(StorageKey.CHANNEL_DEVICE_ID) ?? '').trim().slice(0, DEVICE_KEY_LENGTH);
    return { ...(deviceKey !== '' && { deviceKey }), release };
  }

  return Object.freeze({
    getOnlineOrder: async (id: number) => dataIn(await apiGet(pathOf(id))),
    /** Fails while somebody else holds it. */
    renewBillLock: async (id: number) => dataIn(await apiPost(pathOf(id, '/bill-lock'), lockBody(false))),
    /** Never fails: one that is not let go runs out on the server. */
    async releaseBillLock(id: number): Promise<void> {
      try {
        await apiPost(pathOf(id, '/bill-lock'), lockBody(true));
      } catch (error) {
        log('onlineOrder.lockNotReleased', { id, error: String(error) });
      }
    },
  });
}
