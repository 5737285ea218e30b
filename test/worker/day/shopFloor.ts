// What the steps of the random shop day share: two tills with one line, random numbers from a seed, and the list of all steps so far,
// which each failure prints.

import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from 'vitest';
import { GROCERY_ID, KIOSK_ID } from '../../../sandbox/demo/people.ts';
import { type BillMaker, createBillMaker } from '../../../sandbox/testTill.ts';
import { EntityType, OutboxStatus } from '../../../src/contracts/outbox.ts';
import type { RouterReply } from '../../../src/contracts/requests.ts';
import { SyncProblemsUrl } from '../../../src/contracts/syncProblems.ts';
import { ConnectivityState } from '../../../src/core/net/reachability.ts';
import { RpcErrorCode, RpcEvent, RpcType } from '../../../src/core/rpc.ts';
import { isRecord, type JsonRecord, numberOf, parseRecord, recordsOf, utcStamp } from '../../../src/rules/values.ts';
import { lotsOf } from '../../support/lots.ts';
import { openWorkerTill, type WorkerTill } from '../workerTill.ts';
import type { Place } from './shopBooks.ts';

export const PRODUCTS: Readonly<Record<number, readonly string[]>> = {
  [GROCERY_ID]: ['curd', 'buttermilk', 'basmati'],
  [KIOSK_ID]: ['laban', 'karak', 'dates'],
};
export const LIMIT_MS = 30_000;
export const NEXT_SECOND_MS = 60; // a second on the tills' fast clocks: money counts in the register that was open in its second
const LOOK_EVERY_MS = 20;
const NOTICES_LINE_MS = 3_000;
const STEPS = 10_000; // more than any day has
/** These never wait for a refused record, so that no refusal keeps cash out of the drawer's sum. */
const NEVER_HANG: ReadonlySet<unknown> = new Set([EntityType.Shift, EntityType.Cash]);
const MOST_DEATHS = 4; // after the sixth within ten minutes, a worker isn't started again
const DEATHS_COUNT_MS = 11 * 60_000;

export interface ShopFloor {
  readonly tills: readonly WorkerTill[];
  /** Each step has random numbers of its own, so that leaving out one step doesn't change the others. */
  beginStep(step: number): void;
  /** A random number from 0 to 1. */
  lot(): number;
  below(count: number): number;
  pick<T>(from: readonly T[]): T;
  tell(deed: string): void;
  story(what: string): string;
  /** The tills' time, in the form in which pages stamp their records. */
  now(): string;

  isOnline: boolean;
  /** Faults that were set before may still make requests fail. */
  isSpoilt: boolean;
  /** Another device has deleted a customer: what waited for him may need "Retry". */
  hasDeleted: boolean;
  /** The server has refused a record, which may need "Retry" once everything is uploaded that doesn't depend on it. */
  hasRefused: boolean;
  atWork: readonly Place[];
  /** False when the other till works in the same business: neither knows what the other has just done. */
  isAlone(at: Place): boolean;

  /** Sends a request as a page does. */
  request(at: Place, method: string, url: string, data?: JsonRecord): Promise<RouterReply>;
  ask(at: Place, method: string, url: string, data?: JsonRecord): Promise<JsonRecord>;
  save(at: Place, method: string, url: string, data: JsonRecord): Promise<JsonRecord>;
  /** Sends a request as the same user on another device. */
  elsewhere(at: Place, method: string, path: string, body?: JsonRecord): Promise<JsonRecord>;
  /** The record as the cloud has it; null when it has none. */
  onCloud(kind: string, uuid: unknown): Promise<JsonRecord | null>;
  billOf(at: Place, sale: Parameters<BillMaker>[1]): JsonRecord;

  changeLine(): Promise<void>;
  /** Returns the time from which on all pulls are of this business. */
  signIn(at: Place): Promise<number>;
  pulledSince(at: Place, ms: number): Promise<void>;
  /** False when the worker has died too often lately. */
  die(at: Place): Promise<boolean>;
  /** Restores the line, removes all faults and waits until everything is uploaded. */
  becomeQuiet(): Promise<void>;
  close(): Promise<void>;
}

/** Repeats a call that a dying worker has left unanswered. */
async function overDeaths<T>(ask: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await ask();
    } catch (error) {
      if (!(error instanceof Error && 'code' in error && error.code === RpcErrorCode.Closed)) throw error;
    }
  }
}

