// The timers of background work: none of them keeps the program from ending.

import { clearTimeout, setTimeout } from 'node:timers';
import type { Timers } from '../../contracts/clock.ts';

export const backgroundTimers: Timers = Object.freeze({
  setTimeout: (fn: () => void, ms: number) => setTimeout(fn, ms).unref(),
  clearTimeout: (handle: unknown) => clearTimeout(handle as NodeJS.Timeout),
});
