// A scanner types a code faster than anybody, wherever the focus is. Here each key is timed once, and whoever hears one asks what came with it.
// Whether that is a code, a weight from scales or an amount is known only where it was typed.

import { type BoardKey, boardLetterOf, isWritten } from './boardKey.ts';

export const SCANNED_GAP_MS = 50; // scanners type a key every 1 to 30 ms, the fastest hands every 80
const SHORTEST = 4; // two keys that slip at once are no scan

const CODE = /^(?=.*\d)(?:[^\s\p{Ll}]{6,}|(?=.*\p{Lu})[^\s\p{Ll}]{4,})$/u;

export interface Burst {
  /** All that was typed without a pause, this key included, in the letters of an English board. */
  readonly typed: string;
  /** This letter is the first of them: what lies there now was there before. */
  readonly isFirst: boolean;
  /** This key came with the one before: two may slip at once. */
  readonly isFast: boolean;
  /** This Enter or Tab came from the scanner, and no finger. */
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
  /** The same answer for all who hear the key, in whatever order. */
  burstOf(event: TimedKey): Burst;
  /** A key that is made in place of another one ends the same code. */
  standsFor(event: TimedKey, other: TimedKey): void;
}

/** Whether what was written in one burst is a code, and no amount. Words come as fast from a keyboard that completes them. */
export const isCode = (typed: string): boolean => CODE.test(typed);

/** Ctrl+7 writes no 7. AltGr comes as Ctrl with Alt. */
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
    if (key === 'Enter' || key === 'Tab') typed = ''; // what is typed next begins anew
    return burst;
  }
  return Object.freeze<Bursts>({ burstOf, standsFor: (event, other) => void known.set(event, burstOf(other)) });
}

/** Of the page's only keyboard. */
export const { burstOf, standsFor } = createBursts();

/** What Enter ends in a field: its text, or a code whose letters came before the field was there. */
export function enteredIn({ value }: { readonly value: string }, event: TimedKey): string {
  const { typed, isScan } = burstOf(event);
  return value.trim() === '' && isScan ? typed : value;
}

/** The code in a field where something may have been typed by hand before; empty when no scanner typed. */
export function scannedIn(event: TimedKey): string {
  const { typed } = burstOf(event);
  return typed.length >= SHORTEST ? typed : '';
}
