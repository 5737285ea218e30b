// The cloud sends the receipts, and it knows a bill by an id of its own. A bill that was just paid has none yet; this computer learns it when
// the bill is uploaded.

import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import type { OrderCalls } from '../../../base/api/orders.ts';

export type SentBill = Pick<BillHead, 'salesOrderId' | 'uuid'>;

const cloudIdOf = (id: number | null | undefined): number | null => (id && id > 0 ? id : null);

/** Null while the bill waits for its upload. */
export async function findCloudId(
  { salesOrderId, uuid }: SentBill,
  getSalesOrder: OrderCalls['getSalesOrder'],
): Promise<number | null> {
  return cloudIdOf(salesOrderId) ?? cloudIdOf((await getSalesOrder(String(uuid ?? salesOrderId)))?.salesOrderId);
}
