import { expect, test } from 'vitest';
import { customerPhoneOf, readCustomer, readKeptCustomer } from './customerRecord.ts';
import { customerUpdateBody } from './customerUpdate.ts';
import { isOptedOutNumber, whatsAppNumberOf } from './whatsAppNumber.ts';

test.each([
  ['+91', '098765 43210', '919876543210'],
  ['971', '50 123 4567', '971501234567'],
  ['91', '123', ''],
  ['', '9876543210', ''],
  ['91', '0000', ''],
])('country %s and mobile %s make the chat number "%s"', (country, mobile, number) => {
  expect(whatsAppNumberOf(country, mobile)).toBe(number);
});

test('a customer who wants no messages gets none at his own number, however it is typed', () => {
  const customer = readCustomer({ whatsappOptOut: true, mobileNumberCountryCode: '91', mobileNumber: '9876543210' });
  expect(isOptedOutNumber(customer, '+91', '098765-43210')).toBe(true);
  expect(isOptedOutNumber(customer, '91', '9876543211')).toBe(false);
  expect(isOptedOutNumber({ ...customer, whatsappOptOut: false }, '91', '9876543210')).toBe(false);
});

test('a new collection date leaves the rest of the customer unchanged, also in records with older field names', () => {
  const old = readCustomer({
    serverId: 3,
    displayName: 'Asha',
    dateOfBirth: '1990-05-04T00:00:00',
    gstin: '33ABCDE1234F1Z5',
    creditLimit: 500,
  });
  expect(customerUpdateBody(old, 'now', { nextCollectionDate: '2026-03-05' })).toMatchObject({
    dob: '1990-05-04',
    vatNumber: '33ABCDE1234F1Z5',
    enableCreditLimit: true,
    creditLimit: 500,
    nextCollectionDate: '2026-03-05',
  });
});

test('a credit limit that was switched off stays off', () => {
  expect(customerUpdateBody(readCustomer({ enableCreditLimit: false, creditLimit: 500 }), 'now')).toMatchObject({
    enableCreditLimit: false,
    creditLimit: 0,
  });
});

test.each([
  [
    'the server’s list',
    { serverId: 8, displayName: 'Meera ', mobileNumber: 9845011276, mobileNumberCountryCode: '+91', loyaltyPoints: '12' },
  ],
  ['an old version', { id: '8', name: 'Meera', phone: '9845011276', mobileNumberCountryCode: 91, totalLoyalityPoint: 12 }],
])('a customer is read the same from %s, and again from the form in which he is kept', (_, record) => {
  const meera = {
    serverId: 8,
    displayName: 'Meera',
    mobileNumber: '9845011276',
    mobileNumberCountryCode: '91',
    loyaltyPoints: 12,
  };
  const customer = readCustomer(record);
  expect(customer).toMatchObject({ ...meera, totalBalance: 0, email: null, record });
  expect(readKeptCustomer(customer)).toEqual(customer);
  expect(customerPhoneOf(customer)).toBe('+91 9845011276');
});
