// The number under which a customer gets receipts and reminders by chat message, and whether he wants any.

import type { CustomerRecord } from '../../../contracts/records.ts';

const SHORTEST = 8;
const LONGEST = 15;

const digitsOf = (value: unknown) => String(value ?? '').replace(/\D/g, '');

/** Country code and number in digits alone; empty when that can't be one. */
export function whatsAppNumberOf(countryCode: unknown, mobile: unknown): string {
  const [country, own] = [digitsOf(countryCode), digitsOf(mobile).replace(/^0+/, '')];
  const number = country + own;
  return country !== '' && own !== '' && number.length >= SHORTEST && number.length <= LONGEST ? number : '';
}

export const isWhatsAppOptedOut = (customer: CustomerRecord | null): boolean => customer?.whatsappOptOut === true;

/** Typed by hand, it is still the number of a customer who wants no messages. */
export function isOptedOutNumber(customer: CustomerRecord | null, countryCode: unknown, mobile: unknown): boolean {
  const number = whatsAppNumberOf(countryCode, mobile);
  if (customer === null || number === '' || !isWhatsAppOptedOut(customer)) return false;
  return number === whatsAppNumberOf(customer.mobileNumberCountryCode, customer.mobileNumber);
}
