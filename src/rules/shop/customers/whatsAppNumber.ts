// The number under which a customer gets receipts and reminders by chat message, and whether he wants any.

import { digitsOf } from '../../values.ts';
import type { Customer } from './customerRecord.ts';

const SHORTEST = 8;
const LONGEST = 15;

/** Country code and number as digits only; empty when they can't be a phone number. */
export function whatsAppNumberOf(countryCode: string, mobile: string): string {
  const [country, own] = [digitsOf(countryCode), digitsOf(mobile).replace(/^0+/, '')];
  const number = country + own;
  return country !== '' && own !== '' && number.length >= SHORTEST && number.length <= LONGEST ? number : '';
}

/** Whether a number, even one typed by hand, belongs to this customer and he wants no messages. */
export function isOptedOutNumber(customer: Customer | null, countryCode: string, mobile: string): boolean {
  const number = whatsAppNumberOf(countryCode, mobile);
  if (!customer?.whatsappOptOut || number === '') return false;
  return number === whatsAppNumberOf(customer.mobileNumberCountryCode, customer.mobileNumber);
}

export interface DialNumber {
  /** Digits with the country's code; empty without a number. */
  readonly dial: string;
  readonly valid: boolean;
}

const LONGEST_WITHOUT_CODE = 10;

/** The number to dial. Many numbers were typed with their country code already; customers without a code get the shop's. */
export function whatsAppDialNumber(customer: Customer, shopCode: string): DialNumber {
  const number = digitsOf(customer.mobileNumber).replace(/^0+/, '');
  if (number === '') return { dial: '', valid: false };
  const code = customer.mobileNumberCountryCode || digitsOf(shopCode);
  const hasCode = number.length > LONGEST_WITHOUT_CODE && number.startsWith(code);
  const dial = hasCode ? number : code + number;
  return { dial, valid: code !== '' && dial.length >= SHORTEST && dial.length <= LONGEST };
}
