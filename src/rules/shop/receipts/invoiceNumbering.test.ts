import { expect, test } from 'vitest';
import { isValidInvoicePrefix, nextInvoiceNumberPreview, receiptSettingsWithPrefix } from './invoiceNumbering.ts';

test.each([
  ['', true],
  ['INV-', true],
  ['A/B-9', true],
  [' INV ', true],
  ['INV_', false],
  ['INV 1', false],
  ['ABCDEFGHI', false],
])('the prefix "%s" may be saved: %s', (prefix, isValid) => expect(isValidInvoicePrefix(prefix)).toBe(isValid));

test.each([
  ['INV-', '0007', 'INV-7'],
  ['', 12, '12'],
  ['INV-', '000', null],
  ['INV-', '12a', null],
  ['INV-', '', null],
])('the prefix "%s" and the next number %j give the invoice number %s', (prefix, sequence, next) =>
  expect(nextInvoiceNumberPreview(prefix, sequence)).toBe(next),
);

test('saving a new invoice prefix does not change how receipts look', () => {
  const settings = { footer: 'Bye', lineSpacing: 2, billLogo: 'x', receiptIdPrefix: 'OLD' };
  expect(receiptSettingsWithPrefix(settings, ' N- ')).toEqual({ footer: 'Bye', receiptIdPrefix: 'N-' });
});
