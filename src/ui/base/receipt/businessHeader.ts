// Who sells, at the top of a receipt. Replies and older records name the same thing differently.

import { isRecord, type JsonRecord, text } from '../../../rules/values.ts';

export interface BusinessHeader {
  readonly name: string;
  readonly phone: string;
  readonly address: string;
  readonly city: string;
  readonly taxNumber: string;
  readonly website: string;
}

export function receiptBusinessHeader(business: JsonRecord): BusinessHeader {
  const first = (...names: readonly string[]) =>
    names.map((name) => text(String(business[name] ?? ''))).find((word) => word !== null) ?? '';
  return {
    name: first('name', 'businessName'),
    phone: first('phone', 'businessPhone', 'mobileNumber'),
    address: first('address', 'businessAddress'),
    city: first('city'),
    taxNumber: first('taxNumber', 'businessTaxNumber', 'tax', 'gstNumber'),
    website: first('website', 'businessWebSite', 'webSite'),
  };
}

/** Out of a reply, which may have it under a name or be it. */
export const businessHeaderIn = ({ data, business, ...reply }: JsonRecord): BusinessHeader =>
  receiptBusinessHeader([data, business].find(isRecord) ?? reply);
