import type { OnlineOrderList } from '../../../../rules/shop/online/onlineOrderRecord.ts';

export interface StorePause {
  readonly isPaused: boolean;
  /** As the shop's clock shows it; empty when somebody has to turn it on. */
  readonly until: string;
}

/** Of all that told of it, the first knows best. */
export function pauseOf(
  told: readonly (Pick<OnlineOrderList, 'paused' | 'pausedUntilUtc'> | null)[],
  formatTime: (value: unknown) => string,
): StorePause {
  const isPaused = told.find((one) => one?.paused != null)?.paused === true;
  const until = told.find((one) => one?.pausedUntilUtc)?.pausedUntilUtc;
  return { isPaused, until: isPaused && until ? formatTime(until) : '' };
}
