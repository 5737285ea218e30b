import { expect, test } from 'vitest';
import { cleanSum } from '../../../rules/rounding.ts';
import { orderTotals } from '../../../rules/shop/billing/billTotals.ts';
import { sampleReceiptOrder } from './sampleReceipt.ts';

test('the amounts on the sample receipt add up', () => {
  const { items, totals, payments, customer } = sampleReceiptOrder('971', '2026-03-05T09:30:00Z');
  const taxes = (taxPercentage: number, approachType: number) =>
    ['CGST', 'SGST'].map((name) => ({ name, taxPercentage, approachType }));
  const lines = items.map(({ price, quantity, discount, amount, tax }) => ({
    sellingPrice: price,
    quantity,
    discountPercent: (discount / amount) * 100,
    taxes: tax === '5%' ? taxes(2.5, 0) : taxes(9, 1),
  }));
  const bill = orderTotals(lines, { type: 'percentage', value: 5 }, [{ type: 1, amount: 20 }], 1, 2);
  const itemsAsShown = bill.grossPrice - bill.totalDiscount + bill.totalTax;
  const { byRate, byTax, breakdown: _, ...figures } = totals;
  expect(figures).toEqual({
    subtotal: bill.grossPrice,
    discount: bill.totalDiscount,
    discounts: { items: bill.discountProduct, bill: bill.discountExtra },
    tax: bill.totalTax,
    taxIncluded: bill.totalTaxIncluded,
    inclTaxAdjustment: cleanSum(bill.priced.itemsTotal - itemsAsShown, 2),
    taxableValue: bill.priced.taxableValue,
    charges: bill.totalOtherCharges,
    roundOff: bill.roundOff,
    grandTotal: bill.netPrice,
  });
  const tax = cleanSum(bill.totalTax + bill.totalTaxIncluded, 2);
  for (const rows of [byRate, byTax.rows]) expect(rows.reduce((sum, row) => sum + row.tax, 0)).toBeCloseTo(tax, 6);
  expect(payments.reduce((sum, { amount }) => sum + amount, 0)).toBe(bill.netPrice);
  expect(customer.phone).toMatch(/^\+971 \d/);
});
