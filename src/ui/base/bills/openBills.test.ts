import { describe, expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { openPageShop } from '../../../../test/support/pageShop.ts';
import { readBusinesses } from '../../../rules/session/businesses.ts';
import { hasStoredContent, openBillCounts, openBillsOf, signOutBlock, signOutCounts } from './openBills.ts';

const STORED = {
  'heldOrders:7': '[{},{},{}]',
  'counterPosBillData:7': '{"1":{"items":[{},{}]},"2":{"items":[]},"3":{"items":[{}]}}',
  'counterPosBillTabs:7': '[{"id":1},{"id":2}]',
  'heldOrders:9': '[{}]',
};

test('bills of closed tabs and empty ones don’t count', () => {
  expect(openBillsOf(memoryPageStore(STORED), 7)).toEqual({ held: 3, counter: 1 });
  const { 'counterPosBillTabs:7': _tabs, ...withoutTabs } = STORED;
  expect(openBillsOf(memoryPageStore(withoutTabs), 7)).toEqual({ held: 3, counter: 2 });
});

test('a business that is listed twice counts once', () => {
  const businesses = readBusinesses([9, '9', 7, 0].map((businessId) => ({ businessId })));
  expect(openBillCounts(memoryPageStore(STORED), 7, businesses)).toMatchObject({ total: 5, otherBusinesses: 1 });
});

describe('signing out', () => {
  const none = { total: 0, current: { held: 0, counter: 0 }, otherBusinesses: 0 };

  test('is blocked by unsent bills, unless the server has ended the sign-in', () => {
    const waiting = (sessionEnded: string | null) => {
      const { status } = openPageShop({ bridge: { unsentCount: () => 2 } }).shop;
      const snapshot = { ...status.getSnapshot(), sessionEnded };
      return signOutCounts({ ...status, getSnapshot: () => snapshot }, none);
    };
    expect(signOutBlock(waiting(null), false)).toEqual({ count: 2, screen: 'selection' });
    expect(signOutBlock(waiting('reauth'), false)).toBeNull();
    expect(signOutBlock(waiting('terminated'), true)).toEqual({ count: 1, screen: 'billing' });
  });

  test.each([
    [{ held: 1, counter: 1 }, 'held'],
    [{ held: 0, counter: 1 }, 'billing'],
  ])('with the bills %j open leads to the screen %s', (current, screen) => {
    expect(signOutBlock({ ...none, total: 2, current, unsent: 0 }, false)).toEqual({ count: 2, screen });
  });
});

test.each([
  [null, false],
  ['[]', false],
  ['{}', false],
  ['0', false],
  ['[0]', true],
  ['{"a":1}', true],
  ['[{"holdId":', true],
])('the stored value %s has content: %s', (stored, isContent) => {
  expect(hasStoredContent(stored)).toBe(isContent);
});
