// The four digits of a PIN and the result of the check. The digits themselves leave this desk only to be checked.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import { PIN_LENGTH } from '../../../rules/session/pin.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { PinAnswer } from '../pin/checkPin.ts';

export interface PinPadDeps {
  readonly unlock: (pin: string) => Promise<PinAnswer>;
  /** 0 while PINs are accepted. */
  readonly lockedForMs: () => number;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly timers: Timers;
}

export interface PinPadView {
  /** The number of typed digits. */
  readonly typed: number;
  readonly checking: boolean;
  /** The number of tries left after a wrong PIN, or 'invalid' when the input was no PIN; null when there is nothing to say. */
  readonly refused: { readonly wrong: number } | 'invalid' | null;
  /** The seconds until the next try; 0 when a PIN may be typed. */
  readonly lockedSeconds: number;
  /** Rises with every refusal. */
  readonly refusals: number;
}

export interface PinPad extends Desk<PinPadView> {
  open(): () => void;
  /** `at`: when the key was pressed, since a busy computer reports it later. */
  typeDigit(digit: string, at?: number): void;
  deleteDigit(): void;
  /** Called for Enter. A complete PIN is submitted without it. */
  submitShort(): void;
}

const TICK_MS = 250; // short enough that no second is shown for much longer than a second
const PAUSE_MS = 60; // a scanner types on within 30 ms
const SHORTEST_CODE = 6; // two more than a PIN has, because a worn key may type a digit twice

export function createPinPad({ unlock, lockedForMs, clock, timers }: PinPadDeps): PinPad {
  const { view, subscribe, change } = createView<PinPadView>({
    typed: 0,
    checking: false,
    refused: null,
    lockedSeconds: 0,
    refusals: 0,
  });
  let digits = '';
  let tick: unknown = null;
  let lastDigit: unknown = null; // a timer that waits whether another digit follows at once
  let inOneGo = 0; // the number of digits that came faster than a person types
  let typedAt = Number.NEGATIVE_INFINITY;

  const isOpen = () => !view().checking && view().lockedSeconds === 0;
  function show(next: string): void {
    digits = next;
    change({ typed: next.length, refused: null });
  }

  function countDown(endsAt: number): void {
    const left = endsAt - clock.elapsed();
    change({ lockedSeconds: Math.max(0, Math.ceil(left / 1000)) });
    if (left > 0) tick = timers.setTimeout(() => countDown(endsAt), TICK_MS);
  }
  const closeFor = (ms: number) => countDown(clock.elapsed() + ms);

  function refuseFormat(): void {
    show(''); // what a scan has left would make the next PIN a wrong one
    change({ refused: 'invalid' });
  }

  async function submit(): Promise<void> {
    change({ checking: true });
    const answer = await unlock(digits).catch((): PinAnswer => ({ wrong: 0 }));
    show('');
    change({ checking: false });
    if (answer === 'ok' || answer === 'noPin') return;
    change({ refusals: view().refusals + 1 });
    if (answer === 'invalid') change({ refused: 'invalid' });
    else if ('locked' in answer) closeFor(answer.locked);
    else change({ refused: answer });
  }

  return Object.freeze<PinPad>({
    view,
    subscribe,
    open() {
      closeFor(lockedForMs());
      return () => {
        timers.clearTimeout(tick);
        timers.clearTimeout(lastDigit);
      };
    },
    typeDigit(digit, at = clock.elapsed()) {
      if (!isOpen()) return;
      inOneGo = at - typedAt < PAUSE_MS ? inOneGo + 1 : 1;
      typedAt = at;
      if (digits.length < PIN_LENGTH) show(digits + digit);
      if (digits.length < PIN_LENGTH) return;
      timers.clearTimeout(lastDigit);
      // Scanning items at a locked till is not a try, and must not lead to a lockout.
      lastDigit = timers.setTimeout(() => (inOneGo < SHORTEST_CODE ? void submit() : refuseFormat()), PAUSE_MS);
    },
    deleteDigit() {
      if (!isOpen()) return;
      timers.clearTimeout(lastDigit);
      show(digits.slice(0, -1));
    },
    submitShort() {
      if (isOpen() && digits.length < PIN_LENGTH) refuseFormat();
    },
  });
}
