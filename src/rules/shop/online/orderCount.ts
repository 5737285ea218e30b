// How many online orders wait, as the server tells it every few seconds.

import { type JsonRecord, numberOf, text } from '../../values.ts';

export interface OrderCount {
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
  /** Many orders come from one place: somebody plays with the store. */
  readonly sourceAlert: boolean;
}

export const readOrderCount = (told: JsonRecord): OrderCount => ({
  waiting: Math.max(0, numberOf(told.waiting)),
  open: Math.max(0, numberOf(told.open)),
  latestId: numberOf(told.latestId),
  paused: Boolean(told.paused),
  pausedUntilUtc: text(told.pausedUntilUtc),
  setUp: told.setUp == null ? null : told.setUp !== false,
  sourceAlert: Boolean(told.manyFromOneSource ?? told.sourceAlert),
});
