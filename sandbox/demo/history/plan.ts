// What happens in a demo shop, day by day, as the tills send it. A day's plan depends on the seed and the calendar day
// alone: a start tomorrow plays the same days again and one more.

import type { JsonRecord } from '../../../src/rules/values.ts';
import { numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { billBodyOf, type Paid, type Sale } from '../billBody.ts';
import { fixedUuid, MADE_AT } from '../shelf.ts';

export const MINUTE_MS = 60_000;
const DAY_MINUTES = 1440;
const FIRST_DAY = Date.UTC(2020, 0, 1);

/** A date as the number of days since the start of 2020. */
export type Day = number;

export const OPENED: Day = Math.floor((MADE_AT - FIRST_DAY) / MINUTE_MS / DAY_MINUTES);

/** 0 = Sunday. */
export const weekdayOf = (day: Day) => (day + 3) % 7;
export const dayText = (day: Day) => new Date(FIRST_DAY + day * DAY_MINUTES * MINUTE_MS).toISOString().slice(0, 10);

/** One call of a till. */
export interface Deed {
  /** The minute of the shop's day at which the call reaches the server. */
  readonly minute: number;
  readonly userId: number;
  readonly call: string;
  /** Parameters in the call's path. */
  params?(shop: OpenShop): Readonly<Record<string, string>>;
  /** Null when there is nothing to send: the first morning has no evening before. */
  body(shop: OpenShop): JsonRecord | null;
  /** Whether the call uses up an invoice number. */
  readonly makesInvoice?: boolean;
  /** The last day on which another call refers to this one, such as the payment of a bill on credit. */
  readonly until?: Day;
}

/** All calls of a shop, by day. */
export interface Calendar {
  deedsOn(day: Day): readonly Deed[];
  /** How many invoices are made on a day, without planning it. */
  invoicesOn(day: Day): number;
  /** How many shifts a user has had since the shop opened. */
  shiftsBefore(day: Day, userId: number): number;
}

export interface PlannedLine {
  readonly product: string;
  readonly quantity: number;
  readonly discountPercent?: number;
  /** Keys of the chosen modifiers. */
  readonly modifiers?: readonly string[];
}

export interface PlannedSale
  extends Pick<Sale, 'paid' | 'orderDiscount' | 'note' | 'diningOptionId' | 'channelType' | 'onlineOrderId'> {
  readonly day: Day;
  /** Unique within its day. */
  readonly name: string;
  /** When the customer pays. */
  readonly minute: number;
  readonly userId: number;
  readonly lines: readonly PlannedLine[];
  readonly customer?: string;
  readonly extraCharge?: string;
  /** The day and the name of the shift. */
  readonly shift?: readonly [day: Day, name: string];
}

/** A business while its history is written. */
export interface OpenShop {
  readonly cloud: Cloud;
  readonly business: Business;
  readonly seed: number;
  at(day: Day, minute: number): number;
  /** The date in the shop at this moment. */
  dayOf(now: number): Day;
  /** The uuid of an event of this day. */
  uuid(day: Day, name: string): string;
  /** The uuid of a record that the shop has had from the beginning. */
  known(kind: 'product' | 'customer' | 'extraCharge' | 'modifierChoice', key: string): string;
}

export function openShop(cloud: Cloud, business: Business, seed: number, utcOffsetMinutes: number): OpenShop {
  const { businessId } = business;
  return {
    cloud,
    business,
    seed,
    at: (day, minute) => FIRST_DAY + (day * DAY_MINUTES + minute - utcOffsetMinutes) * MINUTE_MS,
    dayOf: (now) => dayAt(now, utcOffsetMinutes),
    uuid: (day, name) => fixedUuid(`${seed}/${businessId}/${day}/${name}`),
    known: (kind, key) => fixedUuid(`${kind}/${businessId}/${key}`),
  };
}

export function dayAt(now: number, utcOffsetMinutes: number): Day {
  return Math.floor(((now - FIRST_DAY) / MINUTE_MS + utcOffsetMinutes) / DAY_MINUTES);
}

const DAYS = 185;

/** The first day whose bills are written completely. */
export const firstDayOf = (shop: OpenShop, now: number): Day => shop.dayOf(now) - DAYS + 1;

function needed<T>(found: T | undefined, key: string): T {
  if (found === undefined) throw new Error(`the demo shop has no ${key}`);
  return found;
}

const receiptNumberOf = ({ day, minute, name }: PlannedSale, shop: OpenShop): string => {
  const two = (value: number) => String(value).padStart(2, '0');
  const last = Number.parseInt(shop.uuid(day, name).slice(0, 8), 16) % 10_000_000;
  return `${dayText(day).replaceAll('-', '')}${two(Math.floor(minute / 60))}${two(minute % 60)}${two(last % 60)}${String(last).padStart(7, '0')}`;
};

export function billBody(shop: OpenShop, sale: PlannedSale, paid: readonly Paid[] = sale.paid): JsonRecord {
  const { cloud, business } = shop;
  const { businessId } = business;
  const { tables } = cloud;
  const charge = sale.extraCharge && tables.extraCharge.byUuid(businessId, shop.known('extraCharge', sale.extraCharge));
  return billBodyOf(cloud, business, {
    ...sale,
    paid,
    uuid: shop.uuid(sale.day, sale.name),
    receiptNumber: receiptNumberOf(sale, shop),
    at: shop.at(sale.day, sale.minute),
    customerUuid: sale.customer ? shop.known('customer', sale.customer) : null,
    shiftUuid: sale.shift ? shop.uuid(...sale.shift) : null,
    lines: sale.lines.map(({ product, quantity, discountPercent, modifiers = [] }) => ({
      product: needed(tables.product.byUuid(businessId, shop.known('product', product)), product),
      quantity,
      discountPercent,
      modifiers: modifiers.map((key) => {
        const uuid = shop.known('modifierChoice', key);
        const choices = tables.modifier.all(businessId).flatMap(({ fields }) => fields.modifierItem);
        return needed(
          choices.find((choice) => choice.uuid === uuid),
          key,
        );
      }),
    })),
    extraCharges: charge ? [charge] : [],
    lineUuid: (index) => shop.uuid(sale.day, `${sale.name}/${index}`),
  });
}

export const netOf = (body: JsonRecord) => numberOf(body.netPrice);
