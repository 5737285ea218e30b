import { expect, test } from 'vitest';
import { orderTotals } from '../../../../../rules/shop/billing/billTotals.ts';
import { readOrderCode } from '../../../../../rules/shop/online/cartOrder.ts';
import { type HeldBill, readHeldBill } from '../../../../base/bills/storedBills.ts';
import { groupAtTable, groupHeldBills } from './groupHeldBills.ts';
import type { BillParts } from './joinBills.ts';
import { freeTablesOf, mergeCandidatesOf, mergeHeldBills, moveHeldBillToTable, renameHeldBill } from './tableMoves.ts';

const [ONE, TWO, THREE] = ['Table 1', 'Table 2', 'Table 3'].map((name, at) => ({ id: `t${at}`, name }));
const TABLES = [ONE!, TWO!, THREE!];
const split = (holdId: number, billLetter: string | null) => ({ holdId, title: 'Table 1', splitGroup: 's', billLetter });
const BILLS = [
  split(1, 'B'),
  { holdId: 2, title: ' table 2 ', autoTitle: true },
  split(3, 'A'),
  split(4, null),
  { holdId: 5, title: '' },
].map(readHeldBill);

test('the bills of one table are listed together by letter, at the place of the first one held', () => {
  const shown = groupHeldBills(BILLS).map(({ key, bills }) => [key, ...bills.map(({ name }) => name)]);
  expect(shown).toEqual([
    ['s', '1-A', '1-B', 'Table 1'],
    ['hold:2', 'table 2'],
    ['hold:5', ''],
  ]);
  const secondRound = readHeldBill({ holdId: 6, title: 'table 1' });
  expect(groupAtTable(ONE!, [secondRound, ...BILLS]).bills.map(({ name }) => name)).toEqual(['1-A', '1-B', 'Table 1', 'table 1']);
});

test('a bill moves to a free table only, and leaves its group', () => {
  expect(freeTablesOf(TABLES, BILLS)).toEqual([THREE]);
  expect(moveHeldBillToTable(BILLS, 1, THREE!)[0]?.record).toEqual({ holdId: 1, title: 'Table 3' });
  expect(moveHeldBillToTable(BILLS, 2, THREE!)[1]?.record).toEqual({ holdId: 2, title: 'Table 3' });
  expect(moveHeldBillToTable(BILLS, 1, TWO!)).toBe(BILLS);
  expect(moveHeldBillToTable(BILLS, 9, THREE!)).toBe(BILLS);
});

test.each([
  [2, 'Mrs. Rao', { holdId: 2, title: 'Mrs. Rao' }],
  [2, ' table 2', { holdId: 2, title: 'table 2', autoTitle: true }],
  [1, 'Table 1 ', { holdId: 1, title: 'Table 1', splitGroup: 's', billLetter: 'B' }],
  [1, 'Window', { holdId: 1, title: 'Window' }],
  [1, '  ', { holdId: 1, title: '' }],
])('bill %i, renamed to "%s", leaves its table’s group only when the title is new', (holdId, typed, expected) => {
  expect(renameHeldBill(BILLS, holdId, typed).find((bill) => bill.holdId === holdId)?.record).toEqual(expected);
});

const NOW = 1000;
/** As the cart takes it up. */
const opened = ({ record, ...bill }: HeldBill) => bill;
const totalsOf = ({ items, orderDiscount, extraCharges }: BillParts) => orderTotals(items, orderDiscount, extraCharges, 0, 2);
const tools = { now: NOW, totalsOf, decimals: 2 };
const SERVICE = { uuid: 'service', value: 10 };
const NUMBERS = { uuid: '11111111-1111-4111-8111-111111111111', receiptNumber: 'R1' };
const source = {
  ...NUMBERS, // of a payment that was not finished
  holdId: 1,
  title: 'Table 1',
  items: [{ id: 5000, name: 'Tea', sellingPrice: 100 }],
  extraCharges: [SERVICE, { name: 'Packing' }],
  orderDiscount: { type: 'percentage', value: 10 },
  customer: null,
  customerName: '',
  diningOption: 'Takeaway',
  orderNote: 'window seat',
};
const target = {
  holdId: 2,
  title: 'Table 2',
  items: [
    { id: 5000, name: 'Cake', sellingPrice: 60 },
    { id: 1, name: 'Pie', sellingPrice: 40 },
  ],
  extraCharges: [{ ...SERVICE, value: 12 }, { name: ' packing ' }, { name: 'Delivery' }],
  orderDiscount: { value: 50 },
  customer: { displayName: 'Meera' },
  customerName: 'Meera',
  diningOption: { id: 1, name: 'Dine in' },
  orderNote: 'allergy: nuts',
};

test('merging adds the second table’s bill to the first, which keeps its table', () => {
  const [own, other, third] = [source, target, { holdId: 3, title: 'Mr. Rao' }].map(readHeldBill) as [
    HeldBill,
    HeldBill,
    HeldBill,
  ];
  expect(mergeCandidatesOf(TABLES, [own, other, third], 1)).toEqual([{ bill: other, table: TWO }]);
  const merged = mergeHeldBills([other, own, third], 1, 2, tools);
  expect(merged.map(opened)).toEqual([
    opened(
      readHeldBill({
        ...source,
        uuid: null,
        receiptNumber: null,
        items: [
          { id: 5000, name: 'Tea', sellingPrice: 100 },
          { id: 5001, name: 'Cake', sellingPrice: 60 },
          { id: 5002, name: 'Pie', sellingPrice: 40 },
        ],
        extraCharges: [SERVICE, { name: 'Packing' }, { name: 'Delivery' }],
        orderDiscount: { type: 'fixed', value: 60 },
        customer: target.customer,
        customerName: 'Meera',
        orderCode: null,
        total: 150,
      }),
    ),
    opened(third),
  ]);
});

test.each([
  ['its own', { onlineOrderId: 1 }, null, { onlineOrderId: 1, lineIds: [5000], customerConfirmed: true }],
  [
    'the other’s, which would stay open and be billed again',
    null,
    { onlineOrderId: 2 },
    { onlineOrderId: 2, lineIds: [5001, 5002] },
  ],
  ['none', undefined, undefined, null],
])('a merged bill closes the online order of either bill: %s', (_, own, other, expected) => {
  const bills = [
    { ...source, orderCode: own },
    { ...target, orderCode: other },
  ].map(readHeldBill);
  expect(mergeHeldBills(bills, 1, 2, tools)[0]?.orderCode).toEqual(readOrderCode(expected));
});

test.each([
  ['each close an order of the online store', { orderCode: { onlineOrderId: 1 } }, { orderCode: { onlineOrderId: 2 } }],
  ['each use up a code that the customer showed', { orderCode: { code: 'AB12' } }, { orderCode: { code: 'CD34' } }],
  ['the server may both have', { sentAs: NUMBERS }, { sentAs: NUMBERS }],
])('two bills that %s can’t be merged', (_, own, other) => {
  const bills = [
    { ...source, ...own },
    { ...target, ...other },
  ].map(readHeldBill);
  expect(mergeCandidatesOf(TABLES, bills, 1)).toEqual([]);
  expect(mergeHeldBills(bills, 1, 2, tools)).toBe(bills);
});

test('a bill is not merged with itself, nor with one that is gone', () => {
  const bills = [source, target].map(readHeldBill);
  for (const other of [1, 9]) expect(mergeHeldBills(bills, 1, other, tools)).toBe(bills);
});
