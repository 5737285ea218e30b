// A shop's day with the line coming and going. For a long trial: SHOP_DAYS=50 SHOP_DAY_SEED=1 npx vitest run test/worker/day/

import { expect, it } from 'vitest';
import { openWorkerTill } from '../workerTill.ts';
import { openShopDay } from './shopDay.ts';

const DAYS = Number(process.env.SHOP_DAYS ?? 1);
const FIRST_SEED = Number(process.env.SHOP_DAY_SEED ?? 1);
const TURNS = Number(process.env.SHOP_DAY_TURNS ?? 4);
const DEEDS = 12;
const DAY_LIMIT_MS = 120_000;

it.each(Array.from({ length: DAYS }, (_, day) => FIRST_SEED + day))(
  'the register, the balances, the shelves and the cloud agree all day: day %d',
  async (seed) => {
    const till = await openWorkerTill();
    try {
      const day = await openShopDay(till, seed);
      for (let turn = 0; turn < TURNS; turn += 1) await day.work(DEEDS);
    } finally {
      await till.close();
    }
    expect.hasAssertions();
  },
  DAY_LIMIT_MS,
);
