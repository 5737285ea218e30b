// Recognises scanners, which type a code faster than any person, wherever the focus is. Each key is timed once here, and every listener can
// ask what was typed together with it. Only the field itself can tell whether that was a code, a weight from a scale or an amount.

import { type BoardKey, boardLetterOf, isWritten } from './boardKey.ts';

export const SCANNED_GAP_MS = 50; // scanners type a key every 1 to 30 ms, the fastest hands every 80
const SHORTEST = 4; // two keys that are hit almost at once are not a scan

const CODE = /^(?=.*\d)(?:[^\s\p{Ll}]{6,}|(?=.*\p{Lu})[^\s\p{Ll}]{4,})$/u;

export interface Burst {
  /** Everything typed without a pause, this key included, in the letters of an English keyboard. */
  readonly typed: string;
  /** True for the first letter of a burst: the field's present text was there before. */
  readonly isFirst: boolean;
  /** True when this key followed the previous one without a pause; two keys may also be hit almost at once by hand. */
  readonly isFast: boolean;
  /** True when a scanner, and not a finger, has pressed this Enter or Tab. */
  readonly isScan: boolean;
}

export interface TimedKey extends BoardKey {
  /** In ms on the page's clock. */
  readonly timeStamp: number;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly metaKey: boolean;
}

export interface Bursts {
  /** Returns the same result to all listeners of a key event, in whatever order they ask. */
  burstOf(event: TimedKey): Burst;
  /** Treats a key event that was created to replace another one as the end of the same code. */
  standsFor(event: TimedKey, other: TimedKey): void;
}

/** True when the text of a burst is a code and not an amount. A keyboard that completes words types them just as fast. */
export const isCode = (typed: string): boolean => CODE.test(typed);

/** Ctrl+7 types no 7. AltGr is reported as Ctrl with Alt. */
const isShortcut = ({ ctrlKey, altKey, metaKey }: TimedKey) => ctrlKey !== altKey || metaKey;

export function createBursts(): Bursts {
  const known = new WeakMap<TimedKey, Burst>();
  let typed = '';
  let last = Number.NEGATIVE_INFINITY;

  function burstOf(event: TimedKey): Burst {
    const before = known.get(event);
    if (before) return before;
    const { key, timeStamp } = event;
    const isLetter = isWritten(event) && !isShortcut(event);
    const isFast = timeStamp - last <= SCANNED_GAP_MS;
    const isFirst = isLetter && (!isFast || typed === '');
    if (isLetter) {
      typed = (isFirst ? '' : typed) + boardLetterOf(event);
      last = timeStamp;
    }
    const burst = { typed, isFirst, isFast, isScan: !isWritten(event) && isFast && typed.length >= SHORTEST };
    known.set(event, burst);
    if (key === 'Enter' || key === 'Tab') typed = ''; // the next key starts a new burst
    return burst;
  }
  return Object.freeze<Bursts>({ burstOf, standsFor: (event, other) => void known.set(event, burstOf(other)) });
}

/** One instance for all, since the page has only one keyboard. */
export const { burstOf, standsFor } = createBursts();

/** The text that Enter completes in a field: the field's own text, or a code whose letters were typed before the field was there. */
export function enteredIn({ value }: { readonly value: string }, event: TimedKey): string {
  const { typed, isScan } = burstOf(event);
  return value.trim() === '' && isScan ? typed : value;
}

/** The scanned code in a field that may contain typed text as well; empty when no scanner has typed. */
export function scannedIn(event: TimedKey): string {
  const { typed } = burstOf(event);
  return typed.length >= SHORTEST ? typed : '';
}
