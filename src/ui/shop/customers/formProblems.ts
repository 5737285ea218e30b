// Everything that is wrong in the customer form, in the order of its fields. All problems are shown together, not one at each attempt.

import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { text } from '../../../rules/values.ts';
import { isEmailAddress } from '../../base/emailAddress.ts';
import { validatePhone, type WrongAnswer } from '../../base/phone/validatePhone.ts';
import { openingBalanceProblem, taxIdProblem } from './customerChecks.ts';
import { type CustomerForm, isPhoneChanged } from './customerForm.ts';

export interface FormProblem extends WrongAnswer {
  readonly field: keyof CustomerForm;
}

export interface FormRules {
  readonly decimals: number;
  /** Today's date key in the shop's time zone. */
  readonly today: string;
}

const isAmount = (typed: string) => text(typed) !== null && Number(typed) >= 0;

/** `customer`: as he is stored; null for a new one. A stored value that would be refused today is accepted as long as nobody changes it. */
export function formProblems(
  form: CustomerForm,
  customer: Customer | null,
  { decimals, today }: FormRules,
): readonly FormProblem[] {
  const { mobileNumberCountryCode: dialCode, vatNumber, nextCollectionDate } = form;
  const key = (wrong: boolean, name: WrongAnswer['key']): WrongAnswer | null => (wrong ? { key: name } : null);
  const isTaxIdChanged = customer === null || vatNumber.trim().toUpperCase() !== (customer.vatNumber ?? '').toUpperCase();
  const isLate = nextCollectionDate !== '' && nextCollectionDate < today;

  const answers: readonly [keyof CustomerForm, WrongAnswer | null][] = [
    ['displayName', key(text(form.displayName) === null, 'customers.nameRequired')],
    ['mobileNumberCountryCode', key(dialCode === '', 'customers.phoneCodeRequired')],
    ['mobileNumber', isPhoneChanged(form, customer) ? validatePhone(dialCode, form.mobileNumber) : null],
    ['email', key(text(form.email) !== null && !isEmailAddress(form.email.trim()), 'customers.invalidEmail')],
    ['creditLimit', key(form.enableCreditLimit && !isAmount(form.creditLimit), 'customers.invalidCreditLimit')],
    ['openingBalance', customer === null ? openingBalanceProblem(form.openingBalance, decimals) : null],
    ['vatNumber', isTaxIdChanged ? taxIdProblem(dialCode, vatNumber) : null],
    [
      'nextCollectionDate',
      key(isLate && nextCollectionDate !== customer?.nextCollectionDate, 'customers.nextCollectionPastDate'),
    ],
  ];
  return answers.flatMap(([field, answer]) => (answer ? [{ field, ...answer }] : []));
}
