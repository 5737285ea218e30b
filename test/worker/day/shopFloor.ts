// Where the day takes place: the till with its line, the lots that decide what happens next, and the story so far, which every failure
// tells.

import { expect } from 'vitest';
import { GROCERY_ID, KIOSK_ID } from '../../../sandbox/demo/people.ts';
import { type BillMaker, createBillMaker } from '../../../sandbox/testTill.ts';
import { RpcEvent, RpcType } from '../../../src/core/rpc.ts';
import { isRecord, type JsonRecord, numberOf, parseRecord, recordsOf, utcText } from '../../../src/rules/values.ts';
import { lotsOf } from '../../support/lots.ts';
import type { WorkerTill } from '../workerTill.ts';
import { type CustomerBook, moveStock, type Place } from './shopBooks.ts';

export const PRODUCTS: Readonly<Record<number, readonly string[]>> = {
  [GROCERY_ID]: ['curd', 'buttermilk', 'basmati'],
  [KIOSK_ID]: ['laban', 'karak', 'dates'],
};
export const LIMIT_MS = 30_000;
const STORY = 25; // deeds

export interface ShopFloor {
  readonly till: WorkerTill;
  /** From 0 to 1. */
  lot(): number;
  below(count: number): number;
  pick<T>(from: readonly T[]): T;
  tell(deed: string): void;
  story(what: string): string;
  /** As the pages stamp their records. */
  now(): string;
  isOnline: boolean;
  lastCustomer: CustomerBook | null;

  ask(method: string, url: string, data?: JsonRecord): Promise<JsonRecord>;
  save(method: string, url: string, data: JsonRecord): Promise<JsonRecord>;
  /** The same user on another device. */
  elsewhere(at: Place, method: string, path: string, body?: JsonRecord): Promise<JsonRecord>;
  billOf(at: Place, sale: Parameters<BillMaker>[1]): JsonRecord;
  enterBill(at: Place, bill: JsonRecord): void;

  /** Gives the time from which on what is pulled is of this business. */
  signIn(at: Place): Promise<number>;
  pulledSince(ms: number): Promise<void>;
  /** Line on, nothing broken, everything uploaded. */
  becomeQuiet(): Promise<void>;
}

export function createShopFloor(till: WorkerTill, seed: number): ShopFloor {
  const lot = lotsOf(seed);
  const makers = new Map([GROCERY_ID, KIOSK_ID].map((id) => [id, createBillMaker(till.clock.now(), id)]));
  const told: string[] = [];
  let bills = 0;

  const floor: ShopFloor = {
    till,
    lot,
    below: (count) => Math.floor(lot() * count),
    pick: (from) => from[floor.below(from.length)]!,
    tell: (deed) => void told.push(deed),
    story: (what) => `${what}, seed ${seed}, after: ${told.slice(-STORY).join(' · ')}`,
    now: () => utcText(till.clock.now()),
    isOnline: true,
    lastCustomer: null,

    async ask(method, url, data) {
      const reply = await till.ask(method, url, data);
      if (!reply.ok) throw new Error(floor.story(`${method} ${url}: ${JSON.stringify(reply.error)}`));
      return parseRecord(reply.data);
    },
    async save(method, url, data) {
      const reply = await floor.ask(method, url, data);
      if (String(reply.code) !== '0') throw new Error(floor.story(`${method} ${url}: ${JSON.stringify(reply)}`));
      return reply;
    },
    async elsewhere({ userId, businessId }, method, path, body = {}) {
      return parseRecord(await till.cloud.steer('POST', '/change', { userId, businessId, method, path, body }));
    },
    billOf({ businessId, shift }, sale) {
      bills += 1;
      const lines = Array.from(
        { length: 1 + floor.below(2) },
        () => [floor.pick(PRODUCTS[businessId]!), 1 + floor.below(3)] as const,
      );
      const receiptNumber = `${seed}-${bills}`;
      return makers.get(businessId)!(lines, { at: till.clock.now(), receiptNumber, shiftUuid: shift?.uuid ?? null, ...sale });
    },
    enterBill(at, bill) {
      at.books.bills.set(String(bill.uuid), numberOf(bill.netPrice));
      at.shift?.sold(bill);
      moveStock(at.books, bill, -1);
    },

    async signIn({ email, businessId }) {
      const startedAt = till.clock.now();
      const reply = await till.signIn(email);
      expect(reply, floor.story('sign-in')).toMatchObject({ ok: true });
      const { detail } = parseRecord(reply.ok ? reply.data : null);
      const selected = recordsOf(parseRecord(detail).listBusiness).find((business) => business.selected);
      if (selected?.businessId === businessId) return startedAt;
      const switchedAt = till.clock.now();
      await floor.save('POST', '/v1/Business/Switch', { businessId, channelDeviceId: 'till-1' });
      return switchedAt;
    },
    pulledSince: (ms) =>
      till.until(
        () =>
          till
            .payloadsOf(RpcEvent.Pull)
            .some((pull) => isRecord(pull) && pull.kind === 'full' && pull.result === 'done' && numberOf(pull.lastFull) >= ms),
        LIMIT_MS,
      ),
    async becomeQuiet() {
      floor.tell('quiet');
      floor.isOnline = true;
      await till.cloud.steer('DELETE', '/faults');
      const end = Date.now() + LIMIT_MS;
      while ((await till.call(RpcType.UnsentCount)) !== 0) {
        if (Date.now() > end) throw new Error(floor.story(`not uploaded: ${JSON.stringify(till.status())}`));
        await till.call(RpcType.SyncNow);
      }
    },
  };
  return floor;
}
