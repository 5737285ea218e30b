// Orders of the shop's online store, from the customer's order to the bill. Steps that come too late are refused, and two
// counters can't bill the same order.

import { orderTotals } from '../../src/rules/shop/billing/billTotals.ts';
import type { Cloud } from '../state/cloud.ts';
import type { BillLock, Business, OnlineIntake, OnlineOrder, OnlineStep, Stored } from '../state/records.ts';
import type { Author } from '../state/table.ts';
import { decimalsOf } from './bills.ts';

export const OnlineStatus = Object.freeze({
  Waiting: 10,
  Accepted: 20,
  Preparing: 30,
  Ready: 40,
  Completed: 50,
  CancelledByShop: 80,
  Rejected: 81,
  Expired: 82,
  CancelledByCustomer: 83,
  AutoClosed: 84,
});

export const ONLINE_STATUS_NAMES: Readonly<Record<number, string>> = Object.freeze({
  10: 'Waiting',
  20: 'Accepted',
  30: 'Preparing',
  40: 'Ready',
  50: 'Completed',
  80: 'Cancelled',
  81: 'Rejected',
  82: 'Expired',
  83: 'Cancelled',
  84: 'Closed',
});

const MINUTE_MS = 60_000;
export const ACCEPT_MINUTES = 30;
const LOCK_MS = 15 * MINUTE_MS;

export const NEW_INTAKE: OnlineIntake = Object.freeze({
  takeOrders: true,
  pauseMessage: '',
  allowPickup: true,
  allowDineIn: true,
  allowDelivery: true,
  pauseFor: 'off',
  pausedUntil: null,
  blockedPhones: [],
});

export const isClosed = ({ statusId }: OnlineOrder) => statusId >= OnlineStatus.CancelledByShop;
/** Accepted and not billed yet. */
export const isOpen = ({ statusId }: OnlineOrder) => statusId > OnlineStatus.Waiting && statusId < OnlineStatus.Completed;
export const expiresAt = ({ placedAt }: OnlineOrder) => placedAt + ACCEPT_MINUTES * MINUTE_MS;

export function isPaused({ pauseFor, pausedUntil }: OnlineIntake, now: number): boolean {
  return pauseFor !== 'off' && (pausedUntil === null || pausedUntil > now);
}

export type NewOrder = Omit<OnlineOrder, 'statusId' | 'billId' | 'lock' | 'steps'>;

export function placeOrder(
  cloud: Cloud,
  businessId: number,
  uuid: string,
  order: NewOrder,
  author: Author,
): Stored<'onlineOrder'> {
  const fields = { ...order, statusId: OnlineStatus.Waiting, billId: null, lock: null, steps: [] };
  return cloud.tables.onlineOrder.add({ id: cloud.nextId('onlineOrder'), uuid, businessId, fields }, author);
}

export function moveOrder(
  cloud: Cloud,
  order: Stored<'onlineOrder'>,
  author: Author,
  step: Pick<OnlineStep, 'statusId' | 'userId'> & Partial<OnlineStep>,
  more: Partial<OnlineOrder> = {},
): void {
  const taken = { at: author.at, reasonCode: null, note: '', ...step };
  const fields = { ...more, statusId: step.statusId, steps: [...order.fields.steps, taken] };
  cloud.tables.onlineOrder.change(order, fields, author);
}

/** The lock of another user or device that is making the order's bill right now, or null. */
export function otherLock({ lock }: OnlineOrder, userId: number, deviceKey: string, now: number): BillLock | null {
  if (!lock || lock.until <= now) return null;
  return lock.userId === userId && lock.deviceKey === deviceKey ? null : lock;
}

export function lockFor(order: OnlineOrder, userId: number, deviceKey: string, now: number): BillLock {
  const since =
    order.lock && otherLock(order, userId, deviceKey, now) === null && order.lock.until > now ? order.lock.since : now;
  return { userId, deviceKey, since, until: now + LOCK_MS };
}

/** What the customer will pay: the goods at the prices of the order, and the taxes on top. */
export function onlineTotals(
  cloud: Cloud,
  business: Business,
  order: OnlineOrder,
): { readonly items: number; readonly tax: number } {
  const { businessId } = business;
  const lines = order.lines.map(({ productId, qty, price }) => ({
    sellingPrice: price,
    quantity: qty,
    taxes: (cloud.tables.product.byId(businessId, productId)?.fields.taxUuids ?? []).flatMap((uuid) => {
      const tax = cloud.tables.tax.byUuid(businessId, uuid)?.fields;
      return tax ? { uuid, name: tax.name, approachType: tax.type, taxPercentage: tax.percentage } : [];
    }),
  }));
  const { grossPrice, totalTax } = orderTotals(lines, null, [], 0, decimalsOf(business));
  return { items: grossPrice, tax: totalTax };
}
