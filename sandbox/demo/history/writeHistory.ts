// Writes a shop's past bills through the endpoints that take uploads, so that balances, stock and shifts are as correct as for
// bills of a till. Ids and invoice numbers are made from the day and the place in it, whenever the sandbox is started.

import { numberOf, recordOf } from '../../../src/rules/values.ts';
import { productCalls } from '../../calls/catalog/products.ts';
import { billCalls } from '../../calls/counter/bills.ts';
import { counterCalls } from '../../calls/counter/shifts.ts';
import { ledgerCalls } from '../../calls/customers/ledger.ts';
import type { TokenEndpoint } from '../../calls/endpoint.ts';
import { inboxCalls } from '../../calls/online/inbox.ts';
import { NEXT_INVOICE } from '../../trade/bills.ts';
import { textOf } from '../../values.ts';
import { DEMO_DEVICE } from '../shelf.ts';
import { storeOrderCall } from './onlineDays.ts';
import { inPlace } from './places.ts';
import { type Calendar, type Deed, firstDayOf, OPENED, type OpenShop } from './plan.ts';

const DAYS_AT_ONCE = 4; // some milliseconds
const DAYS_BUILT_ON = 18; // the longest that a bill waits for its payment

/** `firstPlace`: the first place of each day's ids; businesses must not share any. */
export function* writeHistory(shop: OpenShop, calendar: Calendar, firstPlace: number, now: number): Generator<void, void> {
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
  const firstDay = firstDayOf(shop, now);

  let invoice = numberOf(business.settings[NEXT_INVOICE]);
  for (let day = OPENED; day < firstDay - DAYS_BUILT_ON; day += 1) invoice += calendar.invoicesOn(day);

  for (let day = firstDay - DAYS_BUILT_ON; day <= shop.dayOf(now); day += 1) {
    for (const [place, deed] of calendar.deedsOn(day).entries()) {
      const at = shop.at(day, deed.minute);
      if (at > now) break;
      if (day >= firstDay || (deed.until ?? 0) >= firstDay) {
        business.settings[NEXT_INVOICE] = String(invoice);
        inPlace(shop, day, firstPlace + place, () => send(shop, endpoints, deed, at));
      }
      if (deed.makesInvoice) invoice += 1;
    }
    if (day % DAYS_AT_ONCE === 0) yield;
  }
  business.settings[NEXT_INVOICE] = String(invoice);

  for (const shift of cloud.tables.shift.all(business.businessId)) {
    const { number, userId } = shift.fields;
    shift.fields = { ...shift.fields, number: number + calendar.shiftsBefore(firstDay, userId) };
  }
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
