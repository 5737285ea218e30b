// How often the server is asked for new online orders: most often while a customer waits for an answer, least while the store is paused.

export const ONLINE_ORDER_POLL = Object.freeze({
  VISIBLE: 15_000,
  HIDDEN: 60_000,
  PAUSED: 120_000,
  /** After this time, a shop without an online store is checked again. */
  SETUP_RECHECK: 600_000,
}); // all in ms

export const PollMode = Object.freeze({ OFF: 'off', NORMAL: 'normal', PAUSED: 'paused' });
export type PollMode = (typeof PollMode)[keyof typeof PollMode];

export interface PollConditions {
  /** The user may see online orders. */
  readonly canView: boolean;
  readonly online: boolean;
  /** Null while the store's settings are not known. */
  readonly published: boolean | null;
  readonly setUp: boolean | null;
  readonly paused: boolean;
  /** There are open or waiting orders, also when the store was closed since. */
  readonly hasOpen: boolean;
}

export function pollModeOf({ canView, online, published, setUp, paused, hasOpen }: PollConditions): PollMode {
  if (!canView || !online || published === false || (setUp === false && !hasOpen)) return PollMode.OFF;
  return paused ? PollMode.PAUSED : PollMode.NORMAL;
}

/** In ms; null = never. */
export function pollIntervalOf(mode: PollMode, isVisible: boolean, hasWaiting = false): number | null {
  if (mode === PollMode.OFF) return null;
  if (hasWaiting) return ONLINE_ORDER_POLL.VISIBLE;
  if (mode === PollMode.PAUSED) return ONLINE_ORDER_POLL.PAUSED;
  return isVisible ? ONLINE_ORDER_POLL.VISIBLE : ONLINE_ORDER_POLL.HIDDEN;
}
