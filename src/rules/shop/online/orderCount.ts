// How many online orders wait, as the server tells it every few seconds.

import { type JsonRecord, numberOf, text } from '../../values.ts';

export const readOrderCount = (told: JsonRecord) => ({
  /** Not answered yet. */
  waiting: Math.max(0, numberOf(told.waiting)),
  /** All that are not finished. */
  open: Math.max(0, numberOf(told.open)),
  /** A higher one is a new order. */
  latestId: numberOf(told.latestId),
  /** The shop takes no orders for the moment. */
  paused: Boolean(told.paused),
  pausedUntilUtc: text(told.pausedUntilUtc),
  /** Null until it is known whether the shop has an online store. */
  setUp: told.setUp == null ? null : told.setUp !== false,
  /** Many orders come from one place: somebody plays with the store. */
  sourceAlert: Boolean(told.manyFromOneSource ?? told.sourceAlert),
});
export type OrderCount = ReturnType<typeof readOrderCount>;
