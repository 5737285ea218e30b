import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../test/support/manualTime.ts';
import { createPaymentDesk } from './paymentDesk.ts';

test('points are those of the customer who is chosen now, and none while the server is away', async () => {
  const answers = new Map<number, PromiseWithResolvers<object>>();
  const logged: string[] = [];
  const desk = createPaymentDesk({
    async getCustomer(id) {
      const answer = Promise.withResolvers<object>();
      answers.set(id, answer);
      return { customer: await answer.promise };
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
