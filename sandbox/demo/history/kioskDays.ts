// The kiosk opens on two days of three and has a handful of customers, none of whom buys on credit. Asha sells there herself.

import { chanceOf, choicesOf } from './chance.ts';
import { clock, deliveriesOf, remembered, saleOf, totalsOf } from './deeds.ts';
import type { Calendar, Day, PlannedSale } from './plan.ts';

const ASHA = 1;
const [CASH, WALLET] = [2, 7];
const GOODS = choicesOf(
  'water:9 sparkling:3 laban:5 mangoJuice:4 karak:9 arabicCoffee:4 dates:1 samboosa:6 falafelWrap:3 mixedNuts:1 sesameBar:2',
);
const CUSTOMERS = ['noor', 'divers', 'yusuf'];

const countOn = (day: Day) => day % 3;

export function kioskDays(seed: number, productKeys: readonly string[]): Calendar {
  const salesOn = remembered((day) =>
    Array.from({ length: countOn(day) }, (_, place): PlannedSale => {
      const chance = chanceOf(`kiosk/${seed}/${day}/${place}`);
      const first = { product: chance.pick(GOODS), quantity: chance.between(1, 4) };
      const second = { product: chance.pick(GOODS), quantity: 1 };
      return {
        day,
        name: `sale/${place}`,
        minute: clock(10 + 6 * place, chance.between(0, 59)),
        userId: ASHA,
        lines: first.product === second.product ? [first] : [first, second],
        paid: [{ paymentTypeId: chance.percent(60) ? CASH : WALLET }],
        extraCharge: 'service',
        ...(chance.percent(30) ? { customer: CUSTOMERS[day % CUSTOMERS.length] } : {}),
      };
    }),
  );
  const goneOn = remembered((day) => totalsOf(salesOn(day).flatMap(({ lines }) => lines)));
  const deliveriesOn = deliveriesOf(productKeys, goneOn, clock(8));
  return {
    invoicesOn: countOn,
    shiftsBefore: () => 0,
    deedsOn: (day) => [...deliveriesOn(day), ...salesOn(day).map((sale) => saleOf(sale))],
  };
}
