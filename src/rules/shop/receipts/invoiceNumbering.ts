// What a shop sets for its invoice numbers. The server counts; the shop chooses what stands before the count.

import { type JsonRecord, numberOf, trimmedTextOf } from '../../values.ts';

export const INVOICE_PREFIX_KEY = 'RECEIPT.INVOICEPREFIX';
export const NEXT_INVOICE_SEQ_KEY = 'RECEIPT.NEXTINVOICESEQ';
export const INVOICE_PREFIX_MAX_LENGTH = 8;
export const INVOICE_PREFIX_PATTERN = /^[A-Za-z0-9/-]{0,8}$/;

/** How receipts look is saved elsewhere; a new prefix must leave that as the server has it. */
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

/** Null when the server has not told how far it has counted. */
export function nextInvoiceNumberPreview(prefix: unknown, nextSequence: unknown): string | null {
  const digits = trimmedTextOf(nextSequence);
  if (!/^\d+$/.test(digits) || numberOf(digits) === 0) return null;
  return trimmedTextOf(prefix) + digits.replace(/^0+/, '');
}

export function receiptSettingsWithPrefix(settings: JsonRecord, prefix: unknown): JsonRecord {
  const kept = Object.entries(settings).filter(([name]) => !RECEIPT_DEVICE_ONLY_FIELDS.includes(name));
  return { ...Object.fromEntries(kept), receiptIdPrefix: trimmedTextOf(prefix) };
}
