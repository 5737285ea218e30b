import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { renewBalance } from './balanceOnBill.ts';
import { createCart } from './cart.ts';
import { businessDraftTag, draftTagOf } from './cartDrafts.ts';

const RAJA = { serverId: 7, uuid: 'r', displayName: 'Raja', totalBalance: -500, loyaltyPoints: 12 };

test('an open bill refreshes its customer’s balance and points, and never shows another customer’s', async () => {
  const answers = [
    offline,
    accepted({ customer: { ...RAJA, totalBalance: 0, loyaltyPoints: null } }),
    accepted({ customer: { ...RAJA, totalBalance: 0, loyaltyPoints: 5 } }),
  ];
  const { shop, logged } = openPageShop({ answer: () => answers.shift() ?? accepted({ customer: { totalBalance: -1 } }) });
  const cart = createCart({ shop, draftTag: draftTagOf('asha|12'), backupTag: businessDraftTag('12') });
  const renew = () => renewBalance(cart, shop.calls.customers, shop.log);
  cart.setCustomer(readCustomer(RAJA));
  await renew();
  expect([cart.view().customer, logged]).toEqual([readCustomer(RAJA), ['billing.balanceNotRead']]);
  await renew();
  expect(cart.view().customer).toEqual(readCustomer({ ...RAJA, totalBalance: 0 }));
  await renew();
  expect(cart.view().customer).toMatchObject({ totalBalance: 0, loyaltyPoints: 5 });
  const late = renew();
  const other = readCustomer({ serverId: 8, displayName: 'Nila', totalBalance: 0 });
  cart.setCustomer(other);
  await late;
  expect(cart.view().customer).toEqual(other);
});
