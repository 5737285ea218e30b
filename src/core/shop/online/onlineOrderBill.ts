// Prevents a second bill for an online order. The pages ask the server before payment, which doesn't work offline, and a customer
// whose order is open in two tabs would pay twice. So the bills stored here are checked when a bill is saved.

import type { BillBody } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { businessError } from '../../../rules/routes/replies.ts';
import { STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { alreadyBilledText, noteOrderNoOf, onlineOrderIdOf } from '../../../rules/shop/online/onlineOrder.ts';
import { parseRecord, recordOf } from '../../../rules/values.ts';
import { noteLoss } from '../../quietly.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export const ONLINE_ORDER_BILLED = 'onlineOrderBilled';
/** The status id of an online order that a bill has completed. */
export const ONLINE_ORDER_COMPLETED = 50;

export interface OtherBill {
  readonly uuid: string;
  readonly receiptNumber: unknown;
  readonly orderNo: number | null;
}

type StoredBills = Pick<HandlerDeps, 'salesOrders'>;

function storedBillsOf({ salesOrders }: StoredBills, businessId: number | null) {
  try {
    return salesOrders.withOnlineOrder(businessId);
  } catch (error) {
    noteLoss(error);
    return []; // a failed read never blocks a sale; the server still refuses the second bill
  }
}

export function otherBillOfOnlineOrder(
  deps: StoredBills,
  businessId: number | null,
  onlineOrderId: number,
  billUuid: string,
): OtherBill | null {
  for (const row of storedBillsOf(deps, businessId)) {
    if (row.uuid.toLowerCase() === billUuid.toLowerCase()) continue;
    const bill = parseRecord(row.json);
    if (Number(bill.status) !== STATUS_SALE || onlineOrderIdOf(bill) !== onlineOrderId) continue;
    return { uuid: row.uuid, receiptNumber: bill.receiptNumber ?? null, orderNo: noteOrderNoOf(bill) };
  }
  return null;
}

/** The same refusal as the server gives to a second bill, or null when the bill is allowed. */
export function onlineOrderBillRefusal(deps: StoredBills, businessId: number | null, body: unknown): OkReply | null {
  const bill: BillBody = recordOf(body);
  const onlineOrderId = onlineOrderIdOf(bill);
  if (onlineOrderId === null || Number(bill.status) !== STATUS_SALE) return null;
  const other = otherBillOfOnlineOrder(deps, businessId, onlineOrderId, String(bill.uuid ?? '').trim());
  if (other === null) return null;
  const orderNo = noteOrderNoOf(bill) ?? other.orderNo;
  return businessError(alreadyBilledText(orderNo), {
    reason: ONLINE_ORDER_BILLED,
    data: {
      onlineOrderId,
      orderNo: orderNo ?? 0,
      status: 'Completed',
      statusId: ONLINE_ORDER_COMPLETED,
      billedBy: other.receiptNumber,
    },
  });
}
