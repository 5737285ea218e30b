// Online orders for the inbox. Amounts and times are sent as texts in the shop's own format.

import { type JsonRecord, utcStamp } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { BillLock, Business, OnlineOrder, Stored } from '../state/records.ts';
import { decimalsOf } from '../trade/bills.ts';
import { expiresAt, isOpen, OnlineStatus, onlineTotals } from '../trade/onlineOrders.ts';

const MINUTE_MS = 60_000;

export function holderRow(cloud: Cloud, lock: BillLock | null, userId: number, now: number): JsonRecord | null {
  if (!lock || lock.until <= now) return null;
  return {
    name: cloud.users.get(lock.userId)?.userName ?? '',
    minutesAgo: Math.floor((now - lock.since) / MINUTE_MS),
    sinceUtc: utcStamp(lock.since),
    device: 'desktop',
    sameUser: lock.userId === userId,
  };
}

/** The shop's customer with the phone number of this order. */
function customerOf(cloud: Cloud, businessId: number, { phoneCc, phoneLocal }: OnlineOrder): Stored<'customer'> | undefined {
  return cloud.tables.customer
    .all(businessId)
    .find(({ fields }) => phoneLocal !== '' && fields.mobileNumber === phoneLocal && fields.mobileNumberCountryCode === phoneCc);
}

export function onlineCustomerRow(cloud: Cloud, businessId: number, order: OnlineOrder): JsonRecord {
  const { customerName: name, phoneCc, phoneLocal } = order;
  return { name, phoneCc, phoneLocal, customerId: customerOf(cloud, businessId, order)?.id ?? null };
}

export function deliveryRow({ addressLine, landmark, mapsUrl }: OnlineOrder): JsonRecord | null {
  return addressLine === '' ? null : { addressLine, landmark, lat: null, lng: null, mapsUrl: mapsUrl || null };
}

export function onlineOrderRow(
  cloud: Cloud,
  business: Business,
  order: Stored<'onlineOrder'>,
  userId: number,
  now: number,
): JsonRecord {
  const { fields } = order;
  const { items, tax } = onlineTotals(cloud, business, fields);
  const bill = cloud.tables.bill.byId(business.businessId, fields.billId ?? 0);
  const last = fields.steps.at(-1);
  return {
    id: order.id,
    orderNo: fields.orderNo,
    statusId: fields.statusId,
    orderTypeId: fields.orderTypeId,
    table: fields.table,
    customerName: fields.customerName,
    phone: `${fields.phoneCc}${fields.phoneLocal}`,
    itemCount: fields.lines.length,
    itemsTotalDisplay: cloud.forms.amount(business, decimalsOf(business))(items + tax),
    placedAtLocal: cloud.forms.time(business)(fields.placedAt),
    expiresAtUtc: fields.statusId === OnlineStatus.Waiting ? utcStamp(expiresAt(fields)) : null,
    billingBy: holderRow(cloud, fields.lock, userId, now),
    reasonCode: last?.reasonCode ?? null,
    reasonNote: last?.note ?? '',
    receiptNumber: bill?.fields.receiptNumber ?? null,
    salesOrderId: bill?.id ?? null,
    notBilled: isOpen(fields) && !bill,
    note: fields.note,
    delivery: deliveryRow(fields),
    isTest: fields.isTest,
  };
}

export function onlineOrderDetail(
  cloud: Cloud,
  business: Business,
  order: Stored<'onlineOrder'>,
  userId: number,
  now: number,
): JsonRecord {
  const { fields, businessId } = order;
  const { items, tax } = onlineTotals(cloud, business, fields);
  const [amount, time] = [cloud.forms.amount(business, decimalsOf(business)), cloud.forms.time(business)];
  return {
    ...onlineOrderRow(cloud, business, order, userId, now),
    customer: onlineCustomerRow(cloud, businessId, fields),
    hasTax: tax > 0,
    subtotalDisplay: amount(items),
    taxDisplay: amount(tax),
    taxLabel: 'Tax',
    items: fields.lines.map(({ productId, qty, price }) => {
      const product = cloud.tables.product.byId(businessId, productId)?.fields;
      const now = product?.sellingPrice ?? price;
      return {
        productId,
        title: product?.title ?? '',
        qty,
        unit: business.lists.unit.find(({ id }) => id === product?.unitId)?.code ?? null,
        unitPriceDisplay: amount(price),
        nowPriceDisplay: amount(now),
        lineTotalDisplay: amount(price * qty),
        priceChanged: now !== price,
        available: product !== undefined && !(product.preventSaleWhenOutOfStock && product.stockInHand <= 0),
      };
    }),
    events: fields.steps.map(({ at, statusId, userId: by, reasonCode, note }) => ({
      toStatusId: statusId,
      kind: null,
      reasonCode,
      note,
      userName: cloud.users.get(by ?? 0)?.userName ?? fields.customerName,
      atLocal: time(at),
    })),
    serverTimeUtc: utcStamp(now),
  };
}
