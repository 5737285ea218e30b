import { expect, test } from 'vitest';
import { plainJson } from './plainJson.ts';

const price = { amount: '12.50' };
const circle: Record<string, unknown> = {};
circle.self = circle;

test.each<[string, unknown, string | undefined]>([
  ['nothing', undefined, undefined],
  ['a record with an open field', { a: 1, b: undefined, c: [null, 'x'] }, '{"a":1,"c":[null,"x"]}'],
  ['the same record twice', [price, price], '[{"amount":"12.50"},{"amount":"12.50"}]'],
  ['a record without a kind', Object.assign(Object.create(null), { a: 1 }), '{"a":1}'],
])('%s can be sent as JSON', (_, value, text) => expect(plainJson(value)).toBe(text));

test.each<[string, unknown]>([
  ['a date', { at: new Date(0) }],
  ['a map', new Map([['a', 1]])],
  ['bytes', new Uint8Array(2)],
  ['a number that is none', [Number.NaN]],
  ['a gap in a list', [undefined]],
  ['a function', { toJSON: () => 'x' }],
  ['a record within itself', circle],
])('%s is refused, because JSON would change it', (_, value) => expect(() => plainJson(value)).toThrow('not-serialisable'));
