// The checks of the customer form, and the reasons why a customer can't be deleted.

import { clampDecimals } from '../../../rules/rounding.ts';
import { text } from '../../../rules/values.ts';
import type { WrongAnswer } from '../../base/phone/validatePhone.ts';

export const TAX_ID_MAX_LENGTH = 20;
export const GSTIN_LENGTH = 15;
const OPENING_BALANCE_MAX = 99_999_999.99;
const INDIA_DIAL_CODE = '91';
const GSTIN_PATTERN = /^\d{2}[A-Z]{5}\d{4}[A-Z][1-9A-Z]Z[\dA-Z]$/;
const PLAIN_NUMBER = /^\d*\.?(\d*)$/;
const SETTLED_BELOW = 0.005; // currency units

const isIndiaDialCode = (code: string) => code.trim().replace(/^\+/, '') === INDIA_DIAL_CODE;

/** The number in the form in which it is saved; null when the field is empty. */
export function normalizeTaxId(dialCode: string, typed: string): string | null {
  const number = text(typed);
  return number !== null && isIndiaDialCode(dialCode) ? number.toUpperCase() : number;
}

export function taxIdProblem(dialCode: string, typed: string): WrongAnswer | null {
  const number = normalizeTaxId(dialCode, typed);
  if (number === null) return null;
  if (isIndiaDialCode(dialCode)) return GSTIN_PATTERN.test(number) ? null : { key: 'customers.gstinInvalid' };
  return number.length > TAX_ID_MAX_LENGTH ? { key: 'customers.taxIdTooLong' } : null;
}

/** Checks the amount that a new customer owes already. */
export function openingBalanceProblem(typed: string, decimals: number): WrongAnswer | null {
  const amount = text(typed);
  if (amount === null) return null;
  const fraction = PLAIN_NUMBER.exec(amount)?.[1];
  if (fraction === undefined || amount === '.' || fraction.length > clampDecimals(decimals)) {
    return { key: 'customers.invalidOpeningBalance' };
  }
  return Number(amount) > OPENING_BALANCE_MAX ? { key: 'customers.openingBalanceTooLarge' } : null;
}

/** Why a customer can't be deleted while money is open between him and the shop; null when he can. `balance` is below 0 when he owes it. */
export function deleteCustomerRefusal(
  name: string,
  balance: number,
  formatMoney: (amount: number) => string,
): WrongAnswer | null {
  if (Math.abs(balance) < SETTLED_BELOW) return null;
  const values = { name: name || 'This customer', amount: formatMoney(Math.abs(balance)) };
  return { key: balance > 0 ? 'customers.deleteHasAdvance' : 'customers.deleteOwes', values };
}
