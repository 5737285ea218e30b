// The runner behind `npm run bench`; bench.mjs tells how to write one.

import { globSync } from 'node:fs';
import { basename, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { root } from './packages.mjs';
import { ensurePages } from './pages.ts';
import { say } from './setUp.mjs';
import { ensureSystemPrograms } from './systemPrograms.ts';

/** One round; a round that can't be timed from outside returns `{ ms }`. */
export type Round = () => unknown;

export interface Comparison {
  readonly figure: string;
  readonly run: Round;
  readonly limit: string;
  readonly runLimit: Round;
  readonly rounds?: number;
  readonly most?: number;
  /** The limit for the 95th percentile of `run`. */
  readonly withinMs?: number;
  /** The percentile whose ratio counts; the median without it. */
  readonly percentile?: number;
}

export interface Weight {
  readonly figure: string;
  readonly megabytes: number;
  /** The limit; a higher figure fails the run. */
  readonly most: number;
}

export interface Bench {
  compare(comparison: Comparison): Promise<void>;
  weigh(weight: Weight): void;
}

const ROUNDS = 100;

/** Returns the exit code. */
export async function runBenches(names: readonly string[]): Promise<number> {
  if (!(await ensureSystemPrograms('test')) || !(await ensurePages())) return 1;
  const files = globSync('test/bench/**/*.bench.ts', { cwd: root }).sort();
  const wanted = files.filter((file) => names.length === 0 || names.some((name) => basename(file).includes(name)));
  let tooMuch = 0;
  for (const file of wanted) {
    say(`\n${basename(file, '.bench.ts')}`);
    const { default: measure }: { default: (bench: Bench) => Promise<void> } = await import(pathToFileURL(join(root, file)).href);
    await measure({
      compare: async (comparison) => {
        const { most = Number.POSITIVE_INFINITY, withinMs = Number.POSITIVE_INFINITY } = comparison;
        const { ratio, percentile95Ms } = await compare(comparison);
        if (ratio > most) say(`    too slow: at most ${most} times its limit was agreed`);
        if (percentile95Ms > withinMs) say(`    too slow: ${withinMs} ms at the 95th percentile were agreed`);
        if (ratio > most || percentile95Ms > withinMs) tooMuch += 1;
      },
      weigh({ figure, megabytes, most }) {
        say(`  ${figure}: ${megabytes.toFixed(1)} MB, at most ${most} MB agreed`);
        if (megabytes <= most) return;
        say('    too much');
        tooMuch += 1;
      },
    });
  }
  return tooMuch === 0 ? 0 : 1;
}

async function compare({ figure, run, limit, runLimit, rounds = ROUNDS, percentile: counts = 50 }: Comparison) {
  const times: { own: number[]; limit: number[] } = { own: [], limit: [] };
  const warmUps = Math.ceil(rounds / 10);
  for (let round = -warmUps; round < rounds; round += 1) {
    const own = await timed(run);
    const bare = await timed(runLimit);
    if (round < 0) continue;
    times.own.push(own);
    times.limit.push(bare);
  }
  const ratio = percentile(times.own, counts) / percentile(times.limit, counts);
  say(`  ${figure}: ${inWords(times.own)}`);
  say(`    ${limit}: ${inWords(times.limit)}`);
  say(`    ratio ${ratio.toFixed(2)}`);
  return { ratio, percentile95Ms: percentile(times.own, 95) };
}

async function timed(round: Round): Promise<number> {
  const began = performance.now();
  const answer = await round();
  const took = performance.now() - began;
  return typeof answer === 'object' && answer !== null && 'ms' in answer ? Number(answer.ms) : took;
}

function percentile(times: readonly number[], percent: number): number {
  const sorted = times.toSorted((a, b) => a - b);
  return sorted[Math.min(sorted.length - 1, Math.floor((sorted.length * percent) / 100))]!;
}

const inWords = (times: readonly number[]) => `median ${ms(percentile(times, 50))}, 95th percentile ${ms(percentile(times, 95))}`;
const ms = (value: number) => `${value < 10 ? value.toFixed(3) : value.toFixed(0)} ms`;
