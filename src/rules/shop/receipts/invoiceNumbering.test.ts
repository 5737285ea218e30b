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
])('after "%s" and %j comes %s', (prefix, sequence, next) => expect(nextInvoiceNumberPreview(prefix, sequence)).toBe(next));

test('a new prefix leaves the look of receipts as the server has it', () => {
  const settings = { footer: 'Bye', lineSpacing: 2, billLogo: 'x', receiptIdPrefix: 'OLD' };
  expect(receiptSettingsWithPrefix(settings, ' N- ')).toEqual({ footer: 'Bye', receiptIdPrefix: 'N-' });
});
