import { expect, test } from 'vitest';
import { cleanSum } from '../../../rules/rounding.ts';
import { orderTotals } from '../../../rules/shop/billing/billTotals.ts';
import { receiptBusinessHeader } from '../../../rules/shop/receipts/businessHeader.ts';
import { sampleReceiptOrder } from './sampleReceipt.ts';

test('the sample is the receipt of a bill that adds up', () => {
  const { items, totals, paymentLines, customer } = sampleReceiptOrder('971', '2026-03-05T09:30:00Z');
  const taxes = (taxPercentage: number, approachType: number) =>
    ['CGST', 'SGST'].map((name) => ({ name, taxPercentage, approachType }));
  const lines = items.map(({ price, quantity, totalDiscount = 0, totalPrice, taxPercent }) => ({
    sellingPrice: price,
    quantity,
    discountPercent: (totalDiscount / totalPrice) * 100,
    taxes: taxPercent === 5 ? taxes(2.5, 0) : taxes(9, 1),
  }));
  const bill = orderTotals(lines, { type: 'percentage', value: 5 }, [{ type: 1, amount: 20 }], 1);
  const itemsAsShown = bill.grossPrice - bill.totalDiscount + bill.totalTax;
  const { gstSummary, taxSummary, ...figures } = totals;
  expect(figures).toEqual({
    subtotal: bill.grossPrice,
    discountAmount: bill.totalDiscount,
    discountProduct: bill.discountProduct,
    totalExtraDiscount: bill.discountExtra,
    taxAmount: bill.totalTax,
    totalTaxIncluded: bill.totalTaxIncluded,
    inclTaxAdjustment: cleanSum(bill.priced.itemsTotal - itemsAsShown),
    taxableValue: bill.priced.taxableValue,
    chargesAmount: bill.totalOtherCharges,
    roundOff: bill.roundOff,
    grandTotal: bill.netPrice,
  });
  const tax = cleanSum(bill.totalTax + bill.totalTaxIncluded);
  for (const rows of [gstSummary, taxSummary.rows]) expect(cleanSum(rows.reduce((sum, row) => sum + row.tax, 0))).toBe(tax);
  expect(paymentLines.reduce((sum, { amount }) => sum + amount, 0)).toBe(bill.netPrice);
  expect(customer.phone).toMatch(/^\+971 \d/);
});

test('a business’s header reads every spelling, and skips empty ones', () => {
  expect(
    receiptBusinessHeader({ name: ' ', businessName: 'Sunrise', mobileNumber: 501234567, tax: null, gstNumber: '32AB' }),
  ).toEqual({
    name: 'Sunrise',
    phone: '501234567',
    address: '',
    city: '',
    taxNumber: '32AB',
    website: '',
  });
});
