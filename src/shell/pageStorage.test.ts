import { expect, test } from 'vitest';
import { applyDelta } from './pageStorage.ts';

const held = Object.freeze({ a: '1', b: '2' });

test.each([
  [
    { clear: false, set: { b: '3', c: '4' }, remove: ['a', 'x'] },
    { b: '3', c: '4' },
  ],
  [{ clear: true, set: { c: '4' }, remove: ['c'] }, { c: '4' }],
  [{ clear: false, set: JSON.parse('{"__proto__":"5"}'), remove: [] }, JSON.parse('{"a":"1","b":"2","__proto__":"5"}')],
])('a write gives a changed copy and leaves the old values as they are (%#)', (delta, after) => {
  expect(Object.entries(applyDelta(held, delta))).toEqual(Object.entries(after));
  expect(held).toEqual({ a: '1', b: '2' });
});
