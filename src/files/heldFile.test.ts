import { expect, test } from 'vitest';
import { onceFree, onceFreeNow } from './heldFile.ts';

/** Tries an action with both functions, which is refused this many times; both must behave alike. */
async function touch(code: string, refusals: number) {
  const tries = [0, 0];
  const waited = [0, 0];
  const act = (way: 0 | 1) => {
    tries[way]! += 1;
    if (tries[way]! <= refusals) throw Object.assign(new Error('refused'), { code });
    return 'written';
  };
  const pause = (way: 0 | 1) => (ms: number) => {
    waited[way]! += ms;
  };
  const ends = [
    await Promise.try(() => onceFreeNow(() => act(0), pause(0))).catch((error) => error.code),
    await onceFree(
      async () => act(1),
      async (ms) => pause(1)(ms),
    ).catch((error) => error.code),
  ];
  expect([ends[1], tries[1], waited[1]]).toEqual([ends[0], tries[0], waited[0]]);
  return { end: ends[0], tries: tries[0], waitedMs: waited[0]! };
}

test.each(['EPERM', 'EACCES', 'EBUSY'])('a file that another program reads (%s) is written once it is free', async (code) => {
  expect(await touch(code, 4)).toMatchObject({ end: 'written', tries: 5 });
});

test('a file that stays held fails after one to two seconds with its own error, and a full disk fails at once', async () => {
  const refused = await touch('EPERM', Number.POSITIVE_INFINITY);
  expect(refused.end).toBe('EPERM');
  expect(refused.waitedMs).toBeGreaterThanOrEqual(1000);
  expect(refused.waitedMs).toBeLessThanOrEqual(2000);
  expect(await touch('ENOSPC', 1)).toEqual({ end: 'ENOSPC', tries: 1, waitedMs: 0 });
});
