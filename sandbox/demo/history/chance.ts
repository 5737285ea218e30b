// Random-looking numbers that are always the same for the same name. The demo shop's days are made from them, so that each day is
// the same at every start.

import { hash } from 'node:crypto';

/** Each choice with the sum of all weights up to and including its own. */
export type Choices = readonly (readonly [choice: string, upTo: number])[];

export interface Chance {
  /** From 0 up to but not including 1. */
  next(): number;
  /** A whole number, both ends included. */
  between(least: number, most: number): number;
  /** True in this many percent of all calls. */
  percent(often: number): boolean;
  pick(choices: Choices): string;
}

/** "milk:12 curd:6": milk comes twice as often as curd. */
export function choicesOf(text: string): Choices {
  let total = 0;
  return text.split(' ').map((entry) => {
    const [choice = '', weight] = entry.split(':');
    total += Number(weight);
    return [choice, total];
  });
}

export function chanceOf(name: string): Chance {
  let state = Number.parseInt(hash('sha256', name).slice(0, 8), 16);
  const next = () => {
    // The generator mulberry32: fast, and random enough for shopping baskets.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  return {
    next,
    between: (least, most) => least + Math.floor(next() * (most - least + 1)),
    percent: (often) => next() * 100 < often,
    pick(choices) {
      const place = next() * (choices.at(-1)?.[1] ?? 0);
      return choices.find(([, upTo]) => place < upTo)?.[0] ?? '';
    },
  };
}
