import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { normalizePhone } from '../../base/phone/validatePhone.ts';

const SHORTEST = 6; // digits of a mobile number

/**
 * Finds the customer who already has the number that is being typed for another one. The server accepts no number twice but says so only at
 * the upload, when the new customer's bills already wait for him.
 */
export function ownerOfPhone(
  customers: readonly Customer[],
  edited: Customer | null,
  dialCode: string,
  typed: string,
): Customer | null {
  const number = normalizePhone(typed);
  if (number.length < SHORTEST) return null;
  const has = ({ uuid, mobileNumber, mobileNumberCountryCode }: Customer) =>
    uuid !== edited?.uuid && normalizePhone(mobileNumber) === number && mobileNumberCountryCode === dialCode;
  return customers.find(has) ?? null;
}
