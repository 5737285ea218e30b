import { expect, test } from 'vitest';
import { tillSettings } from './startShop.ts';

const DEMO = { ZELMAR_API_BASIC_USER: 'demo', ZELMAR_API_BASIC_PASS: 'demo' };
const OWN = { ZELMAR_API_BASIC_USER: 'own', ZELMAR_API_BASIC_PASS: 'own' };

test.each([
  ['the demo shop', {}, DEMO],
  ['a server of the developer', { ZELMAR_API_ORIGIN: 'http://localhost:7000' }, OWN],
])('a developer who has set an access pair can sign in at %s', (_, server, accepted) => {
  expect(tillSettings({ ...OWN, ...server }, DEMO)).toMatchObject({ ...server, ...accepted });
});
