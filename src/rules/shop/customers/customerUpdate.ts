// Builds the record that changes a customer on the server. The server deletes every field that is missing in it, and older
// records name some fields differently: setting a date must not delete the customer's birthday.

import type { CustomerRecord } from '../../../contracts/records.ts';
import type { Customer } from './customerRecord.ts';

/** `updatedDate`: the current time, written by `utcStamp`. */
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
