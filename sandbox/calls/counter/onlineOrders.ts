// Orders from the shop's online store, as far as bills and the counter's badge need them.

import { alreadyBilledText } from '../../../src/core/billing/rules/channelType.ts';
import { type JsonRecord, utcText } from '../../../src/core/routes/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import { idOf, numberOf, textOf } from '../../values.ts';
import type { Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, refuse, success } from '../replies.ts';

export const OnlineStatus = Object.freeze({ Waiting: 10, Completed: 50, ClosedFrom: 80 });

const STATUS_NAMES: Readonly<Record<number, string>> = Object.freeze({
  10: 'Waiting',
  20: 'Accepted',
  30: 'Preparing',
  40: 'Ready',
  50: 'Completed',
  80: 'Rejected',
  81: 'Cancelled',
  82: 'Expired',
  83: 'Cancelled',
  84: 'Closed',
});

/** Why a bill can't close its online order: it is closed, or another bill has done so already. */
export function onlineOrderRefusal(cloud: Cloud, businessId: number, body: JsonRecord): Reply | null {
  const order = cloud.tables.onlineOrder.byId(businessId, idOf(body.onlineOrderId));
  if (!order) return null;
  const { orderNo, statusId, billId } = order.fields;
  const data = { onlineOrderId: order.id, orderNo, status: STATUS_NAMES[statusId] ?? '', statusId };
  const bill = cloud.tables.bill.byId(businessId, billId ?? 0);
  if (bill && bill.uuid !== textOf(body.uuid)) {
    return refuse(alreadyBilledText(numberOf(orderNo)), { reason: 'onlineOrderBilled', data });
  }
  if (statusId < OnlineStatus.ClosedFrom) return null;
  return refuse(`Online order #${orderNo} is closed.`, { reason: 'onlineOrderClosed', data });
}

export function onlineOrderCalls(cloud: Cloud): Endpoint[] {
  return [
    {
      method: 'POST',
      pattern: '/v1/OnlineOrder/Code/:code/used',
      entity: 'orderCode',
      run({ business: { businessId }, author, body, params }) {
        const code = textOf(params.code).toUpperCase();
        if (code === '') return fieldRefusal('code', 'Please enter a valid order code');
        const known = cloud.tables.orderCode.byUuid(businessId, code);
        const fields = { billUuid: textOf(body.orderUuid), receiptNumber: textOf(body.receiptNumber) };
        const used =
          known ?? cloud.tables.orderCode.add({ id: cloud.nextId('orderCode'), uuid: code, businessId, fields }, author);
        return success({
          data: {
            used: true,
            alreadyMarked: known !== undefined,
            usedUtc: utcText(used.createdAt),
            receiptNumber: used.fields.receiptNumber,
          },
        });
      },
    },
    {
      method: 'GET',
      pattern: '/v1/OnlineOrders/Count',
      needs: ['ACCESS_ONLINE_ORDER_VIEW'],
      run({ business, at }) {
        const orders = cloud.tables.onlineOrder.all(business.businessId);
        const count = (isCounted: (statusId: number) => boolean) =>
          orders.filter(({ fields }) => isCounted(fields.statusId)).length;
        return success({
          data: {
            waiting: count((statusId) => statusId === OnlineStatus.Waiting),
            open: count((statusId) => statusId < OnlineStatus.Completed),
            latestId: orders.at(-1)?.id ?? 0,
            paused: false,
            pausedUntilUtc: null,
            setUp: true,
            serverTimeUtc: utcText(at),
          },
        });
      },
    },
  ];
}
