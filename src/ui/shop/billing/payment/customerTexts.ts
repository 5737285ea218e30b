import { type JsonRecord, text } from '../../../../rules/values.ts';

/** "+91 98450 11276"; empty without one. */
export function customerPhoneOf({ mobileNumber, mobileNumberCountryCode, phone }: JsonRecord): string {
  const number = text(mobileNumber) ?? text(phone) ?? '';
  const code = text(mobileNumberCountryCode);
  return number !== '' && code !== null ? `+${code.replace(/^\+/, '')} ${number}` : number;
}
