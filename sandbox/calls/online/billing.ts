// Opens an online order on the billing screen: returns its cart, and locks the order so that no second counter can bill it.

import { normalizeOrderCode } from '../../../src/rules/shop/online/onlineOrder.ts';
import { utcStamp } from '../../../src/rules/values.ts';
import { deliveryRow, holderRow, onlineCustomerRow } from '../../rows/onlineOrderRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { OnlineOrder, Stored } from '../../state/records.ts';
import { isOpen, lockFor, OnlineStatus, otherLock } from '../../trade/onlineOrders.ts';
import { flagOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, success } from '../replies.ts';
import { withOrder } from './inbox.ts';
import { alreadyHandled, beingBilled, refuseStep } from './refusals.ts';

const RENEW_SECONDS = 300;
const BILL = ['ACCESS_POS'] as const;

const noteOf = ({ orderNo, table, note }: OnlineOrder) =>
  [`Online #${orderNo}`, table && `Table ${table}`, note].filter(Boolean).join(' · ');

export function onlineBillingCalls(cloud: Cloud): Endpoint[] {
  const unbillable = (order: Stored<'onlineOrder'>): Reply | null => {
    if (isOpen(order.fields)) return null;
    if (order.fields.statusId === OnlineStatus.Waiting) return refuseStep('badStep', 'Accept the order first.');
    return alreadyHandled(cloud, order);
  };
  const hold = ({ user, author, at }: Call, order: Stored<'onlineOrder'>, deviceKey: string) => {
    const lock = lockFor(order.fields, user.userId, deviceKey, at);
    cloud.tables.onlineOrder.change(order, { lock }, author);
    return lock;
  };

  return [
    {
      method: 'GET',
      pattern: '/v1/OnlineOrders/:id/cart',
      needs: BILL,
      run: withOrder(cloud, (call, order) => {
        const refused = unbillable(order);
        if (refused) return refused;
        const { user, query, at } = call;
        const deviceKey = textOf(query.get('deviceKey'));
        const holder = otherLock(order.fields, user.userId, deviceKey, at);
        if (!holder) hold(call, order, deviceKey);
        const customer = onlineCustomerRow(cloud, order.businessId, order.fields);
        return success({
          data: {
            onlineOrderId: order.id,
            orderNo: order.fields.orderNo,
            lines: order.fields.lines.map(({ productId, qty }) => ({ productId, qty })),
            customer,
            suggestedCustomer: customer.customerId === null ? null : { customerId: customer.customerId },
            note: noteOf(order.fields),
            delivery: deliveryRow(order.fields),
            billingBy: holderRow(cloud, holder, user.userId, at),
          },
        });
      }),
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/:id/bill-lock',
      needs: BILL,
      run: withOrder(cloud, (call, order) => {
        const { user, author, body, at } = call;
        const deviceKey = textOf(body.deviceKey);
        const holder = otherLock(order.fields, user.userId, deviceKey, at);
        if (flagOf(body.release)) {
          const released = holder === null && order.fields.lock !== null;
          if (released) cloud.tables.onlineOrder.change(order, { lock: null }, author);
          return success({ data: { released } });
        }
        const refused = unbillable(order);
        if (refused) return refused;
        if (holder) return beingBilled(cloud, order, holder, user.userId, at);
        const { until } = hold(call, order, deviceKey);
        return success({ data: { held: true, lockUntilUtc: utcStamp(until), renewSeconds: RENEW_SECONDS } });
      }),
    },
    {
      method: 'GET',
      pattern: '/v1/OnlineOrder/Code/:code',
      needs: BILL,
      run({ business, params }) {
        const code = normalizeOrderCode(params.code);
        const used = cloud.tables.orderCode.byUuid(business.businessId, code);
        if (!used) return notFound();
        const { receiptNumber } = used.fields;
        return success({ data: { code, used: true, usedUtc: utcStamp(used.createdAt), receiptNumber } });
      },
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrder/Code/:code/used',
      entity: 'orderCode',
      run({ business: { businessId }, author, body, params }) {
        const code = normalizeOrderCode(params.code);
        if (code === '') return fieldRefusal('code', 'Please enter a valid order code');
        const known = cloud.tables.orderCode.byUuid(businessId, code);
        const fields = { billUuid: textOf(body.orderUuid), receiptNumber: textOf(body.receiptNumber) };
        const used =
          known ?? cloud.tables.orderCode.add({ id: cloud.nextId('orderCode'), uuid: code, businessId, fields }, author);
        return success({
          data: {
            used: true,
            alreadyMarked: known !== undefined,
            usedUtc: utcStamp(used.createdAt),
            receiptNumber: used.fields.receiptNumber,
          },
        });
      },
    },
  ];
}
