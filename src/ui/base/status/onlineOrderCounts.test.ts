import { expect, test } from 'vitest';
import { createOnlineOrderCountStore, normaliseOrderCount } from './onlineOrderCounts.ts';

test('who looks on is told of changes, and always when all is forgotten', () => {
  const counts = createOnlineOrderCountStore();
  let told = 0;
  const stop = counts.subscribe(() => {
    told += 1;
  });
  counts.set({ waiting: 2, active: true });
  counts.set({ waiting: 2 });
  expect([told, counts.view().waiting]).toEqual([1, 2]);
  counts.reset();
  counts.reset();
  expect([told, counts.view()]).toMatchObject([3, { waiting: 0, active: false, setUp: null }]);
  stop();
  counts.set({ waiting: 1 });
  expect(told).toBe(3);
});

test('an answer is read whatever it lacks', () => {
  expect(normaliseOrderCount(null)).toEqual(normaliseOrderCount({ waiting: -1, open: 'x', paused: 0 }));
  const told = { waiting: '3', open: 5, latestId: 9, paused: 1, setUp: 0, manyFromOneSource: false, sourceAlert: true };
  expect(normaliseOrderCount(told)).toMatchObject({
    waiting: 3,
    open: 5,
    latestId: 9,
    paused: true,
    setUp: true,
    sourceAlert: false,
  });
  expect(normaliseOrderCount({ setUp: false, sourceAlert: true })).toMatchObject({ setUp: false, sourceAlert: true });
});
