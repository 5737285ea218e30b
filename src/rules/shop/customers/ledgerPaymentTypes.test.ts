import { expect, test } from 'vitest';
import { readPaymentType } from '../billing/payment/paymentTypes.ts';
import {
  defaultLedgerPaymentTypeId,
  type LedgerPaymentType,
  ledgerPaymentTypesFor,
  orderPaymentTypes,
  readLedgerPaymentType,
} from './ledgerPaymentTypes.ts';

const LEDGER = [
  { ledgerPaymentTypeId: 1, name: 'Credit Sale' },
  { ledgerPaymentTypeId: 6, name: 'UPI' },
  { ledgerPaymentTypeId: 5, name: 'Card' },
  { ledgerPaymentTypeId: 4, name: 'Cash' },
].map(readLedgerPaymentType);
const namesOf = (types: readonly LedgerPaymentType[]) => types.map(({ name, hidden }) => (hidden ? `(${name})` : name));

test.each([
  ['shows its own names', [{ paymentTypeId: 8, name: 'Paytm UPI' }], true, ['Credit Sale', 'Paytm UPI', '(Card)', '(Cash)']],
  [
    'has two of one kind',
    [
      { id: 8, name: 'HDFC card' },
      { id: 9, name: 'Card' },
    ],
    true,
    ['Credit Sale', 'HDFC card', '(UPI)', '(Cash)'],
  ],
  [
    'offers credit, points and a type that is off',
    [
      { id: 1, name: 'Card' },
      { id: 100, name: 'UPI' },
      { id: 3, name: 'Cash', status: false },
    ],
    true,
    ['Credit Sale', 'UPI', 'Card', 'Cash'],
  ],
  ['stands outside India', [], false, ['Credit Sale', 'Card', 'Cash']],
])('the ledger offers the payment types of a shop that %s', (_, shopTypes, isIndia, names) => {
  expect(namesOf(ledgerPaymentTypesFor(LEDGER, shopTypes.map(readPaymentType), isIndia))).toEqual(names);
});

test('cash is listed first and chosen by default, and the payment type that an entry already has stays available', () => {
  const types = LEDGER.map((type) => ({ ...type, hidden: type.name === 'Card' }));
  expect(namesOf(orderPaymentTypes(types, { moneyIn: true }))).toEqual(['Cash', 'UPI']);
  expect(namesOf(orderPaymentTypes(types, { keepId: 5 }))).toEqual(['Cash', 'UPI', 'Credit Sale', '(Card)']);
  expect([
    defaultLedgerPaymentTypeId(LEDGER),
    defaultLedgerPaymentTypeId(LEDGER.slice(0, 2)),
    defaultLedgerPaymentTypeId([]),
  ]).toEqual(['4', '1', '']);
});
