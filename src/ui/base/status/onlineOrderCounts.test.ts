import { expect, test } from 'vitest';
import { createOnlineOrderCountStore } from './onlineOrderCounts.ts';

test('listeners are told of each change of the counts, and of every reset', () => {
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
