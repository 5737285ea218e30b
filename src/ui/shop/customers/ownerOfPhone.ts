import type { CustomerRecord } from '../../../contracts/records.ts';
import { normalizePhone } from '../../base/phone/validatePhone.ts';

const SHORTEST = 6; // digits of a mobile number

const codeOf = (value: unknown) => String(value ?? '').replace(/\D/g, '');

/**
 * Who has the number that is being typed for somebody else. The server takes no number twice and says so only at the upload, when the new
 * customer's bills already wait for him.
 */
export function ownerOfPhone(
  customers: readonly CustomerRecord[],
  edited: CustomerRecord | null,
  dialCode: string,
  typed: string,
): CustomerRecord | null {
  const number = normalizePhone(typed);
  if (number.length < SHORTEST) return null;
  const has = ({ uuid, mobileNumber, mobileNumberCountryCode }: CustomerRecord) =>
    uuid !== edited?.uuid &&
    normalizePhone(String(mobileNumber ?? '')) === number &&
    codeOf(mobileNumberCountryCode) === dialCode;
  return customers.find(has) ?? null;
}
