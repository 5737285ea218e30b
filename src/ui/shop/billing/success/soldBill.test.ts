import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../test/support/toSell.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readBill } from '../../../../rules/shop/receipts/billRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { createCart } from '../cart/cart.ts';
import { receiptOrderOf } from '../payment/receiptOrder.ts';
import { soldBillOf } from './soldBill.ts';

const [CREDIT, CASH] = [1, 2];
const MEERA = { displayName: 'Meera Nair', mobileNumber: '9845011276', loyaltyPoints: 342 };
const EARNS = { 'GENERAL.LOYALTYPERCENTAGE': '1' };

interface Sale {
  readonly paid: readonly (readonly [methodId: number, amount: number])[];
  readonly changeDue?: number;
  readonly customer?: JsonRecord | null;
  /** What the reply says of the bill. */
  readonly saved?: JsonRecord;
}

/** Two buns of 100 with a tenth off, half a kilo of rice of 80. */
function sell({ paid, changeDue = 0, customer = null, saved = {} }: Sale) {
  const { shop } = openPageShop();
  const cart = createCart({ shop, draftTag: 'test', backupTag: '' });
  cart.addProduct(toSell({ serverId: 1, title: 'Bun ', sellingPrice: 100, discountPercent: 10 }));
  cart.updateItemQuantity(cart.view().items[0]!.id, 2);
  cart.addProduct(toSell({ serverId: 2, title: 'Rice', sellingPrice: 80, soldBy: 1 }), [], 0.5);
  const buyer = customer && readCustomer(customer);
  const order = receiptOrderOf({
    saved: readBill({ ...cart.buildOrderPayload(), receiptNumber: '10494', ...saved }),
    lines: paid.map(([methodId, amount], id) => ({ id, methodId, method: `Way ${methodId}`, label: '', amount, note: '' })),
    changeDue,
    cart: { ...cart.view(), customer: buyer },
  });
  return soldBillOf({ ...order, buyer, business: null }, EARNS);
}

test('the screen after a cash sale shows the items, the money given, the change and the customer', () => {
  const sale = sell({
    paid: [[CASH, 500]],
    changeDue: 280,
    customer: MEERA,
    saved: { paymentStatus: 11, loyaltyPointEarned: 2.2 },
  });
  expect(sale).toMatchObject({
    number: '10494',
    customer: { name: 'Meera Nair', phone: '9845011276' },
    items: [
      { name: 'Bun', quantity: 2, price: 100, amount: 200, net: 180, discountPercent: 10, discount: 20 },
      { name: 'Rice', quantity: 0.5, net: 40 },
    ],
    quantity: 2.5,
    totals: { subtotal: 240, discount: 20, grandTotal: 220 },
    payments: [{ typeId: CASH, label: 'Way 2', amount: 500 }],
    paid: 500,
    change: 280,
    balance: 0,
    pointsEarned: 2.2,
    pointsHeld: 342,
  });
});

test('an amount on credit counts as unpaid, and the sale earns no points yet', () => {
  const paid = [[CASH, 100], [CREDIT, 120]] as const; // biome-ignore format: a line
  const sale = sell({ paid, customer: MEERA, saved: { paymentStatus: 12 } });
  expect(sale).toMatchObject({ paid: 100, balance: 120, pointsEarned: null });
  expect(sale.payments).toHaveLength(2);
});

test('no earned points are shown until the server has sent them', () => {
  const sale = sell({ paid: [[CASH, 220]], customer: MEERA, saved: { paymentStatus: 11 } });
  expect(sale).toMatchObject({ pointsEarned: null, pointsHeld: 342 });
});

test('a sale without a customer shows no points', () => {
  expect(sell({ paid: [[CASH, 220]] })).toMatchObject({ customer: null, pointsEarned: null, pointsHeld: null });
});
