import { expect, test } from 'vitest';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { hasReturnedFigures, outstandingScopeKey, readDebtor, readSettlement } from './creditRows.ts';
import { customerFilterOptions } from './customerOptions.ts';

test.each([
  [[{ totalPaid: 5 }, { totalReturned: null }], false],
  [[{ totalReturned: '' }, { totalReturned: 'none' }], false],
  [[{}, { totalReturned: 0 }], true],
  [[], false],
])('the rows %o have figures for returns: %s', (rows, told) => {
  expect(hasReturnedFigures(rows.map(readDebtor))).toBe(told);
});

test.each([
  ['2026-12-01', '2026-12-30', 'reports.outstandingChangeInDates'],
  ['2026-12-01', null, 'reports.outstandingAsOfNow'],
  [null, '2026-12-30', 'reports.outstandingAsOfNow'],
  [null, null, 'reports.outstandingAsOfNow'],
])('the figures from %s to %s are labelled %s', (fromDate, toDate, key) => {
  expect(outstandingScopeKey({ fromDate, toDate })).toBe(key);
});

test('a payment names each bill that it settled once', () => {
  const settlements = [
    { invoiceNo: 'A-2' },
    { invoiceNo: null },
    { invoiceNo: 'A-1' },
    { invoiceNo: 'A-2' },
    {},
    { invoiceNo: 7 },
  ];
  expect(readSettlement({ settlements }).invoiceNumbers).toEqual(['A-2', 'A-1', '7']);
  expect(readSettlement({}).invoiceNumbers).toEqual([]);
});

test('customers of the same name are told apart by their phone numbers', () => {
  const customers = [
    { serverId: 7, displayName: 'Priya', mobileNumber: '98450 11276' },
    { serverId: 8, displayName: 'Priya', mobileNumber: '' },
  ];
  expect(customerFilterOptions(customers.map(readCustomer))).toEqual([
    { value: '7', label: 'Priya (98450 11276)' },
    { value: '8', label: 'Priya' },
  ]);
});
