import { expect, test } from 'vitest';
import { readHeldBill } from '../../../base/bills/storedBills.ts';
import { heldBillMatches } from './heldBillText.ts';

const BILL = readHeldBill({
  holdId: 4711,
  title: 'Table 4',
  customer: { displayName: 'Ann' },
  items: [{ productName: 'Masala tea' }],
});

test.each([
  ['', true],
  [' MASALA ', true],
  ['711', true],
  ['ann', true],
  ['table', true],
  ['coffee', false],
])('a search for "%s" finds the bill: %s', (searched, found) => expect(heldBillMatches(BILL, searched)).toBe(found));
