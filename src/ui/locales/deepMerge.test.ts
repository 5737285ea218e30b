import { expect, test } from 'vitest';
import { deepMerge, type TextTree } from './deepMerge.ts';

test.each<[what: string, base: TextTree, override: TextTree | undefined, merged: TextTree]>([
  ['no override', { a: { b: 'x' } }, undefined, { a: { b: 'x' } }],
  ['groups key by key', { a: { b: 'x', c: 'y' } }, { a: { c: 'z', d: 'w' } }, { a: { b: 'x', c: 'z', d: 'w' } }],
  ['a text over a group', { a: { b: 'x' } }, { a: 'y' }, { a: 'y' }],
  ['a group over a text', { a: 'y' }, { a: { b: 'x' } }, { a: { b: 'x' } }],
])('deepMerge merges %s and changes neither side', (_, base, override, merged) => {
  const before = structuredClone([base, override]);
  expect(deepMerge(base, override)).toEqual(merged);
  expect([base, override]).toEqual(before);
});
