// Writes a shop's past with the code that takes uploads, so that balances, stock and shifts hold as they do for bills that a
// till sends. Ids and invoice numbers are those of the day and the place in it, whenever the sandbox was started.

import { productCalls } from '../../calls/catalog/products.ts';
import { billCalls } from '../../calls/counter/bills.ts';
import { counterCalls } from '../../calls/counter/shifts.ts';
import { ledgerCalls } from '../../calls/customers/ledger.ts';
import type { TokenEndpoint } from '../../calls/endpoint.ts';
import { inboxCalls } from '../../calls/online/inbox.ts';
import { NEXT_INVOICE } from '../../trade/bills.ts';
import { numberOf, recordOf, textOf } from '../../values.ts';
import { DEMO_DEVICE } from '../shelf.ts';
import { storeOrderCall } from './onlineDays.ts';
import { type Calendar, type Day, type Deed, OPENED, type OpenShop } from './plan.ts';

export interface History {
  readonly shop: OpenShop;
  readonly calendar: Calendar;
  /** The first place of a day's ids: no two businesses share one. */
  readonly firstPlace: number;
  /** Before the first day is written. */
  readonly prepare?: (firstDay: Day) => void;
}

const DAYS = 185;
const DAYS_BUILT_ON = 18; // the longest that a bill waits for its payment
const IDS_A_DAY = 1000; // so that demo ids stay below 10 million until 2047
const IDS_A_SEED = 100;
const SEEDS = IDS_A_DAY / IDS_A_SEED; // other seeds don't share their ids: a till may know both shops

export function writeHistory(
  { shop, calendar, firstPlace, prepare }: History,

  now: number,
): void {
  const { cloud, business } = shop;
  const calls = [
    ...billCalls(cloud),
    ...counterCalls(cloud),
    ...ledgerCalls(cloud),
    ...productCalls(cloud),
    ...inboxCalls(cloud),
    storeOrderCall(cloud),
  ];
  const endpoints = new Map(calls.flatMap((call) => (call.open ? [] : [[`${call.method} ${call.pattern}`, call]])));
  const today = shop.dayOf(now);
  const firstDay = today - DAYS + 1;
  prepare?.(firstDay);

  let invoice = numberOf(business.settings[NEXT_INVOICE]);
  for (let day = OPENED; day < firstDay - DAYS_BUILT_ON; day += 1) invoice += calendar.invoicesOn(day);

  for (let day = firstDay - DAYS_BUILT_ON; day <= today; day += 1) {
    for (const [place, deed] of calendar.deedsOn(day).entries()) {
      const at = shop.at(day, deed.minute);
      if (at > now) break;
      const isNeeded = day >= firstDay || (deed.until ?? 0) >= firstDay;
      if (isNeeded) {
        business.settings[NEXT_INVOICE] = String(invoice);
        numberFrom(shop, day, firstPlace + place);
        send(shop, endpoints, deed, at);
      }
      if (deed.makesInvoice) invoice += 1;
    }
  }
  business.settings[NEXT_INVOICE] = String(invoice);

  for (const shift of cloud.tables.shift.all(business.businessId)) {
    const { number, userId } = shift.fields;
    shift.fields = { ...shift.fields, number: number + calendar.shiftsBefore(firstDay, userId) };
  }
}

/** Ids are those of the day and the place in it, one of each kind. */
export function numberFrom({ cloud, uuid, seed }: OpenShop, day: Day, place: number): void {
  const id = day * IDS_A_DAY + ((seed - 1) % SEEDS) * IDS_A_SEED + place;
  const given = new Set<string>();
  let uuids = 0;
  cloud.nextId = (kind) => {
    if (given.has(kind)) throw new Error(`a second ${kind} in one place of the demo shop's day`);
    given.add(kind);
    return id;
  };
  cloud.nextUuid = () => {
    uuids += 1;
    return uuid(day, `made/${id}/${uuids}`);
  };
}

function send(shop: OpenShop, endpoints: ReadonlyMap<string, TokenEndpoint>, deed: Deed, at: number): void {
  const { cloud, business } = shop;
  const body = deed.body(shop);
  if (!body) return;
  const user = cloud.users.get(deed.userId);
  const endpoint = endpoints.get(deed.call);
  if (!user || !endpoint) throw new Error(`the demo shop can't send ${deed.call}`);
  const reply = endpoint.run({
    method: endpoint.method,
    path: endpoint.pattern,
    params: deed.params?.(shop) ?? {},
    query: new URLSearchParams(),
    body,
    origin: '',
    token: '',
    at,
    refundDiff: 0,
    user,
    business,
    author: { device: DEMO_DEVICE, at },
  });
  const answer = recordOf(reply.body);
  if (answer.code !== '0') throw new Error(`${deed.call} in the demo shop's past: ${textOf(answer.message)}`);
}
