// How many online orders are waiting. The server is asked every few seconds.

import { type JsonRecord, numberOf, text } from '../../values.ts';

export const readOrderCount = (told: JsonRecord) => ({
  /** Orders that the shop has not answered yet. */
  waiting: Math.max(0, numberOf(told.waiting)),
  /** All orders that are not finished. */
  open: Math.max(0, numberOf(told.open)),
  /** Rises with every new order. */
  latestId: numberOf(told.latestId),
  /** The shop takes no orders for the moment. */
  paused: Boolean(told.paused),
  pausedUntilUtc: text(told.pausedUntilUtc),
  /** Null until it is known whether the shop has an online store. */
  setUp: told.setUp == null ? null : told.setUp !== false,
  /** Many orders come from the same source: somebody is playing with the store. */
  sourceAlert: Boolean(told.manyFromOneSource ?? told.sourceAlert),
});
export type OrderCount = ReturnType<typeof readOrderCount>;
