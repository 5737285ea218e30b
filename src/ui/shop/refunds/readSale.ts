// Another till may have taken back a part of the sale, and what that came to decides what is left, down to its rounding. This computer keeps
// each bill that it reads, so the refunds that it doesn't know are read first: then both sides work from the same ones.

import type { Log } from '../../../contracts/log.ts';
import { STATUS_REFUND } from '../../../rules/shop/billing/billBody.ts';
import { totalOf } from '../../../rules/shop/billing/linePricing.ts';
import { idParam, numberOf, recordsOf } from '../../../rules/values.ts';
import type { Shop } from '../../base/shop.ts';
import { type RefundableBill, refundableBillIn } from './refundableBill.ts';

export interface ReadSaleDeps {
  readonly orders: Pick<Shop['calls']['orders'], 'getSalesOrder' | 'getSalesOrderNow' | 'listSalesOrdersPM'>;
  readonly log: Log;
}

const MOST_REFUNDS = 50;
const LEAST_AMOUNT = 0.0005; // half of the smallest coin of any currency

const knowsAll = ({ refunds, refundedNetTotal }: RefundableBill) =>
  numberOf(refundedNetTotal) - totalOf(refunds, 'netPrice') < LEAST_AMOUNT;

/** Null for what is no completed sale. */
export async function readSale({ orders, log }: ReadSaleDeps, id: string | number): Promise<RefundableBill | null> {
  // However slow the line is: what another till has just paid back must not be paid again.
  const read = async () => refundableBillIn(await orders.getSalesOrderNow(id));
  const sale = await read();
  if (!sale || knowsAll(sale)) return sale;
  try {
    const asked = { page: 1, pageSize: MOST_REFUNDS, status: STATUS_REFUND, referenceNumber: `R-${sale.number}` };
    const { data } = await orders.listSalesOrdersPM(asked);
    const known = new Set(sale.refunds.map(({ uuid }) => uuid));
    for (const { uuid, salesOrderId } of recordsOf(data)) {
      const refundId = idParam(salesOrderId);
      if (refundId !== null && !known.has(uuid)) await orders.getSalesOrder(refundId);
    }
    return await read();
  } catch (error) {
    log('refund.othersNotRead', { id, error: String(error) });
    return sale;
  }
}
