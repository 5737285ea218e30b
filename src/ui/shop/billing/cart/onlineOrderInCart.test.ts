import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { type Product, readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import { NO_LISTS } from '../shopData/shopLists.ts';
import { createCart } from './cart.ts';
import { openOnlineOrderInCart } from './onlineOrderInCart.ts';

const TEA = { serverId: 1, title: 'Tea', sellingPrice: 100 };
const COAL = { serverId: 2, title: 'Coal', sellingPrice: 9, trackStock: true, stockInHand: 1, preventSaleWhenOutOfStock: true };

test('an online order is billed at today’s prices, and reports how many products are missing or out of stock', () => {
  const cart = createCart({ shop: openPageShop().shop, draftTag: 'a', backupTag: '' });
  cart.setCustomer(readCustomer({ uuid: 'somebody else' }));
  const lines = [
    { productId: 1, quantity: 2 },
    { productId: 2, quantity: 2 },
    { productId: 3, quantity: 1 },
  ];
  const order = { onlineOrderId: 12, orderNo: 40, orderType: 'pickup' as const, lines, note: 'ring twice', customer: null };
  const shelf = { products: [TEA, COAL].map(readProduct), prepare: (product: Product) => prepareProduct(product, NO_LISTS) };
  expect(openOnlineOrderInCart(order, shelf, cart)).toEqual({ added: 1, missing: 2 });
  expect(cart.view()).toMatchObject({
    customer: null,
    orderNote: 'ring twice',
    orderCode: { onlineOrderId: 12, orderNo: 40, orderType: 'pickup', customerConfirmed: false },
    totals: { netPrice: 200 },
  });
  openOnlineOrderInCart({ ...order, customer: readCustomer({ uuid: 'ann' }) }, shelf, cart);
  expect(cart.view()).toMatchObject({ customer: { uuid: 'ann' }, orderCode: { customerConfirmed: true } });
});
