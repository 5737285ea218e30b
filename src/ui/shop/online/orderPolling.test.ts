import { expect, test } from 'vitest';
import { pollIntervalOf, pollModeOf } from './orderPolling.ts';

const selling = { canView: true, online: true, published: true, setUp: true, paused: false, hasOpen: false };

test.each([
  ['is open', {}, 'normal'],
  ['is not known yet', { published: null, setUp: null }, 'normal'],
  ['pauses', { paused: true }, 'paused'],
  ['is not published', { published: false, hasOpen: true }, 'off'],
  ['is not set up', { setUp: false }, 'off'],
  ['was taken down with orders open', { setUp: false, hasOpen: true }, 'normal'],
  ['is nothing to this user', { canView: false }, 'off'],
  ['is out of reach', { online: false }, 'off'],
])('how often new orders are requested depends on the store: it %s', (_, changed, mode) =>
  expect(pollModeOf({ ...selling, ...changed })).toBe(mode),
);

test.each([
  ['normal', true, false, 15_000],
  ['normal', false, false, 60_000],
  ['normal', false, true, 15_000],
  ['paused', true, false, 120_000],
  ['paused', false, true, 15_000],
  ['off', true, true, null],
] as const)('mode %s, visible %s and orders waiting %s mean a request every %s ms', (mode, isVisible, hasWaiting, ms) => {
  expect(pollIntervalOf(mode, isVisible, hasWaiting)).toBe(ms);
});
