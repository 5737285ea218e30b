// Tells a shortcut letter from the first letter of a scanned code, whose next key comes within 50 ms. Nobody types so fast, and nobody notices so
// short a delay: the shortcut acts once no other key has followed.

import type { Timers } from '../../../../contracts/clock.ts';
import { SCANNED_GAP_MS } from '../../../kit/base/burst.ts';

export interface FirstLetter {
  /** `act` is what the letter does when it stands alone; `at` in ms on the page's clock. */
  hold(letter: string, at: number, act: () => void): void;
  /** Called for the next key. Returns the held letter when this key goes on with its code; else an empty text, and a held letter has acted before. */
  next(key: string, at: number): string;
  forget(): void;
}

interface Held {
  readonly letter: string;
  readonly at: number;
  readonly act: () => void;
  readonly timer: unknown;
}

export function createFirstLetter(timers: Timers): FirstLetter {
  let held: Held | null = null;

  function take(): Held | null {
    const taken = held;
    held = null;
    timers.clearTimeout(taken?.timer);
    return taken;
  }

  return Object.freeze<FirstLetter>({
    hold(letter, at, act) {
      held = { letter, at, act, timer: timers.setTimeout(() => take()?.act(), SCANNED_GAP_MS) };
    },
    next(key, at) {
      if (held === null || key === 'Shift') return ''; // a scanner presses it before a capital
      const { letter, at: heldAt, act } = held;
      take();
      if (key.length === 1 && at - heldAt <= SCANNED_GAP_MS) return letter;
      act();
      return '';
    },
    forget: () => void take(),
  });
}
