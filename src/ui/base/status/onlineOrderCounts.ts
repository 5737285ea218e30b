// How many online orders wait. Whoever watches them writes it here; menus and billing screens show it.

import { isRecord, numberOf, text } from '../../../rules/values.ts';
import { createView, type Shown } from '../desk.ts';

export interface OnlineOrderCounts {
  /** False: nobody watches them, so the rest says nothing. */
  readonly active: boolean;
  /** Not answered yet. */
  readonly waiting: number;
  /** All that are not finished. */
  readonly open: number;
  /** A higher one is a new order. */
  readonly latestId: number;
  /** The shop takes no orders for the moment. */
  readonly paused: boolean;
  readonly pausedUntilUtc: string | null;
  /** Null until it is known whether the shop has an online store. */
  readonly setUp: boolean | null;
  /** False: customers don't see the store; null until that is known. */
  readonly published: boolean | null;
  /** Many orders come from one place: somebody plays with the store. */
  readonly sourceAlert: boolean;
  readonly serverTimeUtc: string | null;
  /** Where they find it; empty without an address. */
  readonly storeUrl: string;
}

export interface OnlineOrderCountStore extends Shown<OnlineOrderCounts> {
  /** Tells nobody when nothing has changed. */
  set(part: Partial<OnlineOrderCounts>): void;
  /** At a sign-out or in another shop. */
  reset(): void;
}

const NOTHING_KNOWN: OnlineOrderCounts = Object.freeze({
  active: false,
  waiting: 0,
  open: 0,
  latestId: 0,
  paused: false,
  pausedUntilUtc: null,
  setUp: null,
  sourceAlert: false,
  serverTimeUtc: null,
  published: null,
  storeUrl: '',
});

export function createOnlineOrderCountStore(): OnlineOrderCountStore {
  const { view, subscribe, change } = createView<OnlineOrderCounts>(NOTHING_KNOWN);
  return Object.freeze<OnlineOrderCountStore>({
    view,
    subscribe,
    set(part) {
      const known = view();
      if (JSON.stringify({ ...known, ...part }) !== JSON.stringify(known)) change(part);
    },
    reset: () => change(NOTHING_KNOWN),
  });
}

/** The server's answer, of any of its versions. */
export function normaliseOrderCount(reply: unknown): Omit<OnlineOrderCounts, 'active' | 'published' | 'storeUrl'> {
  const told = isRecord(reply) ? reply : {};
  return {
    waiting: Math.max(0, numberOf(told.waiting)),
    open: Math.max(0, numberOf(told.open)),
    latestId: numberOf(told.latestId),
    paused: Boolean(told.paused),
    pausedUntilUtc: text(told.pausedUntilUtc),
    setUp: told.setUp == null ? null : told.setUp !== false,
    sourceAlert: Boolean(told.manyFromOneSource ?? told.sourceAlert),
    serverTimeUtc: text(told.serverTimeUtc),
  };
}
