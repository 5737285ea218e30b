// The customer of a bill in a few words. A record of an online order has other names for them than the shop's own.

import { type JsonRecord, text } from '../../../../rules/values.ts';

export const customerNameOf = ({ displayName, name }: JsonRecord): string => text(displayName) ?? text(name) ?? '';

/** "+91 98450 11276"; empty without one. */
export function customerPhoneOf({ mobileNumber, mobileNumberCountryCode, phone }: JsonRecord): string {
  const number = text(mobileNumber) ?? text(phone) ?? '';
  const code = text(mobileNumberCountryCode);
  return number !== '' && code !== null ? `+${code.replace(/^\+/, '')} ${number}` : number;
}
