// Two customers who buy on credit, day by day through the same code that takes a till's uploads. What happens on a day
// depends on that day alone, and so do its uuids, ids and numbers: a fresh start tomorrow shows today's bills unchanged.

import { money, utcText } from '../../src/core/routes/rules/values.ts';
import { DAY_MS, dayFormatter } from '../businessDay.ts';
import type { Cloud } from '../state/cloud.ts';
import { type Business, type LedgerEntry, type Stored, Way } from '../state/records.ts';
import { NEXT_INVOICE, pendingOf, takeBill } from '../trade/bills.ts';
import { takeEntry } from '../trade/ledger.ts';
import { billBodyOf, type Paid } from './billBody.ts';
import { DEMO_DEVICE, fixedUuid } from './shelf.ts';

const FIRST_DAY = Date.UTC(2020, 0, 1);
const IDS_A_DAY = 1000; // so that demo ids stay below 10 million until 2047
const IDS_AT_ONCE = 10;
const INVOICES_A_DAY = 10;
const DAYS_BACK = 45; // by then the oldest bill is settled
const CASHIER_ID = 2;

const CREDIT = 1;
const CASH = 2;
const LEDGER_CASH = 3;
const LEDGER_UPI = 4;

// After midnight in the shop: first the old bill is paid, then the next one is made.
const PAYS_AT = 8 * 3_600_000;
const BUYS_AT = PAYS_AT + 5 * 60_000;

interface Story {
  readonly customer: string;
  /** A bill every so many days, on this day of the round. */
  readonly every: number;
  readonly on: number;
  readonly basket: readonly (readonly [product: string, quantity: number])[];
  readonly paid: readonly Paid[];
  readonly settledAfterDays: number;
  readonly ledgerType: number;
}

const STORIES: readonly Story[] = [
  {
    customer: 'tiffinRoom',
    every: 6,
    on: 2,
    basket: [
      ['onion', 12.4],
      ['potato', 9.85],
      ['sunflowerOil', 4],
      ['toorDal', 5],
      ['sonaMasoori', 2],
    ],
    paid: [{ paymentTypeId: CREDIT }],
    settledAfterDays: 18, // three rounds: three bills are always open
    ledgerType: LEDGER_UPI,
  },
  {
    customer: 'lakshmi',
    every: 14,
    on: 5,
    basket: [
      ['atta', 1],
      ['gheeTin', 1],
      ['milk', 6],
      ['biscuits', 2],
    ],
    paid: [{ paymentTypeId: CASH, share: 0.5 }, { paymentTypeId: CREDIT }],
    settledAfterDays: 14,
    ledgerType: LEDGER_CASH,
  },
];

export interface DemoKeys {
  readonly customer: (key: string) => string;
  readonly product: (key: string) => string;
}

/** `midnight` is the start of the shop's present day. */
export function playCredit(cloud: Cloud, business: Business, keys: DemoKeys, midnight: number, now: number): void {
  const { businessId } = business;
  const find = <T>(found: T | undefined, key: string): T => {
    if (found === undefined) throw new Error(`the demo shop has no ${key}`);
    return found;
  };
  const toDay = dayFormatter(business.timeZone);
  const billUuid = (story: Story, day: number) => fixedUuid(`bill/${businessId}/${story.customer}/${day}`);

  const sell = (story: Story, day: number, at: number) => {
    const body = billBodyOf(cloud, business, {
      uuid: billUuid(story, day),
      receiptNumber: `${toDay(at).replaceAll('-', '')}08050000${STORIES.indexOf(story)}${String(day).slice(-4)}`,
      at,
      customerUuid: keys.customer(story.customer),
      lines: story.basket.map(([key, quantity], index) => {
        const product = find(cloud.tables.product.byUuid(businessId, keys.product(key)), key);
        // No two baskets alike: some days a little more, some days less.
        const more = ((day * 3 + index * 5) % 7) - 3;
        const weighed = money(quantity * (1 + more / 20), 2);
        return { product, quantity: product.fields.soldBy === 1 ? weighed : Math.max(1, quantity + (more % 2)) };
      }),
      paid: story.paid,
      lineUuid: (index) => fixedUuid(`line/${businessId}/${story.customer}/${day}/${index}`),
    });
    takeBill(cloud, { business, userId: CASHIER_ID, author: { device: DEMO_DEVICE, at } }, body);
  };

  const settle = (story: Story, day: number, at: number, bill: Stored<'bill'>) => {
    const amount = pendingOf(bill.fields);
    const entry: LedgerEntry = {
      customerId: bill.fields.customerId ?? 0,
      type: Way.In,
      amount,
      comment: `Payment for #${bill.fields.receiptNumber}`,
      paymentTypeId: story.ledgerType,
      paymentDate: utcText(at).slice(0, 10),
      userId: CASHIER_ID,
      madeAt: at,
      billId: null,
      settlements: [{ billId: bill.id, amount }],
    };
    const uuid = fixedUuid(`payment/${businessId}/${story.customer}/${day}`);
    takeEntry(cloud, business, { device: DEMO_DEVICE, at }, uuid, entry);
  };

  for (let daysAgo = DAYS_BACK; daysAgo >= 0; daysAgo -= 1) {
    const start = midnight - daysAgo * DAY_MS;
    const day = Math.round((start - FIRST_DAY) / DAY_MS);
    for (const [place, story] of STORIES.entries()) {
      const owed = cloud.tables.bill.byUuid(businessId, billUuid(story, day - story.settledAfterDays));
      if (owed && start + PAYS_AT <= now) {
        numberFrom(cloud, business, day, 2 * place);
        settle(story, day, start + PAYS_AT, owed);
      }
      if (day % story.every === story.on && start + BUYS_AT <= now) {
        numberFrom(cloud, business, day, 2 * place + 1);
        sell(story, day, start + BUYS_AT);
      }
    }
  }
}

/** Ids and invoice numbers of what happens at this place of the day. */
function numberFrom(cloud: Cloud, business: Business, day: number, place: number): void {
  const given = new Map<string, number>();
  cloud.nextId = (kind) => {
    const next = (given.get(kind) ?? 0) + 1;
    given.set(kind, next);
    return day * IDS_A_DAY + place * IDS_AT_ONCE + next;
  };
  cloud.nextUuid = () => fixedUuid(`made/${business.businessId}/${cloud.nextId('uuid')}`);
  business.settings[NEXT_INVOICE] = String(day * INVOICES_A_DAY + place + 1);
}
