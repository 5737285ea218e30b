// Steps of the random shop day: sales, refunds and counts of the stock.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from 'vitest';
import { ApiErrorType, type RouterReply } from '../../../src/contracts/requests.ts';
import { RpcType } from '../../../src/core/rpc.ts';
import { CREDIT_LIMIT_TEXT } from '../../../src/core/shop/customers/creditLimit.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../../src/rules/values.ts';
import { createOrderCalls } from '../../../src/ui/base/api/orders.ts';
import { planStockAdjust, StockAdjustProblem, StockAdjustType } from '../../../src/ui/shop/products/detail/stockAdjust.ts';
import { readSale } from '../../../src/ui/shop/refunds/readSale.ts';
import { clean, enterBill, enterRefund, moveStock, PaidBy, type Place, paidWith, type SoldBill, waysOf } from './shopBooks.ts';
import type { ShopFloor } from './shopFloor.ts';

const RUSH = 12;
const OWNER = 1; // only the owner may correct the stock
const ON_ITS_WAY_MS = 200; // longer than a slow line delays a request
const LOOKS = 5;

export function createSales(floor: ShopFloor) {
  const { lot, below, pick, tell, story, request, ask, save, billOf, onCloud } = floor;

  async function sell(at: Place): Promise<void> {
    const paid = pick([
      [{ paymentTypeId: PaidBy.Cash }],
      [{ paymentTypeId: PaidBy.Upi }],
      [{ paymentTypeId: PaidBy.Cash, share: 0.4 }, { paymentTypeId: PaidBy.Upi }],
      [{ paymentTypeId: PaidBy.Cash, share: 0.5 }, { paymentTypeId: PaidBy.Cash }],
    ]);
    const bill = billOf(at, { paid });
    tell(`bill ${bill.netPrice}${paid[1]?.paymentTypeId === PaidBy.Cash ? ' in cash twice' : ''}`);
    await save(at, 'POST', '/v3/Sales/Order/Create', bill);
    enterBill(at, bill, { seller: at, till: at.till });
  }

  /** The customer as this counter lists him; undefined when he was deleted. */
  async function listed(at: Place, displayName: string): Promise<JsonRecord | undefined> {
    const customers = recordsOf((await ask(at, 'GET', '/v3/Customer/list')).data);
    return customers.find((row) => row.displayName === displayName);
  }

  async function sellOnCredit(at: Place, customer = pick(at.books.customers)): Promise<void> {
    const row = await listed(at, customer.displayName);
    if (!row) return;
    const paid = pick([
      [{ paymentTypeId: PaidBy.Credit }],
      [{ paymentTypeId: PaidBy.Cash, share: 0.5 }, { paymentTypeId: PaidBy.Credit }],
    ]);
    const bill = billOf(at, { paid, customerUuid: String(row.uuid) });
    const credit = paidWith(bill, PaidBy.Credit);
    const owes = customer.limit !== null && -customer.balance + credit > customer.limit + 1e-9;
    tell(`${customer.displayName} owes ${credit}${owes ? ' too much' : ''}`);
    const reply = await ask(at, 'POST', '/v3/Sales/Order/Create', bill);
    const isRefused = String(reply.code) !== '0';
    if (isRefused) expect(reply.message, story(`credit of ${credit} at ${customer.balance}`)).toBe(CREDIT_LIMIT_TEXT);
    if (floor.isAlone(at)) expect(isRefused, story(`credit of ${credit} at ${customer.balance}`)).toBe(owes);
    if (isRefused) return;
    at.lastCustomer = customer;
    customer.isMissed = customer.isDeleted;
    enterBill(at, bill, { seller: at, till: at.till, customer });
  }

  const isDone = (reply: RouterReply) => reply.ok && String(parseRecord(reply.data).code) === '0';

  /** Waits until this till knows a record that went straight to the server: after a moment by itself, or else by a full pull. */
  async function hearOf(at: Place, uuid: string): Promise<void> {
    for (let look = 0; look < LOOKS; look += 1) {
      if (isDone(await request(at, 'GET', `/v3/Sales/Order/Get/${uuid}`))) return;
      await sleep(ON_ITS_WAY_MS);
    }
    await floor.becomeQuiet();
    await floor.pulledSince(at, await floor.signIn(at));
    await ask(at, 'GET', '/v3/Shift/GetActiveDetail');
  }

  async function sellForPoints(at: Place): Promise<void> {
    const customer = at.books.customers.find(({ hasPoints }) => hasPoints);
    if (!customer) return;
    const paid = [
      { paymentTypeId: PaidBy.Points, share: 0.2 },
      { paymentTypeId: PaidBy.Cash, share: 0.5 },
    ];
    let bill = billOf(at, { paid: [...paid, { paymentTypeId: PaidBy.Credit }], customerUuid: customer.uuid });
    const pay = () => request(at, 'POST', '/v3/Sales/Order/Create', bill);
    let reply = await pay();
    if (!isDone(reply) && floor.isOnline && lot() < 0.5) await floor.changeLine();
    if (!isDone(reply)) {
      const isOther = !floor.isOnline || lot() < 0.5;
      if (isOther) bill = { ...bill, listOrderPayments: otherwisePaid(bill) };
      if (floor.isOnline) await floor.becomeQuiet();
      const isThere = (await onCloud('order', bill.uuid)) !== null;
      const again = at.till.clock.now();
      reply = await pay(); // the cashier presses again
      if (isThere && floor.isOnline) await floor.pulledSince(at, again); // before this pull, the till may count the goods as sold twice
    }
    tell(`bill ${bill.netPrice} ${JSON.stringify(waysOf(bill))}`);
    expect(isDone(reply), story(`points: ${JSON.stringify(reply)}`)).toBe(true);
    at.lastCustomer = customer;
    enterBill(at, bill, floor.isOnline ? { customer } : { customer, seller: at, till: at.till });
  }

  /** Other payments for a second try: offline, points can't be used; online, the customer may no longer want to pay in cash. */
  function otherwisePaid(bill: JsonRecord): readonly JsonRecord[] {
    const gone = floor.isOnline ? PaidBy.Cash : PaidBy.Points;
    return recordsOf(bill.listOrderPayments).map((payment) =>
      payment.paymentTypeId === gone ? { ...payment, paymentTypeId: PaidBy.Upi } : payment,
    );
  }

  /** The refund as the cloud has it, or null. `lostAt`: when its answer was lost, after which the till starts a full pull by itself. */
  async function slipFromServer(at: Place, uuid: string, lostAt: number | null): Promise<JsonRecord | null> {
    await sleep(ON_ITS_WAY_MS);
    const refund = await onCloud('refund', uuid);
    if (refund) await (lostAt === null ? hearOf(at, uuid) : floor.pulledSince(at, lostAt));
    return refund && parseRecord(parseRecord(refund.fields).body);
  }

  /** Refunds one piece, as the refund screen does; false when that isn't possible at this counter now. */
  async function takeBack(at: Place, sale: SoldBill): Promise<boolean> {
    const { body, left, seller, till, refunds } = sale;
    const isOwn = seller === at && till === at.till;
    const isSure = isOwn || (floor.isOnline && !floor.isSpoilt && floor.isAlone(at));
    const lineUuid = pick([...left].flatMap(([uuid, pieces]) => (pieces > 0 ? [uuid] : [])));
    const id = isOwn ? body.uuid : (await onCloud('order', body.uuid))?.id;
    const log = () => undefined;
    const api = {
      apiGet: (path: string) => ask(at, 'GET', path),
      apiPost: (path: string, body?: object) => ask(at, 'POST', path, { ...body }),
    };
    const orders = createOrderCalls({ api, events: { emit: log }, log });
    const found = await readSale({ orders, log }, String(id)).catch(() => null);
    tell(`one piece back of ${body.netPrice}${isOwn ? '' : ', sold elsewhere'}`);
    if (isSure) expect(found, story(`bill ${body.receiptNumber}`)).not.toBeNull();
    if (!found) return false;

    const items = [{ orderItemUUID: lineUuid, refundQuantity: 1 }];
    const wish = { uuid: randomUUID(), originalOrderUUID: body.uuid, reason: 'Broken', items };
    const pay = () => request(at, 'POST', '/v3/Sales/Order/Refund', wish);
    const askedAt = at.till.clock.now();
    let reply = await pay();
    if (!reply.ok && reply.error.type === ApiErrorType.SERVER_BUSY) {
      await floor.becomeQuiet(); // the last register is still being uploaded
      reply = await pay();
    }
    const made = parseRecord(reply.ok ? parseRecord(reply.data).salesOrder : null);
    const isAnswered = made.salesOrderId !== undefined;
    const slip = made.listOrderPayments ? made : await slipFromServer(at, wish.uuid, isAnswered ? null : askedAt);
    if (isSure) expect(slip, story(`refund: ${JSON.stringify(reply)}`)).not.toBeNull();
    if (!slip) return false;
    enterRefund(at, sale, lineUuid, { ...slip, uuid: wish.uuid });
    const isAllBack = [...left.values()].every((pieces) => pieces === 0);
    if (isAllBack) expect(waysOf(...refunds), story('money for all goods of a bill')).toEqual(waysOf(body));
    return true;
  }

  const returnable = (at: Place) =>
    at.books.sold.filter(
      ({ left, returnedAt, customer }) =>
        !customer?.isDeleted && (returnedAt ?? at) === at && [...left.values()].some((pieces) => pieces > 0),
    );

  async function refund(at: Place): Promise<void> {
    const sales = returnable(at);
    if (sales.length > 0) await takeBack(at, pick(sales));
  }
  async function refundOneByOne(at: Place): Promise<void> {
    const sales = returnable(at);
    if (sales.length === 0) return;
    const sale = pick(sales);
    while ([...sale.left.values()].some((pieces) => pieces > 0)) if (!(await takeBack(at, sale))) return;
  }

  /** Changes a bill that is not uploaded yet, as when a held bill is completed. */
  async function changeBill(at: Place): Promise<void> {
    const { sold } = at.books;
    const own = sold.filter((sale) => sale.seller === at && sale.till === at.till && !sale.customer && sale.refunds.length === 0);
    if (own.length === 0 || floor.isOnline) return;
    const { body: old, shift } = pick(own);
    const paid = [{ paymentTypeId: pick([PaidBy.Cash, PaidBy.Upi]) }];
    const bill: JsonRecord = { ...billOf(at, { paid }), uuid: old.uuid, receiptNumber: old.receiptNumber };
    const isSaved = isDone(await request(at, 'PUT', '/v3/Sales/Order/Update', bill));
    tell(`bill ${old.netPrice} becomes ${bill.netPrice}${isSaved ? '' : ', not now'}`);
    if (!isSaved) return;
    shift?.sold(old, -1); // the shift may be closed by now
    moveStock(at.books, old, 1);
    sold.splice(
      sold.findIndex(({ body }) => body === old),
      1,
    );
    enterBill(at, bill, { seller: at, till: at.till });
  }

  /** Sells more bills in a row than can be uploaded in a moment. */
  async function rush(at: Place): Promise<void> {
    tell('rush');
    for (let bill = 0; bill < RUSH; bill += 1) await sell(at);
  }

  /** The owner counts a product's stock, while changes of his own till may still wait to upload. */
  async function countShelf(at: Place): Promise<void> {
    const isTold = await Promise.all(
      floor.atWork.map(async ({ till }) => till === at.till || (await till.call(RpcType.UnsentCount)) === 0),
    );
    if (!floor.isOnline || floor.isSpoilt || at.userId !== OWNER || !isTold.every(Boolean)) return;
    const [uuid, stock] = pick([...at.books.stock]);
    const counted = Math.max(0, clean(stock - below(2))); // a piece may be missing
    const row = recordsOf((await ask(at, 'GET', '/v3/Product/list')).data).find((product) => product.uuid === uuid);
    for (let count = 0; ; count += 1) {
      const product = parseRecord((await ask(at, 'GET', `/v3/Product/Get/${row?.serverId}?whole=true`)).product);
      if (product.stockInDoubt !== undefined) {
        if (count >= LOOKS) return; // too many bills are being uploaded: he counts later
        await sleep(ON_ITS_WAY_MS);
        continue;
      }
      const plan = planStockAdjust(StockAdjustType.SET_COUNT, numberOf(product.stockInHand), String(counted));
      if ('problem' in plan && plan.problem === StockAdjustProblem.NO_CHANGE) break;
      if ('problem' in plan) throw new Error(story(`count: ${plan.problem}`));
      const now = floor.now();
      const move = { uuid: randomUUID(), productUUId: uuid, type: plan.type, quantity: plan.quantity, reason: 'Count fix' };
      const sent = { ...move, movementDate: now, updatedDate: now };
      const reply = await request(at, 'POST', '/v3/Product/AddStockInStockOut', sent);
      if (isDone(reply)) break;
      if (count === LOOKS) throw new Error(story(`count: ${JSON.stringify(reply)}`));
      await sleep(ON_ITS_WAY_MS);
    }
    tell(`${row?.title} counted: ${counted}`);
    at.books.stock.set(uuid, counted);
  }

  return { listed, sell, sellOnCredit, sellForPoints, refund, refundOneByOne, changeBill, rush, countShelf };
}
