import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { readProduct } from '../../../rules/shop/products/productRecord.ts';
import { readHeldBill } from '../../base/bills/storedBills.ts';
import { createPaymentReturns } from '../../base/paymentReturn.ts';
import { createNavigator } from './navigator.ts';
import type { PageAddress } from './pageAddress.ts';

const asha = readCustomer({ serverId: 7 });
const TABLE_4 = readHeldBill({ title: 'table 4' });

/** Opens a navigator with a browser history, and a shift whose state the test decides. */
function open({ hash = '#dashboard', search = '', isCounterShop = false, session = memoryPageStore() } = {}) {
  const history = [hash];
  const listeners = new Set<() => void>();
  const answers: ((shift: object | null) => void)[] = [];
  const givenUp: object[] = [];
  const tell = () => {
    for (const changed of listeners) changed();
  };
  const address: PageAddress = {
    url: () => ({ path: '/', search, hash: history.at(-1) ?? '' }),
    setHashScreen(screen) {
      if (history.at(-1) === `#${screen}`) return;
      history.push(`#${screen}`);
      tell();
    },
    replace: (screen) => void history.splice(-1, 1, `#${screen}`),
    place: () => String(history.length),
    onChange(changed) {
      listeners.add(changed);
      return () => listeners.delete(changed);
    },
  };
  const navigator = createNavigator({
    address,
    payments: createPaymentReturns(session),
    isCounterShop: () => isCounterShop,
    refreshShift: () => new Promise((done) => answers.push(done)),
    onGivenUp: (data) => void givenUp.push(data),
    now: () => 77,
  });
  navigator.open?.();
  return {
    navigator,
    history,
    session,
    givenUp,
    back() {
      history.pop();
      tell();
    },
    async answer(shift: object | null) {
      answers.shift()?.(shift);
      await Promise.resolve();
    },
  };
}

test('the billing screen opens once an open shift is confirmed, and replaces the previous page in the history', async () => {
  const { navigator, history, answer } = open({ isCounterShop: true });
  navigator.navigate('billing', { selectedCustomer: asha });
  expect(navigator.view()).toMatchObject({ screen: 'dashboard', isCheckingShift: true });
  await answer({ uuid: 'a' });
  expect(navigator.view()).toMatchObject({ screen: 'counterBilling', data: { selectedCustomer: asha }, isCheckingShift: false });
  expect(history).toEqual(['#counterBilling']);
});

test('without an open shift, the shift screen comes first, and billing then continues with the same order', async () => {
  const { navigator, answer, givenUp } = open();
  navigator.navigate('billing', { resumeOrder: TABLE_4 });
  await answer(null);
  expect(navigator.view()).toMatchObject({ screen: 'shift', shiftCheckedAt: 77 });
  expect(navigator.returnFromShift()).toBe(true);
  expect(navigator.view()).toMatchObject({ screen: 'billing', data: { resumeOrder: TABLE_4 } });
  expect(navigator.returnFromShift()).toBe(false);
  expect(givenUp).toEqual([]);
});

test('a screen opens without waiting when a shift is known to be open', () => {
  const { navigator } = open();
  navigator.withShift(
    () => navigator.goTo('heldOrders'),
    () => navigator.goTo('shift'),
    true,
  );
  expect(navigator.view()).toMatchObject({ screen: 'heldOrders', isCheckingShift: false });
});

test('a late answer about the shift does not take the user away from the screen that he opened meanwhile', async () => {
  const { navigator, answer } = open();
  navigator.navigate('billing');
  navigator.navigate('customerList');
  expect(navigator.view()).toMatchObject({ screen: 'customerList', isCheckingShift: false });
  await answer({ uuid: 'a' });
  expect(navigator.view().screen).toBe('customerList');

  navigator.withShift(
    () => navigator.goTo('refund'),
    () => navigator.goTo('shift'),
  );
  navigator.navigate('customerList'); // the same once more
  await answer(null);
  expect(navigator.view().screen).toBe('customerList');
});

test('leaving the shift screen drops the bill that waited for it, and frees its online order', async () => {
  const { navigator, answer, givenUp } = open();
  const onlineOrderCart = { onlineOrderId: 7, orderNo: 21, orderType: 'pickup' as const, lines: [], note: '', customer: null };
  navigator.navigate('billing', { onlineOrderCart });
  await answer(null);
  navigator.navigate('reports');
  navigator.navigate('shift');
  expect(navigator.returnFromShift()).toBe(false);
  expect(givenUp).toEqual([{ onlineOrderCart }]);
});

test('after a payment at the bank, its result shows, also after a reload, until another screen is opened', () => {
  const first = open({ hash: '#whatsapp-payment-result', search: '?paymentId=123' });
  const result = { screen: 'subscriptionPaymentResult', data: { paymentId: '123' } };
  expect(first.navigator.view()).toMatchObject(result);
  expect(first.history).toEqual(['#subscriptionPaymentResult']);

  const { session } = first;
  const reloaded = open({ hash: '#subscriptionPaymentResult', session });
  expect(reloaded.navigator.view()).toMatchObject(result);
  reloaded.navigator.navigate('dashboard');
  expect(open({ hash: '#subscriptionPaymentResult', session }).navigator.view().data).toEqual({});
});

test('going back and forward in the history does not put a held bill into the cart again', () => {
  const { navigator, history, back } = open();
  navigator.navigate('customerDetail', { customerId: 7 });
  navigator.navigate('billing', { resumeOrder: TABLE_4 }, true);
  back();
  history.push('#billing', '#later');
  back();
  expect([navigator.view().screen, navigator.view().data]).toEqual(['billing', {}]);
});

test('going back after a sale opens the dashboard, not the bill', async () => {
  const { navigator, back, answer } = open();
  navigator.navigate('customerList');
  navigator.navigate('billing', {}, true);
  navigator.navigate('paymentSuccess', { skipSuccessScreen: false });
  await answer({ uuid: 'a' });
  back();
  expect(navigator.view().screen).toBe('dashboard');
});

test('going back opens each screen with its ids again, but not with an outdated record', () => {
  const { navigator, back } = open();
  navigator.navigate('productDetail', { product: readProduct({ serverId: 7, sellingPrice: 20 }), productId: 7 });
  navigator.navigate('orderDetail', { orderId: 1 });
  navigator.navigate('orderHistory');
  navigator.navigate('refund', { orderId: 2 });
  back();
  expect(navigator.view()).toMatchObject({ screen: 'orderHistory', data: {} });
  back();
  expect(navigator.view()).toMatchObject({ screen: 'orderDetail', data: { orderId: 1 } });
  back();
  expect(navigator.view()).toMatchObject({ screen: 'productDetail', data: { productId: 7 } });
  expect(navigator.view().data).not.toHaveProperty('product');
});