export async function openShopFloor(seed: number): Promise<ShopFloor> {
  const first = await openWorkerTill();
  const { cloud, time, clock } = first;
  const second = await openWorkerTill({ cloud, time, device: 'till-2' });
  const tills = [first, second];
  const makers = new Map([GROCERY_ID, KIOSK_ID].map((id) => [id, createBillMaker(clock.now(), id)]));
  const deaths = new Map<WorkerTill, number[]>();
  const told: string[] = [];
  let lot = lotsOf(seed);
  let bills = 0;

  async function uploadAll(at: Place): Promise<void> {
    const { till } = at;
    const end = Date.now() + LIMIT_MS;
    let hasLooked = false;
    while ((await overDeaths(() => till.call(RpcType.UnsentCount))) !== 0) {
      const hasProblem = numberOf(till.status()?.conflicts) > 0;
      const problems = hasProblem || Date.now() > end ? await floor.ask(at, 'GET', SyncProblemsUrl.List) : {};
      const isRefused = recordsOf(problems.items).some(({ status }) => status === OutboxStatus.Conflict); // the status may lag behind a discard
      if (Date.now() > end || (isRefused && !floor.hasDeleted && !floor.hasRefused)) {
        throw new Error(floor.story(`not uploaded: ${JSON.stringify(till.status())} ${JSON.stringify(problems)}`));
      }
      const isAllElseUp = recordsOf(problems.items).every(
        ({ status, waitsFor, entityType }) =>
          status === OutboxStatus.Conflict || (waitsFor !== null && !NEVER_HANG.has(entityType)),
      );
      if (hasProblem && !hasLooked && floor.hasDeleted) await floor.pulledSince(at, await floor.signIn(at)); // brings deletions from elsewhere
      if (hasProblem && (floor.hasDeleted || isAllElseUp)) {
        await floor.ask(at, 'POST', SyncProblemsUrl.Retry, {});
      }
      hasLooked ||= hasProblem;
      await overDeaths(() => till.call(RpcType.SyncNow));
      await sleep(LOOK_EVERY_MS);
    }
  }

  /** Waits until the till knows that it is online: with nothing to upload it notices late. A new worker reports only its sync status. */
  async function seesLine({ till }: Place): Promise<void> {
    const isOnline = () => {
      const told = till.events.findLast(({ type }) => type === RpcEvent.Connectivity || type === RpcEvent.Sync);
      const { connectivity, state } = parseRecord(told?.payload);
      return (connectivity ?? state) === ConnectivityState.Online;
    };
    await till.until(isOnline, NOTICES_LINE_MS).catch(() => undefined); // the checks that follow will tell
  }

  const floor: ShopFloor = {
    tills,
    beginStep(step) {
      lot = lotsOf(seed * STEPS + step);
    },
    lot: () => lot(),
    below: (count) => Math.floor(lot() * count),
    pick: (from) => from[floor.below(from.length)]!,
    tell: (deed) => void told.push(deed),
    story: (what) => `${what}, seed ${seed}, after: ${told.join(' · ')}`,
    now: () => utcStamp(clock.now()),
    isOnline: true,
    isSpoilt: false,
    hasDeleted: false,
    hasRefused: false,
    atWork: [],
    isAlone: (at) => floor.atWork.every((other) => other === at || other.books !== at.books),

    request: ({ till }, method, url, data) => overDeaths(() => till.ask(method, url, data)),
    async ask(at, method, url, data) {
      const reply = await floor.request(at, method, url, data);
      if (!reply.ok) throw new Error(floor.story(`${method} ${url}: ${JSON.stringify(reply.error)}`));
      return parseRecord(reply.data);
    },
    async save(at, method, url, data) {
      const reply = await floor.ask(at, method, url, data);
      if (String(reply.code) !== '0') throw new Error(floor.story(`${method} ${url}: ${JSON.stringify(reply)}`));
      return reply;
    },
    async elsewhere({ userId, businessId }, method, path, body = {}) {
      return parseRecord(await cloud.steer('POST', '/change', { userId, businessId, method, path, body }));
    },
    onCloud: (kind, uuid) => first.onCloud(kind, String(uuid)),
    billOf({ businessId, shift }, sale) {
      bills += 1;
      const lines = Array.from(
        { length: 1 + floor.below(2) },
        () => [floor.pick(PRODUCTS[businessId]!), 1 + floor.below(3)] as const,
      );
      const receiptNumber = `${seed}-${bills}`;
      return makers.get(businessId)!(lines, { at: clock.now(), receiptNumber, shiftUuid: shift?.uuid ?? null, ...sale });
    },

    async changeLine() {
      floor.isOnline = !floor.isOnline;
      floor.tell(floor.isOnline ? 'line back' : 'line gone');
      await (floor.isOnline ? cloud.steer('DELETE', '/faults') : cloud.steer('POST', '/faults', { do: { kind: 'offline' } }));
      floor.isSpoilt = true; // a till takes a moment to notice that the line is back
    },
    async signIn({ till, email, businessId }) {
      const startedAt = clock.now();
      const reply = await till.signIn(email);
      expect(reply, floor.story('sign-in')).toMatchObject({ ok: true });
      const { detail } = parseRecord(reply.ok ? reply.data : null);
      const selected = recordsOf(parseRecord(detail).listBusiness).find((business) => business.selected);
      if (selected?.businessId === businessId) return startedAt;
      const switchedAt = clock.now();
      const device = till === first ? 'till-1' : 'till-2';
      const switched = await till.ask('POST', '/v1/Business/Switch', { businessId, channelDeviceId: device });
      expect(switched, floor.story('switch')).toMatchObject({ ok: true, data: { code: '0' } });
      return switchedAt;
    },
    pulledSince: ({ till }, ms) =>
      till.until(
        () =>
          till
            .payloadsOf(RpcEvent.Pull)
            .some((pull) => isRecord(pull) && pull.kind === 'full' && pull.result === 'done' && numberOf(pull.lastFull) >= ms),
        LIMIT_MS,
      ),
    async die({ till }) {
      const lately = (deaths.get(till) ?? []).filter((ms) => ms > clock.now() - DEATHS_COUNT_MS);
      if (lately.length >= MOST_DEATHS) return false;
      deaths.set(till, [...lately, clock.now()]);
      await till.kill();
      return true;
    },
    async becomeQuiet() {
      floor.tell('quiet');
      floor.isOnline = true;
      floor.isSpoilt = false;
      await cloud.steer('DELETE', '/faults');
      await Promise.all(floor.atWork.map(uploadAll));
      floor.hasRefused = false;
      await Promise.all(floor.atWork.map(seesLine));
    },
    async close() {
      await second.close();
      await first.close();
    },
  };
  return floor;
}
