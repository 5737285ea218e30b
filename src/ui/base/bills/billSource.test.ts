import { expect, test } from 'vitest';
import { readBill, readBillHead } from '../../../rules/shop/receipts/billRecord.ts';
import { createTranslations } from '../../locales/translate.ts';
import { billSourceLabel, filterBillsBySource, onlineBillBadge, withOnlineOrderNumber } from './billSource.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = (key: string, values?: object) => translate('en', key, { ...values }, undefined);

test.each([
  [{}, 'Counter', null],
  [{ orderSource: 1, onlineOrderNumber: '4' }, 'Counter', null],
  [{ orderSource: 2, onlineOrderNumber: '#45' }, 'Online order #45', 'Online #45'],
  [{ onlineOrderId: 9 }, 'Online order', 'Online'],
  [{ note: 'Online #77 · Asha' }, 'Online order #77', 'Online #77'],
  [{ orderSource: 3 }, null, null],
])('the bill %j is labelled %s, with the badge %s', (record, label, badge) => {
  const bill = readBillHead(record);
  expect([billSourceLabel(bill, t), onlineBillBadge(bill, t)]).toEqual([label, badge]);
});

test('a list shows all bills unless one of their sources is chosen', () => {
  const bills = [{ orderSource: 1 }, { onlineOrderId: 3 }, {}].map(readBillHead);
  expect(['', '1', '2', 'x'].map((chosen) => filterBillsBySource(bills, chosen).length)).toEqual([3, 2, 1, 3]);
});

test.each([
  ['a refund', { status: 2, onlineOrderId: 5, salesOrderId: 7 }, '31'],
  ['one that names its bill', { refundedInvoiceNo: 'A1', orderSource: 2, salesOrderId: '7' }, '31'],
  ['a sale', { status: 1, onlineOrderId: 5, salesOrderId: 7 }, undefined],
  ['a refund over the counter', { status: 2, salesOrderId: 7 }, undefined],
  ['a refund that is in no list', { status: 2, onlineOrderId: 5 }, undefined],
])('only the refund of a listed online order gets the order’s number: %s, %s', (_, record, onlineOrderNo) => {
  const bill = readBill(record);
  const listed = [{ onlineOrderNo: '8' }, { salesOrderId: 7, onlineOrderNo: '#31' }].map(readBillHead);
  expect(withOnlineOrderNumber(bill, listed)).toEqual(onlineOrderNo === undefined ? bill : { ...bill, onlineOrderNo });
});
