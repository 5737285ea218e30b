import { expect, test } from 'vitest';
import type { TaxEntry } from '../billing/linePricing.ts';
import { taxRateLabel, toReceiptLine } from './receiptLine.ts';

const included = (name: string, taxPercentage: number): TaxEntry => ({ name, taxPercentage, approachType: 0 });
const onTop = (name: string, taxPercentage: number): TaxEntry => ({ name, taxPercentage, approachType: 1 });

test.each([
  ['18%', [onTop('CGST', 9), onTop('SGST', 9)]],
  ['18%', [onTop('UTGST 9', 9), onTop('CGST 9', 9)]],
  ['5% incl + 12%', [included('CGST', 2.5), included('SGST', 2.5), onTop('IGST', 12)]],
  ['9% incl + 9%', [included('CGST', 9), onTop('SGST', 9)]],
  ['5% + 10%', [included('VAT', 5), { ...included('Service', 10), enabled: null }, { ...included('Old', 7), enabled: false }]],
  ['', [onTop('Zero', 0)]],
  ['', null],
])('a line’s tax reads %j', (label, taxes) => expect(taxRateLabel(taxes)).toBe(label));

test('a line without figures gets them from its price', () => {
  const line = { name: 'Tea', price: 10, modifierPrice: 2, quantity: 3, taxes: [included('VAT', 5)] };
  expect(toReceiptLine(line)).toMatchObject({ name: 'Tea', price: 10, totalPrice: 36, discountAmount: 0, taxLabel: '5%' });
  const priced = { sellingPrice: 12, price: 10, quantity: 2, grossPrice: 24, totalDiscount: 4, totaltaxPercentage: 5 };
  expect(toReceiptLine(priced)).toMatchObject({ price: 12, totalPrice: 24, totalDiscount: 4, discountAmount: 4, taxPercent: 5 });
});
