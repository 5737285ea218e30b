// A day at the grocery. Ravi has the main till; he counts its drawer each morning and opens the next shift at once, so his shift
// is always open. Meena has the second till in the busy evening hours, and her sales are uploaded when she has closed.

import { Way } from '../../state/records.ts';
import type { Chance } from './chance.ts';
import {
  allLinesOf,
  cashOf,
  clock,
  closingOf,
  deliveriesOf,
  openingOf,
  type PlannedCash,
  type PlannedReturn,
  type PlannedShift,
  paymentOf,
  refundOf,
  remembered,
  saleOf,
  stockOf,
  totalsOf,
} from './deeds.ts';
import { isOnlineBilled, onlineDeeds, onlineOrderOn } from './onlineDays.ts';
import { type Calendar, type Day, type Deed, dayText, OPENED, type PlannedLine, weekdayOf } from './plan.ts';
import { comesOn, isReturned, REGULARS, visitBody, visitOn } from './regulars.ts';
import { type Counter, countOn, RETURNED_SALE, walkInsOn } from './walkIns.ts';

const [ASHA, RAVI, MEENA] = [1, 2, 3];
const WEB = 101;

const DELIVERY = clock(6, 50);
const RAVI_COUNTS = clock(7, 30);
const RETURNS_FROM = clock(7, 40);
const CREDIT_PAID = clock(8);
const MEENA_CLOSES = clock(20, 30);
const MEENA_UPLOADS = clock(20, 35);
const CLEARING_UP = clock(21, 10);

const AT_RAVIS = { userId: RAVI, shift: 'shift/ravi' };
const ravisShift = (day: Day): PlannedShift => ({
  day,
  name: AT_RAVIS.shift,
  userId: RAVI,
  opensAt: RAVI_COUNTS,
  cashOnStart: 2000,
});
const meenasShift = (day: Day): PlannedShift => ({
  day,
  name: 'shift/meena',
  userId: MEENA,
  opensAt: clock(17),
  cashOnStart: 1000,
});
const isMeenaHere = (day: Day) => weekdayOf(day) !== 0;

function counterOf(day: Day): (minute: number, chance: Chance) => Counter {
  const { opensAt, name } = meenasShift(day);
  return (minute, chance) => {
    const isEvening = isMeenaHere(day) && minute >= opensAt && minute < MEENA_CLOSES;
    if (isEvening && chance.percent(45)) return { userId: MEENA, shift: [day, name], maySetPrices: false };
    if (chance.percent(5)) return { userId: ASHA, channelType: WEB, maySetPrices: true };
    return { userId: RAVI, shift: [day, AT_RAVIS.shift], maySetPrices: true };
  };
}

function cashOn(day: Day): PlannedCash[] {
  const [weekday, date] = [weekdayOf(day), dayText(day).slice(-2)];
  const moves: (PlannedCash | false)[] = [
    weekday === 1 && { minute: clock(8, 2), type: Way.In, amount: 500, categoryId: 1, comment: 'Coins from the bank' },
    date === '05'
      ? { minute: clock(11), type: Way.Out, amount: 3480, categoryId: 2, comment: 'Electricity', paymentTypeId: 2 }
      : day % 2 === 0 && { minute: clock(11), type: Way.Out, amount: 60 + (day % 5) * 15, categoryId: 2, comment: 'Staff tea' },
    weekday === 4 && { minute: clock(13, 30), type: Way.Out, amount: 640, categoryId: 3, comment: 'Ice and banana leaves' },
    date === '15' && { minute: clock(16), type: Way.Out, amount: 1000, categoryId: 4, comment: 'Meena, advance' },
    weekday === 6 && { minute: clock(21, 5), type: Way.Out, amount: 1500, categoryId: 5, comment: 'Sunday deposit' },
  ];
  return moves.filter((move) => move !== false);
}

/** Goods thrown away on Saturday night. */
function spoiltOn(day: Day): PlannedLine[] {
  if (weekdayOf(day) !== 6) return [];
  return [day % 2 === 0 ? { product: 'tomato', quantity: 1.2 } : { product: 'banana', quantity: 1 }];
}

