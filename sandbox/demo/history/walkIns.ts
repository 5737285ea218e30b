// Customers without a name: most of a day's bills. They buy groceries or sit in the café, mostly before work and on the way home.

import type { Paid } from '../billBody.ts';
import { type Chance, chanceOf, choicesOf } from './chance.ts';
import { type Day, type PlannedLine, type PlannedSale, weekdayOf } from './plan.ts';

const HOURS = choicesOf('8:6 9:6 10:3 11:2 12:2 13:1 14:1 15:1 16:2 17:5 18:6 19:6 20:3');

/** Products sold by weight, with their frequency. */
const BY_WEIGHT = choicesOf('tomato:9 onion:10 potato:8 carrot:4 okra:2 apple:4 mango:0.4');
/** Goods that are missing here don't sell. */
const BY_PIECE = choicesOf(
  'banana:4 coconut:4 lemon:4 coriander:0.5 basmati:3 sonaMasoori:1 atta:1.5 toorDal:3 moongDal:2 sugar:4 jaggery:1 ' +
    'sunflowerOil:3 gheeTin:0.2 salt:2 turmeric:1 milk:12 curd:6 butter:2 paneer:1.5 cheese:1 eggs:0.6 buttermilk:3 chips:5 ' +
    'bananaChips:1 biscuits:5 murukku:1 peanutsSalted:1.5 peanutsChilli:1 chocolate:1.5 festiveMix:0.2 bathSoap:2 detergent:1 ' +
    'dishBar:2 toothpaste:1 ledBulb:0.2 matchbox:2',
);
const CAFE = choicesOf(
  'filterCoffee:10 masalaChai:10 cappuccino:4 coldCoffee:2 mangoLassi:2 limeSoda:2 water:0.3 idli:5 masalaDosa:5 samosa:6 ' +
    'sandwich:3 plumCake:2 vadaPav:3 upma:2',
);
const WITH_MILK = new Set(['filterCoffee', 'masalaChai', 'cappuccino', 'coldCoffee']);
const WITH_EXTRAS = new Set(['idli', 'masalaDosa', 'sandwich', 'vadaPav']);

const PaymentType = Object.freeze({ Cash: 2, Online: 3, Card: 4, Upi: 5 });
const WAYS_TO_PAY = choicesOf('cash:30 notes:18 upi:34 card:10 online:2 split:6');
const PAID: Readonly<Record<string, readonly Paid[]>> = {
  cash: [{ paymentTypeId: PaymentType.Cash }],
  notes: [{ paymentTypeId: PaymentType.Cash, notesOf: 100 }],
  upi: [{ paymentTypeId: PaymentType.Upi }],
  card: [{ paymentTypeId: PaymentType.Card }],
  online: [{ paymentTypeId: PaymentType.Online }],
  split: [{ paymentTypeId: PaymentType.Cash, share: 0.4 }, { paymentTypeId: PaymentType.Upi }],
};

const Dining = Object.freeze({ In: 1, Takeaway: 2 });
const KILO_STEP = 0.005; // kilograms; the steps of the scale

const once = (lines: readonly PlannedLine[]) =>
  lines.filter((line, at) => lines.findIndex(({ product }) => product === line.product) === at);

function groceries(chance: Chance): PlannedLine[] {
  return once(
    Array.from({ length: chance.between(1, 5) }, () => {
      if (chance.percent(35)) {
        const quantity = Math.round((0.25 + chance.next() * 1.75) / KILO_STEP) * KILO_STEP;
        return { product: chance.pick(BY_WEIGHT), quantity: Number(quantity.toFixed(3)) };
      }
      const discountPercent = chance.percent(4) ? 10 : 0;
      return { product: chance.pick(BY_PIECE), quantity: chance.percent(70) ? 1 : chance.between(2, 4), discountPercent };
    }),
  );
}

function atTheCafe(chance: Chance): PlannedLine[] {
  return once(
    Array.from({ length: chance.between(1, 3) }, () => {
      const product = chance.pick(CAFE);
      const modifiers = [];
      if (WITH_MILK.has(product) && chance.percent(30)) modifiers.push(chance.percent(50) ? 'oat' : 'skimmed');
      if (WITH_MILK.has(product) && chance.percent(20)) modifiers.push('large');
      if (WITH_EXTRAS.has(product) && chance.percent(20)) modifiers.push(product === 'sandwich' ? 'cheese' : 'chutney');
      return { product, quantity: chance.between(1, 3), modifiers };
    }),
  );
}

/** The first sale of each day, with three or more pieces of a product; it is returned later, in part or completely. */
export const RETURNED_SALE = 'sale/0';

export type Counter = Pick<PlannedSale, 'userId' | 'shift' | 'channelType'> & { readonly maySetPrices: boolean };

export function countOn(seed: number, day: Day): number {
  const isWeekend = [0, 6].includes(weekdayOf(day));
  return (isWeekend ? 13 : 10) + ((day * 7 + seed) % 4);
}

/** `counterAt` says who serves at a minute of the day. */
export function walkInsOn(seed: number, day: Day, counterAt: (minute: number, chance: Chance) => Counter): PlannedSale[] {
  const chance = chanceOf(`${seed}/${day}`);
  return Array.from({ length: countOn(seed, day) }, (_, place): PlannedSale => {
    const isReturned = place === 0;
    const minute = isReturned ? 8 * 60 + 5 : Number(chance.pick(HOURS)) * 60 + chance.between(6, 59);
    const isCafe = !isReturned && chance.percent(35);
    const isTakeaway = chance.percent(30);
    const lines = isCafe ? atTheCafe(chance) : groceries(chance);
    const { maySetPrices, ...counter } = counterAt(minute, chance);
    const isDiscounted = maySetPrices && chance.percent(7);
    return {
      ...counter,
      day,
      name: `sale/${place}`,
      minute,
      lines: isReturned ? once([{ product: 'biscuits', quantity: chance.between(3, 5) }, ...lines.slice(0, 2)]) : lines,
      paid: PAID[chance.pick(WAYS_TO_PAY)] ?? [],
      diningOptionId: isCafe && !isTakeaway ? Dining.In : Dining.Takeaway,
      ...(isCafe && isTakeaway ? { extraCharge: 'packing' } : {}),
      ...(isDiscounted
        ? { orderDiscount: place % 2 === 0 ? { type: 'percentage', value: 5 } : { type: 'fixed', value: 20 } }
        : {}),
      ...(isCafe && chance.percent(10) ? { note: 'Less sugar' } : {}),
    };
  });
}
