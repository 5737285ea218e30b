// Reads a sale with all of its refunds: what is left to refund, down to its rounding, depends on what other tills have refunded. This
// computer stores each bill that it reads, so it reads the refunds that it lacks first, and then works from the same ones as the cloud.

import type { Log } from '../../../contracts/log.ts';
import { STATUS_REFUND, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { totalOf } from '../../../rules/shop/billing/linePricing.ts';
import type { SaleWithRefunds } from '../../base/api/orders.ts';
import type { Shop } from '../../base/shop.ts';

export interface ReadSaleDeps {
  readonly orders: Pick<Shop['calls']['orders'], 'getSalesOrder' | 'getSalesOrderNow' | 'listSalesOrdersPM'>;
  readonly log: Log;
}

const MOST_REFUNDS = 50;
const LEAST_AMOUNT = 0.0005; // half of the smallest coin of any currency

const knowsAll = ({ refunds, refundedNetTotal }: SaleWithRefunds) =>
  refundedNetTotal - totalOf(refunds, 'netPrice') < LEAST_AMOUNT;

/** Null when the bill is not a completed sale. */
export async function readSale({ orders, log }: ReadSaleDeps, id: string | number): Promise<SaleWithRefunds | null> {
  // Waits for the server's own answer, however slow the line is: what another till has just refunded must not be paid again.
  const read = async () => {
    const found = await orders.getSalesOrderNow(id);
    return found?.sale.status === STATUS_SALE ? found : null;
  };
  const found = await read();
  if (!found || knowsAll(found)) return found;
  try {
    const asked = { page: 1, pageSize: MOST_REFUNDS, status: STATUS_REFUND, referenceNumber: `R-${found.sale.receiptNumber}` };
    const { bills } = await orders.listSalesOrdersPM(asked);
    const known = new Set(found.refunds.map(({ uuid }) => uuid));
    for (const { uuid, salesOrderId } of bills) {
      if (salesOrderId !== null && !known.has(uuid)) await orders.getSalesOrder(salesOrderId);
    }
    return await read();
  } catch (error) {
    log('refund.othersNotRead', { id, error: String(error) });
    return found;
  }
}
