import { expect, test } from 'vitest';
import {
  mergeSplitTaxRows,
  swapTaxWord,
  type TaxMode,
  taxLabelWithRate,
  taxModeOfNames,
  taxSummaryTitleKey,
} from './taxWording.ts';

test.each<[names: string[], title: string, mode: TaxMode]>([
  [['CGST 2.5%', 'SGST 2.5%'], 'receipt.gstSummary', 'GST'],
  [['utgst'], 'receipt.gstSummary', 'GST'],
  [['VAT 5%', ' '], 'receipt.vatSummary', 'VAT'],
  [['VAT', 'IGST'], 'receipt.taxSummaryTitle', 'Tax'],
  [['Service tax'], 'receipt.taxSummaryTitle', 'Tax'],
  [['Elevator levy'], 'receipt.taxSummaryTitle', 'Tax'],
  [[], 'receipt.gstSummary', 'GST'],
])('the word for the tax is found from taxes named %j', (names, title, mode) => {
  expect(taxSummaryTitleKey(names)).toBe(title);
  expect(taxModeOfNames(names)).toBe(mode);
});

test('a shop abroad without a named tax reads "Tax", not "GST"', () => {
  expect(taxModeOfNames([''], false)).toBe('Tax');
});

test.each<[text: string, vat: string, tax: string]>([
  ['Tax (GST), less refund tax', 'Tax (VAT), less refund tax', 'Tax, less refund tax'],
  ['Sales (without GST)', 'Sales (without VAT)', 'Sales (without tax)'],
  ['GST collected {amount}', 'VAT collected {amount}', 'Tax collected {amount}'],
  ['Not your income. GST is owed.', 'Not your income. VAT is owed.', 'Not your income. Tax is owed.'],
  ['GSTIN and CGST', 'GSTIN and CGST', 'GSTIN and CGST'],
])('in "%s", GST becomes the shop’s word for its tax', (text, vat, tax) => {
  expect([swapTaxWord(text, 'GST'), swapTaxWord(text, 'VAT'), swapTaxWord(text, 'Tax')]).toEqual([text, vat, tax]);
});

test.each([
  [{ name: 'VAT', percentage: 5 }, 'VAT 5%'],
  [{ name: 'GST 5%', percentage: 5 }, 'GST 5%'],
  [{ name: '', percentage: 12.5 }, '12.5%'],
  [{ name: 'Cess' }, 'Cess'],
  [{ name: 'Levy', percentage: null, price: 0.33333 }, 'Levy 0.333%'],
])('the tax %j is labelled with its rate', (tax, label) => {
  expect(taxLabelWithRate(tax)).toBe(label);
});

test('the rows of CGST and SGST become one row, except in a shop that charges GST', () => {
  const half = { rate: 9, included: false, taxableValue: 500, tax: 45 };
  const other = { name: 'CGST', rate: 9, included: true, taxableValue: 100, tax: 7.627 };
  const order = {
    number: 7,
    totals: { total: 590, byTax: { rows: [{ ...half, name: 'CGST' }, { ...half, name: ' sgst' }, other] } },
  };

  expect(mergeSplitTaxRows(order, 'GST')).toBe(order);
  expect(mergeSplitTaxRows(order, 'VAT')).toEqual({
    number: 7,
    totals: {
      total: 590,
      byTax: {
        rows: [
          { name: 'VAT', rate: 18, included: false, taxableValue: 500, tax: 90 },
          { ...other, name: 'VAT', rate: 18 },
        ],
      },
    },
  });
  expect(order.totals.byTax.rows).toHaveLength(3);
  expect(mergeSplitTaxRows({ totals: { byTax: null } }, 'VAT')).toEqual({ totals: { byTax: null } });
});
