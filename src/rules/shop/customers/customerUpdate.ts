// A change of a customer is sent as the whole record, and what is missing in it is gone. Older records spell some fields otherwise: setting a
// date must not cost anybody his birthday.

import type { CustomerRecord } from '../../../contracts/records.ts';
import type { Customer } from './customerRecord.ts';

/** `updatedDate`: now, as records are stamped. */
export const customerUpdateBody = (customer: Customer, updatedDate: string, changes: CustomerRecord = {}) => ({
  serverId: customer.serverId,
  displayName: customer.record.displayName,
  mobileNumberCountryCode: customer.record.mobileNumberCountryCode ? String(customer.record.mobileNumberCountryCode) : null,
  mobileNumber: customer.record.mobileNumber,
  email: customer.email,
  address: customer.address,
  gender: customer.gender,
  dob: customer.dob,
  enableCreditLimit: customer.enableCreditLimit,
  creditLimit: customer.creditLimit,
  vatNumber: customer.vatNumber,
  note: customer.note,
  nextCollectionDate: customer.nextCollectionDate,
  updatedDate,
  ...changes,
});
