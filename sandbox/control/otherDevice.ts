// Simulates the shop's other devices: one of them changes a product, takes a payment or makes a bill. The calls go through the
// same endpoints as the till's, under a device name that no till has.

import { matchRoute, pathOf, queryOf } from '../../src/rules/routes/matchRoute.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { numberOf, recordOf, recordsOf } from '../../src/rules/values.ts';
import type { Endpoint } from '../calls/endpoint.ts';
import type { Cloud } from '../state/cloud.ts';
import { OWNER_ROLE_ID } from '../state/records.ts';
import { moveOrder, placeOrder } from '../trade/onlineOrders.ts';
import { idOf, textOf } from '../values.ts';

const OTHER_DEVICE = 'another-device';

/**
 * Runs the call {method, path, body} as {userId, businessId}; by default as the owner in the first business. Returns the
 * endpoint's envelope, or a text that says what is wrong with the request.
 */
export function actElsewhere(cloud: Cloud, endpoints: readonly Endpoint[], wish: JsonRecord): JsonRecord | string {
  const user = cloud.users.get(idOf(wish.userId)) ?? [...cloud.users.values()].find(({ roleId }) => roleId === OWNER_ROLE_ID);
  const business = cloud.businesses.get(idOf(wish.businessId) || (user?.businessIds[0] ?? 0));
  const path = pathOf(wish.path);
  const match = matchRoute(endpoints, wish.method, path);
  if (!user || !business) return 'no such user or business';
  if (!match || match.entry.open) return 'method and path must name an endpoint that needs a sign-in';
  const at = cloud.clock.now();
  const reply = match.entry.run({
    method: textOf(wish.method),
    path,
    params: match.params,
    query: new URLSearchParams(queryOf(wish.path)),
    body: recordOf(wish.body),
    origin: '',
    token: '',
    at,
    refundDiff: 0,
    user,
    business,
    author: { device: OTHER_DEVICE, at },
  });
  return reply.body instanceof Uint8Array ? 'this endpoint gives no envelope' : reply.body;
}

/** Creates an order of the online store; one with a status from 80 on is already closed. */
export function placeOnlineOrder(cloud: Cloud, wish: JsonRecord): JsonRecord | string {
  const business = cloud.businesses.get(idOf(wish.businessId) || ([...cloud.businesses.keys()][0] ?? 0));
  if (!business) return 'no such businessId';
  const { businessId } = business;
  const { onlineOrder, product } = cloud.tables;
  const author = { device: OTHER_DEVICE, at: cloud.clock.now() };
  const lines = recordsOf(wish.lines).flatMap(({ productId, qty }) => {
    const ordered = product.byId(businessId, idOf(productId));
    return ordered ? { productId: ordered.id, qty: numberOf(qty) || 1, price: ordered.fields.sellingPrice } : [];
  });
  const first = product.all(businessId)[0];
  const order = placeOrder(
    cloud,
    businessId,
    cloud.nextUuid(),
    {
      orderNo: 1 + Math.max(0, ...onlineOrder.all(businessId).map(({ fields }) => fields.orderNo)),
      placedAt: author.at,
      orderTypeId: idOf(wish.orderTypeId) || 1,
      table: textOf(wish.table),
      customerName: textOf(wish.customerName) || 'Online customer',
      phoneCc: textOf(wish.phoneCc),
      phoneLocal: textOf(wish.phoneLocal),
      lines: lines.length > 0 || !first ? lines : [{ productId: first.id, qty: 1, price: first.fields.sellingPrice }],
      note: textOf(wish.note),
      addressLine: textOf(wish.addressLine),
      landmark: textOf(wish.landmark),
      mapsUrl: textOf(wish.mapsUrl),
      isTest: false,
    },
    author,
  );
  const statusId = idOf(wish.statusId);
  if (statusId !== 0) moveOrder(cloud, order, author, { statusId, userId: null });
  return { onlineOrderId: order.id, orderNo: order.fields.orderNo };
}
