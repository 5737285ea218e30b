// The cloud sends receipts, and it knows a bill by its own id. A bill that was just paid has none yet; as soon as it is uploaded, this
// computer knows it.

import type { BillRecord } from '../../../../contracts/records.ts';
import { numberOf } from '../../../../rules/values.ts';
import type { OrderCalls } from '../../../base/api/orders.ts';

export type SentBill = Pick<BillRecord, 'salesOrderId' | 'uuid'>;

const cloudIdOf = (id: unknown): number | null => (numberOf(id) > 0 ? numberOf(id) : null);

/** Null while the bill waits to upload. */
export async function findCloudId(
  { salesOrderId, uuid }: SentBill,
  getSalesOrder: OrderCalls['getSalesOrder'],
): Promise<number | null> {
  const known = cloudIdOf(salesOrderId);
  if (known !== null) return known;
  return cloudIdOf((await getSalesOrder(String(uuid ?? salesOrderId)))?.salesOrderId);
}
