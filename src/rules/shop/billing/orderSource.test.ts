import { expect, test } from 'vitest';
import { onlineOrderNoOf, orderSourceOf, sourceFilterOf } from './orderSource.ts';

test.each([
  [{ orderSource: '2' }, 2, null],
  [{ orderSource: 3 }, 3, null],
  [{ orderSource: 0, onlineOrderId: '0', note: 'Online #42 · Table 4' }, 2, '42'],
  [{ orderSource: 1, onlineOrderId: 9, onlineOrderNumber: ' #17 ' }, 1, '17'],
  [{ onlineOrderId: 9 }, 2, null],
  [{ note: 'for Online #4' }, 1, null],
])('the bill %j has the source %s and the online order number %s', (bill, source, orderNo) => {
  expect([orderSourceOf(bill), onlineOrderNoOf(bill)]).toEqual([source, orderNo]);
});

test('a list can be filtered by the sources 1 and 2 only', () => {
  expect([1, '2', 3, null].map((orderSource) => sourceFilterOf({ orderSource }))).toEqual([1, 2, null, null]);
});
