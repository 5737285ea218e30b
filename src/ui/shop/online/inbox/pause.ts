import type { Fields } from '../../../../contracts/records.ts';
import { text } from '../../../../rules/values.ts';

export interface StorePause {
  readonly isPaused: boolean;
  /** As the shop's clock shows it; empty when somebody has to turn it on. */
  readonly until: string;
}

type Told = Fields<'isPaused' | 'paused' | 'pausedUntilUtc'> | null;

/** Of all that told of it, the first knows best. */
export function pauseOf(told: readonly Told[], formatTime: (value: unknown) => string): StorePause {
  const isPaused = told.map((one) => one?.isPaused ?? one?.paused).find((flag) => typeof flag === 'boolean') === true;
  const until = told.map((one) => text(one?.pausedUntilUtc)).find((time) => time !== null);
  return { isPaused, until: isPaused && until ? formatTime(until) : '' };
}
