// What a till has stored by the end of 2026: a bill in the cart, one that was held, one in another tab. An update must open them all.

import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { createTabStore } from '../counter/tabs/tabStore.ts';
import { heldBillOf, NO_LINK, openHeldBill } from '../held/heldBill.ts';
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
const BILL = { items: [TEA], customer: MEERA, diningOption: null, orderNote: '', orderDiscount: null, extraCharges: [] };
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

test('opens with its customer and its sum, and is stored again as it was', () => {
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
