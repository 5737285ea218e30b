import { expect, test } from 'vitest';
import { onlineOrdersIconState } from './onlineOrdersIcon.ts';

const QUIET = { waiting: 0, open: 0, setUp: true, published: true, active: true, paused: false };

test.each([
  ['many wait', {}, { waiting: 120 }, 'shown 99+ pulse'],
  ['one waits in a shop that rests', {}, { waiting: 1, paused: true }, 'shown 1 pulse paused'],
  ['none waits, two are being made', {}, { open: 2, setUp: null }, 'shown'],
  ['a store without orders', {}, {}, 'shown'],
  ['nobody watches', {}, { waiting: 3, active: false, paused: true }, 'shown'],
  ['a store that customers don’t see', {}, { published: false }, ''],
  ['no store', {}, { setUp: null }, ''],
  ['somebody who may not see them', { canView: false }, { waiting: 3 }, ''],
])('the icon of online orders fits the situation: %s', (_, { canView = true }: { canView?: boolean }, part, shown) => {
  const { visible, badge, pulse, paused } = onlineOrdersIconState(canView, { ...QUIET, ...part });
  expect([visible && 'shown', badge, pulse && 'pulse', paused && 'paused'].filter(Boolean).join(' ')).toBe(shown);
});
