// A change of a customer is sent as the whole record, and what is missing in it is gone. Older records spell some fields otherwise: setting a
// date must not cost anybody his birthday.

import type { CustomerRecord, Fields } from '../../../contracts/records.ts';
import { numberOf, text } from '../../values.ts';

export type StoredCustomer = CustomerRecord & Fields<'dateOfBirth' | 'gstin'>;

const dayOf = (value: unknown) => text(value)?.slice(0, 10) ?? null;

/** What a counter may change of him, as it is known, whatever the record calls it. */
export function customerFieldsOf(customer: StoredCustomer) {
  const limit = numberOf(customer.creditLimit);
  const hasLimit = customer.enableCreditLimit == null ? limit !== 0 : Boolean(customer.enableCreditLimit);
  return {
    displayName: customer.displayName,
    mobileNumberCountryCode: customer.mobileNumberCountryCode ? String(customer.mobileNumberCountryCode) : null,
    mobileNumber: customer.mobileNumber,
    email: text(customer.email),
    address: text(customer.address),
    gender: numberOf(customer.gender),
    dob: dayOf(customer.dob) ?? dayOf(customer.dateOfBirth),
    enableCreditLimit: hasLimit,
    creditLimit: hasLimit ? limit : 0,
    vatNumber: text(customer.vatNumber) ?? text(customer.gstin),
    note: text(customer.note),
    nextCollectionDate: dayOf(customer.nextCollectionDate),
  };
}

/** `updatedDate`: now, as records are stamped. */
export const customerUpdateBody = (customer: StoredCustomer, updatedDate: string, changes: CustomerRecord = {}) => ({
  serverId: customer.serverId,
  ...customerFieldsOf(customer),
  updatedDate,
  ...changes,
});
