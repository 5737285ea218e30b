// The shop that a new owner of this program sees first.

import { DAY_MS } from '../businessDay.ts';
import type { CloudDump, TableDumps } from '../state/cloud.ts';
import { type LedgerEntry, Way } from '../state/records.ts';
import type { TableDump } from '../state/table.ts';
import { demoBusinesses, GROCERY_UTC_OFFSET } from './businesses.ts';
import { groceryCatalog } from './groceryCatalog.ts';
import { groceryCustomers } from './groceryCustomers.ts';
import { dayAt, dayText } from './history/plan.ts';
import { kioskCatalog } from './kioskCatalog.ts';
import { DEMO_ROLES, demoUsers, GROCERY_ID } from './people.ts';
import { dumpOf, fixedUuid, MADE_AT, shelf } from './shelf.ts';

const customerUuid = (key: string) => fixedUuid(`customer/${GROCERY_ID}/${key}`);

function together<F>(one: TableDump<F>, other: TableDump<F>): TableDump<F> {
  return { items: [...one.items, ...other.items], deleted: [] };
}

/** What customers owed or had paid in advance before the shop used this program. */
function openingBalances(customerIds: ReadonlyMap<string, number>): Readonly<Record<string, LedgerEntry>> {
  const entry = (customer: string, type: number, amount: number, comment: string, paymentTypeId: number | null) => ({
    customerId: customerIds.get(customerUuid(customer)) ?? 0,
    type,
    amount,
    comment,
    paymentTypeId,
    paymentDate: null,
    userId: 1,
    madeAt: MADE_AT,
    billId: null,
    settlements: [],
  });
  return {
    nearLimit: entry('nearLimit', Way.Out, 4850, 'Opening balance', null),
    noLimit: entry('noLimit', Way.Out, 3120, 'Opening balance', null),
    dueToday: entry('dueToday', Way.Out, 740, 'Opening balance', null),
    overdue: entry('overdue', Way.Out, 1265.5, 'Opening balance', null),
    advance: entry('advance', Way.In, 1500, 'Advance for festival boxes', 3),
  };
}

/** The shop before its first bill; with seed 0 nobody owes anything either. */
export function demoShop(seed: number, now: number): CloudDump {
  const [grocery, kiosk] = [groceryCatalog(), kioskCatalog()];
  const businesses = demoBusinesses();
  const today = dayText(dayAt(now, GROCERY_UTC_OFFSET));
  const dayBefore = (days: number) => new Date(Date.parse(today) - days * DAY_MS).toISOString().slice(0, 10);
  const customers = shelf('customer', GROCERY_ID, 1, groceryCustomers(today, dayBefore));
  const customerIds = new Map(customers.map(({ uuid, id }) => [uuid, id]));

  const tables: TableDumps = {
    category: together(grocery.category, kiosk.category),
    tax: together(grocery.tax, kiosk.tax),
    discount: together(grocery.discount, kiosk.discount),
    modifier: together(grocery.modifier, kiosk.modifier),
    extraCharge: together(grocery.extraCharge, kiosk.extraCharge),
    paymentType: together(grocery.paymentType, kiosk.paymentType),
    product: together(grocery.product, kiosk.product),
    customer: together(dumpOf(customers), kiosk.customer),
    ...(seed === 0 ? {} : { ledger: dumpOf(shelf('ledger', GROCERY_ID, 1, openingBalances(customerIds))) }),
  };
  const people = { roles: DEMO_ROLES.map((role) => ({ ...role })), users: demoUsers(), grants: [], pictures: [] };
  return { seed, lastIds: [], tables, businesses, ...people };
}
