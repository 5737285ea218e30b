// Refusals with a reason for which the inbox and the payment screen have their own texts.

import type { BillBody } from '../../../src/contracts/records.ts';
import { alreadyBilledText } from '../../../src/rules/shop/online/onlineOrder.ts';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { holderRow } from '../../rows/onlineOrderRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { BillLock, Stored } from '../../state/records.ts';
import { isClosed, ONLINE_STATUS_NAMES } from '../../trade/onlineOrders.ts';
import { idOf, textOf } from '../../values.ts';
import type { Reply } from '../endpoint.ts';
import { refuse } from '../replies.ts';

type Reason = 'expired' | 'alreadyHandled' | 'notFound' | 'badStep' | 'tooLate' | 'beingBilled';

export const refuseStep = (reason: Reason, message: string, data: JsonRecord = {}): Reply => refuse(message, { reason, data });

const stateOf = ({ id, fields: { orderNo, statusId } }: Stored<'onlineOrder'>) => ({
  onlineOrderId: id,
  orderNo,
  status: ONLINE_STATUS_NAMES[statusId] ?? '',
  statusId,
});

export function alreadyHandled(cloud: Cloud, order: Stored<'onlineOrder'>): Reply {
  const handledBy = cloud.users.get(order.fields.steps.at(-1)?.userId ?? 0)?.userName ?? null;
  return refuseStep('alreadyHandled', 'This order was already handled.', { ...stateOf(order), handledBy });
}

export function beingBilled(cloud: Cloud, order: Stored<'onlineOrder'>, lock: BillLock, userId: number, now: number): Reply {
  const billingBy = holderRow(cloud, lock, userId, now);
  return refuseStep('beingBilled', 'Somebody is making the bill of this order.', { ...stateOf(order), billingBy });
}

/** Refuses a bill whose online order is closed, or was billed already by another bill. */
export function billRefusal(cloud: Cloud, businessId: number, body: BillBody): Reply | null {
  const order = cloud.tables.onlineOrder.byId(businessId, idOf(body.onlineOrderId));
  if (!order) return null;
  const bill = cloud.tables.bill.byId(businessId, order.fields.billId ?? 0);
  if (bill && bill.uuid !== textOf(body.uuid)) {
    return refuse(alreadyBilledText(order.fields.orderNo), { reason: 'onlineOrderBilled', data: stateOf(order) });
  }
  if (!isClosed(order.fields)) return null;
  return refuse(`Online order #${order.fields.orderNo} is closed.`, { reason: 'onlineOrderClosed', data: stateOf(order) });
}
