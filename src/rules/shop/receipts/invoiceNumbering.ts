// The shop's settings for invoice numbers. The server does the counting; the shop chooses the prefix before the count.

import { type JsonRecord, numberOf, trimmedTextOf } from '../../values.ts';

export const INVOICE_PREFIX_KEY = 'RECEIPT.INVOICEPREFIX';
export const NEXT_INVOICE_SEQ_KEY = 'RECEIPT.NEXTINVOICESEQ';
export const INVOICE_PREFIX_MAX_LENGTH = 8;
export const INVOICE_PREFIX_PATTERN = /^[A-Za-z0-9/-]{0,8}$/;

/**
 * The settings for the look of receipts, which are saved elsewhere. Saving a new prefix leaves them out, so that the server keeps
 * its own values.
 */
export const RECEIPT_DEVICE_ONLY_FIELDS: readonly string[] = Object.freeze([
  'showItemCode',
  'showBalanceAmount',
  'termsAndConditions',
  'paddingTop',
  'paddingBottom',
  'paddingLeft',
  'paddingRight',
  'lineSpacing',
  'billLogo',
  'removeBillLogo',
]);

export const isValidInvoicePrefix = (prefix: unknown): boolean => INVOICE_PREFIX_PATTERN.test(trimmedTextOf(prefix));

export const invoicePrefixExample = (prefix: unknown): string =>
  [1, 2, 3].map((count) => trimmedTextOf(prefix) + count).join(', ');

/** Null when the server hasn't sent its count. */
export function nextInvoiceNumberPreview(prefix: unknown, nextSequence: unknown): string | null {
  const digits = trimmedTextOf(nextSequence);
  if (!/^\d+$/.test(digits) || numberOf(digits) === 0) return null;
  return trimmedTextOf(prefix) + digits.replace(/^0+/, '');
}

export function receiptSettingsWithPrefix(settings: JsonRecord, prefix: unknown): JsonRecord {
  const kept = Object.entries(settings).filter(([name]) => !RECEIPT_DEVICE_ONLY_FIELDS.includes(name));
  return { ...Object.fromEntries(kept), receiptIdPrefix: trimmedTextOf(prefix) };
}
