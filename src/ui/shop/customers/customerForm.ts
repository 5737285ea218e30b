// The values of the customer form, and the request that is made from them. The fields have the names of the record, so that the server's
// refusals find their fields.

import { type Customer, readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { digitsOf, numberOf, text } from '../../../rules/values.ts';
import { normalizePhone } from '../../base/phone/validatePhone.ts';
import { normalizeTaxId } from './customerChecks.ts';

export const Gender = Object.freeze({ NONE: '0', MALE: '1', FEMALE: '2' });
export type Gender = (typeof Gender)[keyof typeof Gender];

/** Days are keys ("2026-12-30"), or empty; amounts are kept as typed. */
export interface CustomerForm {
  readonly displayName: string;
  /** Digits only. */
  readonly mobileNumberCountryCode: string;
  readonly mobileNumber: string;
  readonly email: string;
  readonly address: string;
  readonly gender: Gender;
  readonly dob: string;
  readonly vatNumber: string;
  readonly enableCreditLimit: boolean;
  readonly creditLimit: string;
  /** What a new customer already owes. */
  readonly openingBalance: string;
  readonly nextCollectionDate: string;
  readonly note: string;
  readonly whatsappOptOut: boolean;
}

export const MAX_LENGTH = Object.freeze({ displayName: 64, mobileNumber: 15, email: 100, address: 255, note: 255 });

const genderOf = (value: unknown): Gender => Object.values(Gender).find((gender) => gender === String(value)) ?? Gender.NONE;

/** `shopCode`: the country code with which a new number begins. */
export function formOf(customer: Customer | null, shopCode: string): CustomerForm {
  const known = customer ?? readCustomer({});
  return {
    displayName: known.displayName,
    mobileNumberCountryCode: known.mobileNumberCountryCode || digitsOf(shopCode),
    mobileNumber: known.mobileNumber,
    email: known.email ?? '',
    address: known.address ?? '',
    gender: genderOf(known.gender),
    dob: known.dob ?? '',
    vatNumber: known.vatNumber ?? '',
    enableCreditLimit: known.enableCreditLimit,
    creditLimit: String(known.creditLimit),
    openingBalance: '',
    nextCollectionDate: known.nextCollectionDate ?? '',
    note: known.note ?? '',
    whatsappOptOut: known.whatsappOptOut,
  };
}

/** A stored number that nobody has changed is neither checked nor rewritten, even if it would be refused today. */
export function isPhoneChanged(form: CustomerForm, customer: Customer | null): boolean {
  if (!customer) return true;
  return (
    customer.mobileNumberCountryCode !== form.mobileNumberCountryCode ||
    normalizePhone(customer.mobileNumber) !== normalizePhone(form.mobileNumber)
  );
}

/** The request for a new customer and for a changed one. `updatedDate`: the current time in the form that records use. */
export function customerBodyOf(form: CustomerForm, customer: Customer | null, updatedDate: string) {
  return {
    displayName: form.displayName.trim(),
    mobileNumberCountryCode: text(form.mobileNumberCountryCode),
    mobileNumber: customer && !isPhoneChanged(form, customer) ? customer.mobileNumber : normalizePhone(form.mobileNumber),
    email: text(form.email),
    address: text(form.address),
    gender: Number(form.gender),
    dob: text(form.dob),
    nextCollectionDate: text(form.nextCollectionDate),
    enableCreditLimit: form.enableCreditLimit,
    creditLimit: form.enableCreditLimit ? numberOf(form.creditLimit) : 0,
    vatNumber: normalizeTaxId(form.mobileNumberCountryCode, form.vatNumber),
    note: text(form.note),
    whatsappOptOut: form.whatsappOptOut,
    updatedDate,
  };
}
