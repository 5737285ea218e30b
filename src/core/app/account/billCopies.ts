// Keeps the shop's recent bills from the server on this computer, so that a bill of another counter can be opened and refunded
// without the internet. They come with a pull of their own, and from every stored reply that contains bills.

import type { SessionLostReason } from '../../../contracts/session.ts';
import { isRecord } from '../../../rules/values.ts';
import type { ReplyStore } from '../../db/cacheStore.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { parseCacheKey } from '../../sync/cacheRefresher.ts';
import { createServerReceiptStore, type ServerReceiptStore } from '../../sync/receipts/receiptStore.ts';
import { createRecentBillsPull, type RecentBillsPull } from '../../sync/receipts/recentBills.ts';
import type { AccountBase } from './accountBase.ts';
import type { Uploads } from './uploads.ts';

export interface BillCopiesDeps {
  readonly base: AccountBase;
  readonly uploads: Uploads;
  readonly onSessionLost: (reason: SessionLostReason) => void;
  readonly isStopped: () => boolean;
}

export interface BillCopies {
  readonly serverReceipts: ServerReceiptStore;
  readonly recentBills: RecentBillsPull;
  /** The reply cache; bills in a stored reply are copied too. */
  readonly cache: ReplyStore;
}

const BILLS_WITH_LINES = '/v3/sales/order/listpl';
const BILLS_WITHOUT_LINES = '/v3/sales/order/listpm';

export function createBillCopies({ base, uploads, onSessionLost, isStopped }: BillCopiesDeps): BillCopies {
  const { driver, repos, clock, log, holder, turn, businessDate } = base;
  const serverReceipts = createServerReceiptStore({ driver, repos, log });
  const recentBills = createRecentBillsPull({
    transport: uploads.transport,
    store: serverReceipts,
    getSession: holder.get,
    clock,
    toBusinessDate: businessDate,
    backoff: uploads.engine.serverBackoff,
    onSessionLost,
    pause: turn,
    log,
  });

  function noteCachedReply(key: string, reply: unknown): void {
    const parsed = parseCacheKey(key);
    if (!parsed) return;
    const { businessId } = parsed;
    const path = parsed.path.toLowerCase();
    if (path === BILLS_WITH_LINES) {
      const isSuccess = isRecord(reply) && String(reply.code) === '0';
      if (!isSuccess || !Array.isArray(reply.data) || reply.data.length === 0) return;
      const still = () => !isStopped() && holder.get()?.businessId === businessId;
      serverReceipts.saveChunked(reply.data, businessId, { pause: turn, still }).catch(noteLoss); // the next reply brings them again
    } else if (path === BILLS_WITHOUT_LINES) {
      recentBills.run();
    } else {
      serverReceipts.saveReply(path, reply, businessId); // at once: the refund screen that opens a bill needs its newest lines
    }
  }

  return Object.freeze({
    serverReceipts,
    recentBills,
    cache: Object.freeze({
      ...repos.cache,
      put(key: string, reply: unknown, at: number) {
        repos.cache.put(key, reply, at);
        quietly(() => noteCachedReply(key, reply)); // the screen gets its reply even if the copy fails
      },
    }),
  });
}
