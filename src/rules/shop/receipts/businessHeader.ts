// The shop's details, printed on receipts and edited by the owner. Replies and older records name some fields differently.

import { firstTextIn, type JsonRecord, trimmedTextOf } from '../../values.ts';

export type BusinessHeader = ReturnType<typeof receiptBusinessHeader>;
export const receiptBusinessHeader = (business: JsonRecord) => ({
  name: firstTextIn(business, 'name', 'businessName'),
  phone: firstTextIn(business, 'phone', 'businessPhone', 'mobileNumber'),
  address: firstTextIn(business, 'address', 'businessAddress'),
  city: trimmedTextOf(business.city),
  taxNumber: firstTextIn(business, 'taxNumber', 'businessTaxNumber', 'tax', 'gstNumber'),
  website: firstTextIn(business, 'website', 'businessWebSite', 'webSite'),
});

/** Null unless the value is a number above 0. */
export function businessTypeIdOf(value: unknown): number | null {
  const digits = String(value ?? '').trim();
  return /^\d+$/.test(digits) && Number(digits) > 0 ? Number(digits) : null;
}

export type BusinessDetail = ReturnType<typeof readBusinessDetail>;
export const readBusinessDetail = (business: JsonRecord) => ({
  ...receiptBusinessHeader(business),
  description: trimmedTextOf(business.description),
  /** Null while none is chosen. */
  businessTypeId: businessTypeIdOf(business.businessTypeId),
});
