// Checks one row of a file with customers. The checks are as strict as those of the customer form, because nobody looks at each
// of a thousand rows.

import { DIAL_CODES } from '../../src/rules/dialCodes.ts';
import { COUNTRIES } from '../reference/countries.ts';

export interface ImportedCells {
  readonly rowNo: number;
  readonly name: string;
  readonly phone: string;
  readonly email: string;
  readonly openingCredit: string;
  readonly notes: string;
}

export interface ImportRules {
  readonly decimals: number;
  /** The phone code of the shop's own country. */
  readonly phoneCode: string;
  readonly mayAddCredit: boolean;
  /** Whether a customer of the shop has this number already. */
  readonly isPhoneKnown: (phoneCode: string, mobileNumber: string) => boolean;
  readonly isEmailKnown: (email: string) => boolean;
}

export interface ImportedCustomer extends Omit<ImportedCells, 'openingCredit'> {
  readonly status: 'ok' | 'exists' | 'error';
  readonly field?: 'name' | 'phone' | 'email' | 'openingCredit';
  readonly errorCode?: string;
  readonly message?: string;
  readonly dupOfRow?: number;
  readonly phoneCode: string;
  readonly mobileNumber: string;
  readonly openingCredit: number | null;
}

type Problem = Pick<ImportedCustomer, 'field' | 'errorCode' | 'message' | 'dupOfRow'>;
type Phone = Pick<ImportedCustomer, 'phoneCode' | 'mobileNumber'>;

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const GROUPED = /^\d{1,3}(?:,\d{2,3})+(?=\.|$)/;
const AMOUNT = /^\d+(?:\.(\d*))?$/;
const ROUNDED_OFF = /^\d(?:[.,]\d+)?E\+?\d+$/i; // Excel shows, and also saves, a long number in a narrow column like this
const MOST_CREDIT = 99_999_999.99;
const [NAME, EMAIL_LENGTH, NOTES] = [64, 100, 255];
const ANY_MOBILE = /^[1-9]\d{5,13}$/;
const CODES = [...new Set([...DIAL_CODES.map(({ dialCode }) => dialCode), ...COUNTRIES.map(({ phoneCode }) => phoneCode)])];

function isMobile(phoneCode: string, number: string): boolean {
  const known = DIAL_CODES.find(({ dialCode }) => dialCode === phoneCode);
  if (!known) return ANY_MOBILE.test(number);
  return number.length >= known.min && number.length <= known.max && known.firstDigits.includes(number.slice(0, 1));
}

/** The phone number with its country, or what is wrong with it. */
function phoneOf(written: string, homeCode: string): Phone | Problem {
  const wrong = (errorCode: string, message?: string): Problem => ({ field: 'phone', errorCode, ...(message && { message }) });
  if (written === '') return wrong('phoneRequired');
  if (ROUNDED_OFF.test(written)) {
    return wrong('phoneInvalid', `Excel has rounded this number to ${written}. Format the column as text and type it again.`);
  }
  const plain = written.replace(/[\s\-.()/\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '').replace(/^'/, '');
  const isWhole = /^(?:\+|00)/.test(plain);
  const digits = plain.replace(/^(?:\+|00)/, '');
  if (!/^\d+$/.test(digits)) return wrong('phoneInvalid');
  // Excel drops the "+". Without it a number of this country may look like one of another.
  if (!isWhole && isMobile(homeCode, digits.replace(/^0/, ''))) return wrong('phoneCountryCode');
  const codes = CODES.filter((code) => digits.startsWith(code));
  const split = codes
    .map((phoneCode) => ({ phoneCode, mobileNumber: digits.slice(phoneCode.length).replace(/^0/, '') }))
    .find(({ phoneCode, mobileNumber }) => isMobile(phoneCode, mobileNumber));
  return split ?? wrong(isWhole && codes.length > 0 ? 'phoneInvalid' : 'phoneCountryCode');
}

function creditOf(written: string, decimals: number): number | null | Problem {
  if (written === '') return null;
  const plain = GROUPED.test(written) ? written.replaceAll(',', '') : written;
  const [isAmount, fraction = ''] = AMOUNT.exec(plain) ?? [];
  const wrong = (errorCode: string): Problem => ({ field: 'openingCredit', errorCode });
  if (!isAmount || fraction.length > decimals) return wrong('openingCreditInvalid');
  return Number(plain) > MOST_CREDIT ? wrong('openingCreditTooLarge') : Number(plain);
}

/** Checks row after row, and remembers phone numbers and e-mail addresses to find those that appear twice in the file. */
export function createImportCheck(rules: ImportRules): (cells: ImportedCells) => ImportedCustomer {
  const [phones, emails] = [new Map<string, number>(), new Map<string, number>()];

  function problemOf(
    { name, email, notes }: ImportedCells,
    phone: Phone | Problem,
    credit: number | null | Problem,
  ): Problem | null {
    if (name === '') return { field: 'name', errorCode: 'nameRequired' };
    if (name.length > NAME) return { field: 'name', errorCode: 'nameTooLong' };
    if (!('phoneCode' in phone)) return phone;
    const samePhone = phones.get(phone.phoneCode + phone.mobileNumber);
    if (samePhone !== undefined) return { field: 'phone', errorCode: 'phoneDuplicateInFile', dupOfRow: samePhone };
    if (rules.isPhoneKnown(phone.phoneCode, phone.mobileNumber)) return { field: 'phone', errorCode: 'phoneExists' };
    if (email !== '' && !EMAIL.test(email)) return { field: 'email', errorCode: 'emailInvalid' };
    if (email.length > EMAIL_LENGTH) return { field: 'email', errorCode: 'emailTooLong' };
    const sameEmail = emails.get(email.toLowerCase());
    if (sameEmail !== undefined) return { field: 'email', errorCode: 'emailDuplicateInFile', dupOfRow: sameEmail };
    if (email !== '' && rules.isEmailKnown(email)) return { field: 'email', errorCode: 'emailExists' };
    if (typeof credit === 'object' && credit) return credit;
    if (credit && !rules.mayAddCredit) return { field: 'openingCredit', errorCode: 'openingCreditNotAllowed' };
    return notes.length > NOTES ? { errorCode: 'notesTooLong' } : null;
  }

  return (cells) => {
    const phone = phoneOf(cells.phone, rules.phoneCode);
    const credit = creditOf(cells.openingCredit, rules.decimals);
    const problem = problemOf(cells, phone, credit);
    const { phoneCode, mobileNumber } = 'phoneCode' in phone ? phone : { phoneCode: '', mobileNumber: '' };
    const { rowNo } = cells;
    if (phoneCode !== '' && !phones.has(phoneCode + mobileNumber)) phones.set(phoneCode + mobileNumber, rowNo);
    if (cells.email !== '' && !emails.has(cells.email.toLowerCase())) emails.set(cells.email.toLowerCase(), rowNo);
    const openingCredit = typeof credit === 'number' ? credit : null;
    const status = problem === null ? 'ok' : problem.errorCode === 'phoneExists' ? 'exists' : 'error';
    return { ...cells, phoneCode, mobileNumber, openingCredit, status, ...problem };
  };
}
