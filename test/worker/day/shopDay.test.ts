// One short random day of a shop, the same at each run. A long trial prints the seed of each day that fails, and the fewest steps that
// still make it fail:
//
//   SHOP_DAYS=50 SHOP_DAY_SEED=1 npx vitest run test/worker/day/
//
// SHOP_DAY_TURNS=8 makes the days longer.

import { expect, it } from 'vitest';
import { liveShopDay, stepOf } from './shopDay.ts';
import { smallestStory } from './smallestStory.ts';

const { SHOP_DAYS, SHOP_DAY_SEED, SHOP_DAY_TURNS } = process.env;
const FIRST_SEED = Number(SHOP_DAY_SEED ?? 1);
const TURNS = Number(SHOP_DAY_TURNS ?? 3);
const DEEDS = 12;
const DAY_LIMIT_MS = 180_000;
const STORY_LIMIT_MS = 20 * 60_000;

it.each(Array.from({ length: Number(SHOP_DAYS ?? 1) }, (_, day) => FIRST_SEED + day))(
  'both tills, the cloud and the test’s own books agree all day: day %d',
  async (seed) => {
    const live = (without?: ReadonlySet<number>) =>
      liveShopDay({ seed, turns: TURNS, deeds: DEEDS, without }).then(
        () => null,
        (error: unknown) => (error instanceof Error ? error : new Error(String(error))),
      );
    const failure = await live();
    if (failure) throw SHOP_DAYS ? await smallestStory(stepOf({ deeds: DEEDS }, TURNS), failure, live) : failure;
    expect.hasAssertions();
  },
  SHOP_DAYS ? STORY_LIMIT_MS : DAY_LIMIT_MS,
);
