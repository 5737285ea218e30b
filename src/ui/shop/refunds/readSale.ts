// Another till may have taken back a part of the sale, and what that came to decides what is left, down to its rounding. This computer keeps
// each bill that it reads, so the refunds that it doesn't know are read first: then both sides work from the same ones.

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

/** Null for what is no completed sale. */
export async function readSale({ orders, log }: ReadSaleDeps, id: string | number): Promise<SaleWithRefunds | null> {
  // However slow the line is: what another till has just paid back must not be paid again.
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
