// Saves a paid bill, for every selling screen. Before that, it checks the credit limit, the stock, and whether another counter bills the same online
// order. An error after the save never counts as a failed save, or the bill would be made twice.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import type { SalesOrderPayload } from '../../../../rules/shop/billing/writeBill.ts';
import { isOverCreditLimit } from '../../../../rules/shop/customers/creditLimit.ts';
import { type Customer, changedCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { OrderCode } from '../../../../rules/shop/online/cartOrder.ts';
import { onlineOrderIdOf } from '../../../../rules/shop/online/onlineOrder.ts';
import type { StockLine } from '../../../../rules/shop/products/stockLimit.ts';
import type { Bill } from '../../../../rules/shop/receipts/billRecord.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { ShopStock } from '../../../base/products/stock.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { ShopCalls } from '../../../base/shop.ts';
import { type BillRefusal, beingBilledOf, billRefusalOfError, billRefusalOfOrder } from '../../online/billRefusal.ts';
import { outOfStockSaid } from '../cart/outOfStock.ts';

export interface SaveSaleDeps {
  readonly calls: {
    readonly customers: Pick<ShopCalls['customers'], 'getCustomer'>;
    readonly orders: Pick<ShopCalls['orders'], 'postSalesOrder' | 'closeOrderCodeAfterBill'>;
    readonly onlineOrders: Pick<ShopCalls['onlineOrders'], 'getOnlineOrder' | 'renewBillLock'>;
  };
  readonly stock: {
    readonly checkStockBeforeSale: ShopStock['checkStockBeforeSale'];
    readonly isLimitedByShop: ShopStock['isLimitedByShop'];
    readonly unsentStockOut: Pick<ShopStock['unsentStockOut'], 'add'>;
  };
  readonly decimals: () => number;
  /** Epoch ms. */
  readonly now: () => number;
  readonly timers: Timers;
  readonly log: Log;
}

export interface SaleToSave {
  readonly bill: SalesOrderPayload;
  readonly items: readonly StockLine[];
  readonly customer: Customer | null;
  /** The part of the bill that the customer will owe. */
  readonly credit: number;
  readonly orderCode: OrderCode | null;
}

export type SaleOutcome =
  | { readonly kind: 'saved'; readonly saved: Bill }
  | { readonly kind: 'refused'; readonly why: Said }
  /** Its online order is billed or closed: there is nothing left to bill. */
  | { readonly kind: 'blocked'; readonly refusal: BillRefusal };

export type SaveSale = (sale: SaleToSave) => Promise<SaleOutcome>;

/**
 * How long a question to the server may take while the customer waits: on a dead connection, each would take half a minute. The server checks the
 * bill again anyway.
 */
const QUESTION_MS = 4_000;

const refused = (why: Said): SaleOutcome => ({ kind: 'refused', why });

export function createSaveSale({ calls, stock, decimals, now, timers, log }: SaveSaleDeps): SaveSale {
  /** The customer's current record: another counter may have sold to him since he was chosen. */
  async function latest(customer: Customer): Promise<Customer> {
    if (customer.serverId === null) return customer;
    try {
      const read = await calls.customers.getCustomer(customer.serverId);
      return read ? changedCustomer(customer, read.record) : customer;
    } catch (error) {
      log('sale.customerNotRead', { error: String(error) });
      return customer;
    }
  }

  function inTime<T>(question: Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      const timer = timers.setTimeout(() => reject(new Error('No answer in time')), QUESTION_MS);
      question.then(resolve, reject).finally(() => timers.clearTimeout(timer));
    });
  }

  async function onlineOrderProblem(id: number): Promise<SaleOutcome | null> {
    const order = await inTime(calls.onlineOrders.getOnlineOrder(id)).catch((error: unknown) => {
      log('sale.onlineOrderNotRead', { id, error: String(error) });
      return null;
    });
    const refusal = order && billRefusalOfOrder(order);
    if (refusal) return { kind: 'blocked', refusal };
    try {
      await inTime(calls.onlineOrders.renewBillLock(id));
      return null;
    } catch (error) {
      const other = beingBilledOf(error, now());
      if (other) return refused(other);
      log('sale.onlineOrderNotHeld', { id, error: String(error) });
      return null;
    }
  }

  async function problemBefore({ bill, items, customer, credit }: SaleToSave): Promise<SaleOutcome | null> {
    if (credit > 0 && customer && isOverCreditLimit(await latest(customer), credit, decimals())) {
      return refused('payment.creditLimitExceeded');
    }
    const short = await stock.checkStockBeforeSale(items);
    if (short) return refused(outOfStockSaid({ name: short.name, isShopsRule: stock.isLimitedByShop() }));
    const onlineOrderId = onlineOrderIdOf(bill);
    return onlineOrderId === null ? null : onlineOrderProblem(onlineOrderId);
  }

  function noteSale({ bill, items, orderCode }: SaleToSave, saved: Bill): void {
    const { receiptNumber } = saved;
    const uuid = saved.uuid ?? bill.uuid;
    const lost = (error: unknown) => log('sale.notNoted', { uuid, error: String(error) });
    try {
      stock.unsentStockOut.add(items);
      if (!orderCode?.code) return;
      calls.orders.closeOrderCodeAfterBill(orderCode.code, { orderUuid: uuid, receiptNumber }).catch(lost);
    } catch (error) {
      lost(error);
    }
  }

  return async (sale) => {
    const problem = await problemBefore(sale);
    if (problem) return problem;
    let saved: Bill;
    try {
      saved = await calls.orders.postSalesOrder(sale.bill);
    } catch (error) {
      const refusal = billRefusalOfError(error);
      if (refusal) return { kind: 'blocked', refusal };
      log('sale.notSaved', { uuid: sale.bill.uuid, error: error instanceof ApiError ? error.code : String(error) });
      return refused(error instanceof ApiError ? saidBy(error, 'payment.createOrderFailed') : 'payment.createOrderFailed');
    }
    noteSale(sale, saved);
    return { kind: 'saved', saved };
  };
}
