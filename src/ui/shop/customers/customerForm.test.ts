import { expect, test } from 'vitest';
import { type Customer, readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { type CustomerForm, customerBodyOf, formOf } from './customerForm.ts';
import { formProblems } from './formProblems.ts';
import { ownerOfPhone } from './ownerOfPhone.ts';

const RULES = { decimals: 2, today: '2026-12-30' };

/** Saved when the rules were looser: neither number would pass today, and the collection day has passed. */
const RECORD = {
  uuid: 'asha',
  serverId: 3,
  displayName: 'Asha',
  mobileNumberCountryCode: '91',
  mobileNumber: '044 2345',
  gstin: 'unregistered',
  dateOfBirth: '1990-05-04T00:00:00',
  creditLimit: 500,
  nextCollectionDate: '2026-12-01',
};
const OLD = readCustomer(RECORD);
const NEW: CustomerForm = { ...formOf(null, '91'), displayName: 'Ravi', mobileNumber: '98765 43210' };

const wrongIn = (form: CustomerForm, stored: Customer | null) =>
  formProblems(form, stored, RULES).map(({ field, key }) => `${field}: ${key}`);

test.each<[string, Partial<CustomerForm>, string[]]>([
  ['nothing', {}, []],
  [
    'no name and half a number',
    { displayName: ' ', mobileNumber: '98' },
    ['displayName: customers.nameRequired', 'mobileNumber: customers.mobileCountry'],
  ],
  ['an address without a dot', { email: 'ravi@example' }, ['email: customers.invalidEmail']],
  ['a limit below nothing', { enableCreditLimit: true, creditLimit: '-1' }, ['creditLimit: customers.invalidCreditLimit']],
  ['a limit left empty', { enableCreditLimit: true, creditLimit: '' }, ['creditLimit: customers.invalidCreditLimit']],
  ['a limit that is off', { enableCreditLimit: false, creditLimit: '-1' }, []],
  ['a third decimal', { openingBalance: '10.123' }, ['openingBalance: customers.invalidOpeningBalance']],
  ['half a tax number', { vatNumber: '33ABC' }, ['vatNumber: customers.gstinInvalid']],
  ['yesterday', { nextCollectionDate: '2026-12-29' }, ['nextCollectionDate: customers.nextCollectionPastDate']],
  ['today', { nextCollectionDate: '2026-12-30' }, []],
])('an answer for a new customer is accepted or refused: %s', (_, answers, problems) => {
  expect(wrongIn({ ...NEW, ...answers }, null)).toEqual(problems);
});

test('stored values that today’s rules refuse are checked only when they change, and otherwise sent as they were', () => {
  const form = formOf(OLD, '971');
  expect(wrongIn({ ...form, note: 'Moved' }, OLD)).toEqual([]);
  expect(customerBodyOf(form, OLD, 'now')).toMatchObject({
    mobileNumber: '044 2345',
    vatNumber: 'UNREGISTERED',
    dob: '1990-05-04',
    enableCreditLimit: true,
    creditLimit: 500,
  });
  const changed = { ...form, mobileNumber: '0442346', vatNumber: 'none', nextCollectionDate: '2026-12-02' };
  expect(wrongIn(changed, OLD)).toHaveLength(3);
});

test('a phone number counts as another customer’s only within the same country', () => {
  const customers = [readCustomer({ ...RECORD, mobileNumber: '09876543210' })];
  expect(ownerOfPhone(customers, null, '91', '98765 43210')).toBe(customers[0]);
  expect(ownerOfPhone(customers, null, '971', '98765 43210')).toBeNull();
  expect(ownerOfPhone(customers, OLD, '91', '98765 43210')).toBeNull(); // his own number
});
