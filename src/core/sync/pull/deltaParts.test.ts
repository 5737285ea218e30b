import { expect, it } from 'vitest';
import { joined, partsOf } from './deltaParts.ts';

const rows = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

it.each([
  ['a handful', { product: [1], taxes: { delete: [4] }, unit: [9] }, [{ taxes: [0, 1], product: [1, 0] }]],
  ['empty pairs', { product: { upsert: [], delete: [] }, customer: { upsert: 'x' } }, []],
  ['stock moves and whole lists', { stockInOut: [{}], unit: [{}], product: 7 }, []],
  [
    'an imported menu',
    { category: rows(3), product: { upsert: rows(7), delete: rows(2) }, customer: rows(1) },
    [{ category: [3, 0], product: [2, 0] }, { product: [5, 0] }, { product: [0, 2], customer: [1, 0] }],
  ],
])('splits pulled changes into parts of at most five rows: %s', (_, changes, expected) => {
  const sizes = partsOf(changes, 5).map((part) =>
    Object.fromEntries(
      Object.entries(part).map(([name, delta]) => {
        const { upsert, delete: gone } = delta as Record<string, unknown[]>;
        return [name, [upsert?.length, gone?.length]];
      }),
    ),
  );
  expect(sizes).toEqual(expected);
});

it('adds up the reports of the parts', () => {
  const counts = { written: 1, skipped: 2, deleted: 3, invalid: 4 };
  const part = { kind: 'delta', snapshots: [], protectedCount: 5 } as const;
  expect(joined([])).toBeUndefined();
  expect(
    joined([
      { ...part, entities: { taxes: counts } },
      { ...part, entities: { taxes: counts, product: counts }, protectedCount: 6 },
    ]),
  ).toEqual({
    ...part,
    protectedCount: 6,
    entities: { taxes: { written: 2, skipped: 4, deleted: 6, invalid: 8 }, product: counts },
  });
  expect(counts.written).toBe(1);
});
