import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../test/support/manualTime.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { createPaymentDesk } from './paymentDesk.ts';
import { paymentMethodOptionsOf } from './paymentMethods.ts';
import { offersPoints, type Redeemer, whosePoints } from './pointsOffer.ts';
import { removePaymentLine, splitEqually, undoRemovedLine } from './tenderPad.ts';

test('the points shown are those of the customer chosen last, and none when the server doesn’t answer', async () => {
  const answers = new Map<number, PromiseWithResolvers<object>>();
  const logged: string[] = [];
  const desk = createPaymentDesk({
    async getCustomer(id) {
      const answer = Promise.withResolvers<object>();
      answers.set(id, answer);
      return readCustomer(await answer.promise);
    },
    timers: createManualTime().timers,
    log: (event) => void logged.push(event),
  });
  const [first, second] = [desk.readPoints(1), desk.readPoints(2)];
  answers.get(2)!.resolve({ loyaltyPoints: '12.345' });
  await second;
  answers.get(1)!.resolve({ loyaltyPoints: 900 });
  await first;
  expect(desk.view().points).toBe(12.35);

  const third = desk.readPoints(3);
  expect(desk.view().points).toBeNull();
  answers.get(3)!.reject(new Error('offline'));
  await third;
  expect([desk.view().points, logged]).toEqual([null, ['payment.pointsNotRead']]);
});

test('each removed payment line can be restored for eight seconds', async () => {
  const { timers, advance } = createManualTime();
  const desk = createPaymentDesk({ getCustomer: async () => null, timers, log: () => {} });
  const bill = {
    total: 90,
    decimals: 2,
    methods: paymentMethodOptionsOf([]),
    hasCustomer: false,
    isCustomerUnchecked: false,
    paidBefore: [],
    now: 1,
  };
  desk.act((tender) => splitEqually(tender, bill, 3, 'Choose type'));
  desk.act((tender) => removePaymentLine(tender, 0));
  await advance(7_900);
  desk.act((tender) => removePaymentLine(tender, 0));
  await advance(7_900);
  desk.act(undoRemovedLine);
  expect(desk.view().tender.lines).toHaveLength(2);
  desk.act((tender) => removePaymentLine(tender, 0));
  await advance(8_000);
  desk.act(undoRemovedLine);
  expect(desk.view().tender.lines).toHaveLength(1);
});

const redeemer: Redeemer = {
  loyalty: { earnPercent: 1, minRedeem: 50, maxRedeemPercent: 50, expiryMonths: 0, ready: true },
  mayRedeem: true,
  customerServerId: 7,
  isCustomerUnchecked: false,
  isOnline: true,
};

test.each<[string, Partial<Redeemer>, number | null, boolean]>([
  ['a customer with points', {}, 7, true],
  ['offline', { isOnline: false }, null, true],
  ['a cashier without the right', { mayRedeem: false }, null, false],
  ['a customer nobody looked at', { isCustomerUnchecked: true }, null, false],
  ['a customer the server does not know yet', { customerServerId: 0 }, null, true],
  ['a shop that gives no points', { loyalty: { ...redeemer.loyalty, earnPercent: 0 } }, null, false],
])('whether points are asked for and offered: %s', (_, changes, asked, offered) => {
  const at = { ...redeemer, ...changes };
  expect(whosePoints(at)).toBe(asked);
  expect([offersPoints(at, [], 100, 60), offersPoints(at, [], 100, 49), offersPoints(at, [], 0, 60)]).toEqual([
    offered,
    false,
    false,
  ]);
  expect(offersPoints(at, [], 100, null)).toBe(false);
});