/** `productKeys`: the goods whose stock is counted. */
export function groceryDays(seed: number, productKeys: readonly string[]): Calendar {
  const walkIns = remembered((day) => walkInsOn(seed, day, counterOf(day)));
  const visits = remembered((day) =>
    REGULARS.filter((regular) => comesOn(regular, day)).map((regular) => ({
      regular,
      sale: visitOn(regular, day, { userId: RAVI, shift: [day, AT_RAVIS.shift] }),
    })),
  );

  /**
   * Refunds for sales of the day before: in turn one packet, the whole bill, or all packets of a line. After a single packet,
   * another one follows a day later.
   */
  const returnsOn = remembered((day): readonly PlannedReturn[] => {
    const [yesterdays, earlier] = [1, 2].map((ago) => walkIns(day - ago).find(({ name }) => name === RETURNED_SALE));
    const returns: PlannedReturn[] = [];
    if (yesterdays) {
      const lines = allLinesOf(yesterdays);
      const kind = yesterdays.day % 3;
      if (kind === 0) returns.push({ sale: yesterdays, reason: 'Packet was open', items: [[0, 1]], until: day + 1 });
      else if (kind === 1) returns.push({ sale: yesterdays, reason: 'Neighbour had bought the same', items: lines });
      else returns.push({ sale: yesterdays, reason: 'Wrong sort', items: lines.slice(0, 1) });
    }
    if (earlier && earlier.day % 3 === 0) returns.push({ sale: earlier, reason: 'Another one was open', items: [[0, 1]] });
    for (const { regular, sale } of visits(day - 1)) {
      if (isReturned(regular, sale.day)) returns.push({ sale, reason: 'Course cancelled', items: allLinesOf(sale) });
    }
    return returns;
  });

  const paidOn = (day: Day) =>
    REGULARS.flatMap(({ settled, ...regular }) => {
      const visitDay = day - (settled?.afterDays ?? 0);
      if (!settled || !comesOn(regular, visitDay) || isReturned({ settled, ...regular }, visitDay)) return [];
      return [{ customer: regular.customer, visitDay, ledgerType: settled.ledgerType }];
    });

  const goneOn = remembered((day) => {
    const sold = [...walkIns(day), ...visits(day).map(({ sale }) => sale)].flatMap(({ lines }) => lines);
    const back = returnsOn(day).flatMap(({ sale, items }) =>
      items.map(([line, quantity]) => ({ product: sale.lines[line]?.product ?? '', quantity: -quantity })),
    );
    const online = isOnlineBilled(day) ? onlineOrderOn(seed, day).lines : [];
    return totalsOf([...sold, ...online, ...back, ...spoiltOn(day)]);
  });
  const deliveriesOn = deliveriesOf(productKeys, goneOn, DELIVERY);

  return {
    invoicesOn: (day) =>
      countOn(seed, day) +
      REGULARS.filter((regular) => comesOn(regular, day) && !regular.settled).length +
      REGULARS.filter((regular) => comesOn(regular, day - 1) && isReturned(regular, day - 1)).length +
      paidOn(day).length +
      (isOnlineBilled(day) ? 1 : 0),

    shiftsBefore(day, userId) {
      const days = Array.from({ length: Math.max(0, day - OPENED) }, (_, past) => OPENED + past);
      return userId === MEENA ? days.filter(isMeenaHere).length : days.length;
    },

    deedsOn(day) {
      const meena = isMeenaHere(day) ? meenasShift(day) : null;
      const deeds: Deed[] = [
        ...deliveriesOn(day),
        closingOf(ravisShift(day - 1), day, RAVI_COUNTS),
        openingOf(ravisShift(day)),
        ...returnsOn(day).map((back, index) => refundOf(back, day, RETURNS_FROM + 4 * index, AT_RAVIS)),
        ...paidOn(day).map(({ customer, visitDay, ledgerType }) =>
          paymentOf(customer, visitDay, ledgerType, day, CREDIT_PAID, RAVI),
        ),
        ...visits(day).map(({ regular, sale }) =>
          saleOf(sale, {
            body: (shop) => visitBody(shop, regular, sale),
            makesInvoice: !regular.settled,
            until: day + (isReturned(regular, day) ? 1 : (regular.settled?.afterDays ?? 0)),
          }),
        ),
        ...(meena ? [openingOf(meena, MEENA_UPLOADS)] : []),
        ...walkIns(day).map((sale) =>
          saleOf(sale, {
            minute: sale.userId === MEENA ? MEENA_UPLOADS : sale.minute,
            until: day + (sale.name === RETURNED_SALE ? 2 : 0),
          }),
        ),
        ...(meena ? [closingOf(meena, day, MEENA_CLOSES, MEENA_UPLOADS)] : []),
        ...onlineDeeds(seed, day, [day, AT_RAVIS.shift]),
        ...cashOn(day).map((move) => cashOf(move, day, AT_RAVIS)),
        ...spoiltOn(day).map((line) => stockOf(line, Way.Out, 'Damaged', day, CLEARING_UP)),
      ];
      return deeds.sort((a, b) => a.minute - b.minute);
    },
  };
}
