// All steps of the random shop day. A step that is listed several times happens more often.

import { createAccounts } from './accounts.ts';
import { createSales } from './sales.ts';
import type { Place } from './shopBooks.ts';
import type { ShopFloor } from './shopFloor.ts';
import { createTroubles } from './troubles.ts';

export type Deed = (at: Place) => Promise<void>;

export function createDeeds(floor: ShopFloor) {
  const sales = createSales(floor);
  const accounts = createAccounts(floor, sales);
  const troubles = createTroubles(floor, sales, accounts);

  const all: readonly Deed[] = [
    sales.sell,
    sales.sell,
    sales.sell,
    sales.sellOnCredit,
    sales.sellOnCredit,
    sales.sellForPoints,
    sales.refund,
    sales.refund,
    sales.refundOneByOne,
    sales.changeBill,
    sales.rush,
    sales.countShelf,
    accounts.takePayment,
    accounts.takePayment,
    accounts.payAtBothTills,
    accounts.payAtBothTills,
    accounts.noteOnPayment,
    accounts.deletePayment,
    accounts.addCustomer,
    accounts.changeLimit,
    accounts.moveCash,
    accounts.closeRegister,
    troubles.changeLine,
    troubles.spoilLine,
    troubles.refuse,
    troubles.refuse,
    troubles.discardClose,
    troubles.losePower,
    troubles.closeElsewhere,
    troubles.deleteElsewhere,
    troubles.pullAnew,
  ];
  const { addCustomer, openRegister, closeRegister } = accounts;
  return { addCustomer, openRegister, closeRegister, all };
}
