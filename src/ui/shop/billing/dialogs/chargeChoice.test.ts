import { expect, test } from 'vitest';
import { readCharge } from '../../../../rules/shop/products/optionRecords.ts';
import { chargeProblemOf, chargeRowsOf, chargesTotal, tickedCharges, toggledCharge } from './chargeChoice.ts';

const PACKING = readCharge({ uuid: 'packing', name: 'Packing', type: 0, value: 2 });
const DELIVERY = readCharge({ uuid: 'delivery', name: 'Delivery', type: 1, value: 30 });
const SUBTOTAL = 610;

test('a charge keeps the value that it has on the bill', () => {
  const rows = chargeRowsOf([PACKING, DELIVERY], [{ uuid: 'packing', type: 0, value: 5 }]);
  expect(chargesTotal(rows, SUBTOTAL)).toBe(30.5);
  const both = toggledCharge(rows, 'delivery', true)!;
  expect(chargesTotal(both, SUBTOTAL)).toBe(60.5);
  expect(tickedCharges(both)).toMatchObject([
    { uuid: 'packing', value: 5, percentage: null },
    { uuid: 'delivery', value: 30 },
  ]);
});

test('a fixed charge on the bill stays fixed, even when the shop’s list has a percentage', () => {
  const rows = chargeRowsOf([PACKING, DELIVERY], [{ uuid: 'packing', type: 1, value: 24 }]);
  expect(chargesTotal(rows, SUBTOTAL)).toBe(24);
  expect(tickedCharges(rows)).toMatchObject([{ uuid: 'packing', type: 1, value: 24 }]);
});

test('a cashier without the right can remove only the charges that he has just added', () => {
  const rows = chargeRowsOf([PACKING, DELIVERY], [PACKING]);
  expect(toggledCharge(rows, 'packing', false)).toBeNull();
  const added = toggledCharge(rows, 'delivery', false)!;
  expect(tickedCharges(toggledCharge(added, 'delivery', false)!)).toMatchObject([{ uuid: 'packing' }]);
});

const half = readCharge({ uuid: 'half', name: 'Half', type: 0, value: 60 });

test.each([
  ['a negative one', [{ ...DELIVERY, value: -1 }], { key: 'billing.chargeNegative' }],
  ['more than all', [{ ...PACKING, value: 101 }], { key: 'billing.chargePctMax', name: 'Packing' }],
  ['more than the bill', [half, { ...half, uuid: 'other' }], { key: 'billing.chargeExceedSubtotal' }],
  ['as much as the bill', [{ ...DELIVERY, value: SUBTOTAL }], null],
])('whether charges are refused: %s', (_, charges, problem) => {
  expect(chargeProblemOf(chargeRowsOf(charges, charges), SUBTOTAL)).toEqual(problem);
  expect(chargeProblemOf(chargeRowsOf(charges, []), SUBTOTAL)).toBeNull();
});
