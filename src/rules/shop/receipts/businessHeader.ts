// The shop, as it stands at the top of a receipt and as its owner describes it. Replies and older records name the same thing differently.

import { type JsonRecord, trimmedTextOf } from '../../values.ts';

export type BusinessHeader = ReturnType<typeof receiptBusinessHeader>;
export function receiptBusinessHeader(business: JsonRecord) {
  const first = (...names: readonly string[]) =>
    names.map((name) => trimmedTextOf(business[name])).find((word) => word !== '') ?? '';
  return {
    name: first('name', 'businessName'),
    phone: first('phone', 'businessPhone', 'mobileNumber'),
    address: first('address', 'businessAddress'),
    city: first('city'),
    taxNumber: first('taxNumber', 'businessTaxNumber', 'tax', 'gstNumber'),
    website: first('website', 'businessWebSite', 'webSite'),
  };
}

/** Null for anything but digits above 0. */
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
