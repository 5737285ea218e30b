import type { OnlineOrderList } from '../../../../rules/shop/online/onlineOrderRecord.ts';

export interface StorePause {
  readonly isPaused: boolean;
  /** The end of the pause in the shop's time; empty when it lasts until somebody ends it. */
  readonly until: string;
}

/** `told`: the answers that may mention a pause, the most reliable one first. */
export function pauseOf(
  told: readonly (Pick<OnlineOrderList, 'paused' | 'pausedUntilUtc'> | null)[],
  formatTime: (value: unknown) => string,
): StorePause {
  const isPaused = told.find((one) => one?.paused != null)?.paused === true;
  const until = told.find((one) => one?.pausedUntilUtc)?.pausedUntilUtc;
  return { isPaused, until: isPaused && until ? formatTime(until) : '' };
}
