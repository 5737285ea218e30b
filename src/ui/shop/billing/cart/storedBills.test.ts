// What a till has stored by the end of 2026: a bill in the cart, one that was held, one in another tab. An update must open them all.

import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { readHeldBill } from '../../../base/bills/storedBills.ts';
import { readStoredJson } from '../../../base/pageStore.ts';
import { FAVOURITES_KEY, readFavourites } from '../../products/favourites.ts';
import { createTabStore } from '../counter/tabs/tabStore.ts';
import { heldBillOf, NO_LINK, openHeldBill } from '../held/heldBill.ts';
import { createTables } from '../held/tables.ts';
import { createCart } from './cart.ts';

const MEERA = {
  ...{ uuid: 'c-1', serverId: 8, displayName: 'Meera Nair', mobileNumberCountryCode: '91', mobileNumber: '98450 11276' },
  ...{ email: null, totalBalance: -120.5, loyaltyPoints: 12, enableCreditLimit: true, creditLimit: 500, dob: '1990-05-04' },
  ...{ nextCollectionDate: null, whatsappOptOut: false },
};
const TEA = {
  ...{ id: 1767603600000, productId: 5, productUUID: 'tea', name: 'Tea', sellingPrice: 40, purchasePrice: 0, quantity: 1 },
  ...{ modifiers: [{ uuid: 'm1', name: 'Ginger', price: 5 }], modifierPrice: 5, discountPercent: 10, discountUUID: null },
  taxes: [{ uuid: 't5', name: 'GST', taxPercentage: 5, approachType: 0, enabled: true }],
  ...{ comment: '', soldBy: 0, unitId: 0, unitName: 'PCS', skuCode: '', barCode: '', categoryUUId: '', photo: '' },
  ...{ photoDisplayType: 0, photoShape: 0, color: '', trackStock: false, preventSaleWhenOutOfStock: false, stockAvailable: 0 },
};
const BILL = {
  ...{ items: [TEA], customer: MEERA, diningOption: null, orderNote: '', orderDiscount: null, extraCharges: [] },
  payBy: [{ paymentTypeId: 1, method: 'Credit', amount: 40, tendered: 40, change: 0 }],
};
const NUMBERS = { orderCode: null, uuid: null, receiptNumber: null };
const HELD = {
  ...{ holdId: 1767603600000, title: 'Table 5', heldAt: '2026-01-05T09:00:00.000Z' },
  ...{ ...BILL, customerName: 'Meera Nair', orderCode: null, total: 40.5 },
};
const STORED = {
  businessId: '7',
  'heldOrders:7': JSON.stringify([HELD]),
  'counterPosBillData:7': JSON.stringify({ 1: { ...BILL, ...NUMBERS, selectedRowIndex: 0 } }),
  'counterPosBillTabs:7': '[{"id":1,"label":"Bill 1"}]',
  'pos.cartDraft.biz.b': JSON.stringify({ ...BILL, orderTitle: '', heldBill: null, ...NUMBERS }),
};

test('a stored bill opens with its customer and total, and is stored again unchanged', () => {
  const { shop } = openPageShop({ stored: STORED });
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'biz.b' });
  const opened = {
    customer: { serverId: 8, displayName: 'Meera Nair', mobileNumber: '98450 11276', totalBalance: -120.5, creditLimit: 500 },
    totals: { netPrice: 40.5 },
  };
  expect(cart.view()).toMatchObject(opened);
  cart.setOrderNote('no sugar');
  expect(JSON.parse(shop.store.get('pos.cartDraft.biz.b') ?? '')).toMatchObject({ ...BILL, orderNote: 'no sugar' });

  const [held] = shop.heldBills.loadHeldBills();
  for (const bill of [held, createTabStore({ ...shop, labelOf: String }).billOf(1)]) {
    cart.clearCart();
    openHeldBill(cart, bill!);
    expect(cart.view()).toMatchObject(opened);
  }
  expect(JSON.parse(JSON.stringify(heldBillOf(cart.view(), NO_LINK, 0)))).toMatchObject({ ...BILL, customerName: 'Meera Nair' });
});

test('a held bill in the format of an older version still opens', () => {
  const line = {
    ...{ id: '7', productId: '5', productName: 'Tea', sellingPrice: '40', modifierPrice: 5 },
    modifiers: [{ modifierItemUUID: 'm1', itemName: 'Ginger', price: '5' }],
    taxes: [{ taxUUID: 't5', taxName: 'GST', percentage: 5, approachType: '1' }],
  };
  const charge = { otherChargesOnBillUUID: 'c', name: 'Packing', type: 1, amount: 3 };
  const old = { holdId: '3', title: 'Table 5', items: [line, line], diningOption: 'Takeaway', extraCharges: [charge] };
  const { shop } = openPageShop({ stored: { businessId: '7', heldOrders: JSON.stringify([old]) } });
  const [held] = shop.heldBills.loadHeldBills();
  expect(held).toMatchObject({
    holdId: 3,
    diningName: 'Takeaway',
    items: [
      { id: 7, name: 'Tea' },
      { id: 8, name: 'Tea' },
    ],
  });
  expect(shop.store.get('heldOrders:7')).toBe(JSON.stringify([old])); // as long as nobody changes it

  const byServerId = readHeldBill({ ...old, diningOption: { serverId: 9, name: 'Takeaway' } });
  expect(byServerId.diningOption).toEqual({ id: 9, name: 'Takeaway' });

  const cart = createCart({ shop, draftTag: 'a', backupTag: '' });
  openHeldBill(cart, held!);
  expect(cart.view()).toMatchObject({ diningOption: null, orderTitle: 'Table 5', totals: { netPrice: 97.5 } });
});

test('stored tables and favourites are read in their order', () => {
  const tables = [{ id: 't1', name: 'Table 5' }, { id: 't2', name: 'Patio' }]; // biome-ignore format: as it is stored
  const stored = { businessId: '7', 'posTables:7': JSON.stringify(tables), 'posSalesPageFavourites:7': '["tea","id:9","tea"]' };
  const { shop } = openPageShop({ stored });
  expect(createTables({ ...shop, now: Date.now }).readTables()).toEqual(tables);
  const key = shop.businessKeys.scopedKey(FAVOURITES_KEY);
  expect(readFavourites(readStoredJson(shop.store, key ?? ''))).toEqual(['tea', 'id:9']);
});
