import { describe, expect, it } from 'vitest';
import { cartBody } from '../../../../test/support/cart.ts';
import type { BillRecord } from '../../../contracts/records.ts';
import { linesOf } from './billParts.ts';
import { computeCartTotals } from './cartTotals.ts';
import type { TaxEntry } from './linePricing.ts';
import { orderDiscountRemainder, storedOrderMoneySummary } from './storedSummary.ts';
import type { SoldLine } from './writeBill.ts';

const included = (name: string, rate: number): TaxEntry => ({ uuid: name, name, taxPercentage: rate, approachType: 0 });
const onTop = (name: string, rate: number): TaxEntry => ({ ...included(name, rate), approachType: 1 });

const LINES: SoldLine[] = [
  { sellingPrice: 118, taxes: [included('CGST', 9), included('SGST', 9)] },
  { sellingPrice: 50, quantity: 2, discountPercent: 10, taxes: [onTop('cess ', 5)] },
  { sellingPrice: 10, taxes: [onTop('CESS', 5), { ...onTop('Off', 3), enabled: false }] },
  { sellingPrice: 7, taxes: [included('Zero', 0)] },
];
const discount = { type: 'percentage', value: 10 };

const EXPECTED = {
  discountProduct: 10,
  discountExtra: 20.7,
  totalDiscount: 30.7,
  totalTax: 4.5,
  inclTaxAdjustment: -1.8,
  gstSummary: [
    { rate: 0, taxableValue: 6.3, tax: 0 },
    { rate: 5, taxableValue: 90, tax: 4.5 },
    { rate: 18, taxableValue: 90, tax: 16.2 },
  ],
  taxSummary: {
    rows: [
      { name: 'cess', rate: 5, included: false, taxableValue: 90, tax: 4.5 },
      { name: 'CGST', rate: 9, included: true, taxableValue: 90, tax: 8.1 },
      { name: 'SGST', rate: 9, included: true, taxableValue: 90, tax: 8.1 },
    ],
    taxableValue: 180,
    tax: 20.7,
  },
};

describe('the taxes of a bill', () => {
  it('are the same in the cart and read back from the stored bill', () => {
    expect(computeCartTotals(LINES, discount, [], 0, 2)).toMatchObject(EXPECTED);
    expect(storedOrderMoneySummary(cartBody({ lines: LINES, discount }), 2)).toEqual(EXPECTED);
  });

  it('are listed once each, and a tax without a name is called by its rate', () => {
    const taxes = [{ taxPercentage: 5, approachType: 1 }];
    const { taxBreakdown, taxSummary } = computeCartTotals([...LINES, { sellingPrice: 100, taxes }], null, [], 0, 2);
    expect(taxBreakdown.map(({ name, value }) => [name, value])).toEqual([
      ['CGST', 9],
      ['SGST', 9],
      ['cess', 4.5],
      ['CESS', 0.5],
      ['Tax 5%', 5],
    ]);
    expect(taxSummary.rows[1]?.name).toBe('Tax 5%');
  });

  it('are not worked out again for a bill of an older version, which lacks the discount shares of its lines', () => {
    const bill: BillRecord = cartBody({ lines: LINES });
    const listOrderItems = linesOf(bill).map(({ billDiscountShare: _share, ...line }) => line);
    expect(storedOrderMoneySummary({ ...bill, listOrderItems }, 2)).toBeNull();
  });
});

it('the discount on the whole bill is the total discount less the discounts of its lines', () => {
  const lines = [{ totalDiscount: 10 }, { totalDiscount: 5 }];
  expect(orderDiscountRemainder({ totalDiscount: 20 }, lines)).toBe(5);
  expect(orderDiscountRemainder({ totalDiscount: 20 }, [{ ...lines[0], billDiscountShare: 0 }])).toBe(0);
});
