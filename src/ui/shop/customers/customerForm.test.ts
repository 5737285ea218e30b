import { expect, test } from 'vitest';
import { type Customer, readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { type CustomerForm, customerBodyOf, formOf } from './customerForm.ts';
import { formProblems } from './formProblems.ts';
import { ownerOfPhone } from './ownerOfPhone.ts';

const RULES = { decimals: 2, today: '2026-12-30' };

/** Saved when less was asked for: neither number would pass today, and the day has gone by. */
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
])('of a new customer is refused: %s', (_, answers, problems) => {
  expect(wrongIn({ ...NEW, ...answers }, null)).toEqual(problems);
});

test('what was saved long ago stops nobody until it is changed, and is sent as it was', () => {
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

test('a number that another customer has is seen while it is typed, in the same country only', () => {
  const customers = [readCustomer({ ...RECORD, mobileNumber: '09876543210' })];
  expect(ownerOfPhone(customers, null, '91', '98765 43210')).toBe(customers[0]);
  expect(ownerOfPhone(customers, null, '971', '98765 43210')).toBeNull();
  expect(ownerOfPhone(customers, OLD, '91', '98765 43210')).toBeNull(); // his own
});
