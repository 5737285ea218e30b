// "Make bill": takes an order from the inbox to the billing screen. By asking for its cart, this counter holds the order against all others.
// Every way out of here releases it, except the one to the billing screen, which goes on holding it.

import type { Clock, Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import { type Customer, readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { noteWithDelivery, onlineOrderDelivery } from '../../../../rules/shop/online/delivery.ts';
import type { OnlineOrder, OnlineOrderDetail, OrderToBill } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { mayHaveArrived } from '../../../base/api/apiError.ts';
import { isThereAlready } from '../../../base/api/refusal.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { OnlineOrderCart } from '../../../base/screenData.ts';
import type { Shop, ShopCalls } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { beingBilledSaid } from '../billRefusal.ts';
import { customerFromOnlineOrder } from '../orderCustomer.ts';
import type { OrderPage } from '../orderPage.ts';
import { onlineOrderRefusal } from '../orderSteps.ts';
import { matchOnlineOrderCustomer, type OrderCustomerMatch } from './orderCustomerMatch.ts';

export interface CustomerChoice {
  readonly useMatch: boolean;
  readonly saveNew: boolean;
}

export interface BillAtHand {
  readonly order: OnlineOrder;
  readonly cart: OrderToBill;
  /** The uuid of the customer who may be saved with the bill: the same at every attempt. */
  readonly newUuid: string;
  /** Null while the shop's customers are being read. */
  readonly customer: OrderCustomerMatch | null;
  readonly isOpening: boolean;
  readonly problem: Said | null;
}

export interface MakeBillDeps {
  readonly calls: {
    readonly onlineOrders: Pick<
      ShopCalls['onlineOrders'],
      'serverNow' | 'getOnlineOrderCart' | 'releaseBillLock' | 'releaseBillLockOnLeave'
    >;
    readonly customers: Pick<ShopCalls['customers'], 'listCustomers' | 'createCustomer'>;
  };
  readonly page: Pick<OrderPage, 'isOnline' | 'onLeave'>;
  readonly status: Pick<Shop['status'], 'getSnapshot' | 'subscribe'>;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly timers: Timers;
  readonly nowUtcStamp: () => string;
  readonly shopCountryCode: () => string;
  readonly newUuid: () => string;
  readonly log: Log;
  /** Opens the billing screen with the order. */
  readonly onBill: (order: OnlineOrderCart) => void;
}

export interface MakeBillDesk extends Desk<{ readonly bill: BillAtHand | null }> {
  /** Resolves to the reason when the order can't be billed, else to null. */
  begin(order: OnlineOrder): Promise<Said | null>;
  /** `detail`: the details of the order, if they have loaded. */
  confirm(choice: CustomerChoice, detail: OnlineOrderDetail | null): Promise<void>;
  giveUp(): void;
}

const ARRIVAL_MS = 10_000; // ms; other customers queue behind this order

/** The order as the billing screen needs it. */
const onlineOrderCartOf = (
  { cart, order }: BillAtHand,
  customer: Customer | null,
  detail: OnlineOrderDetail | null,
): OnlineOrderCart => ({
  onlineOrderId: order.id,
  orderNo: order.orderNo,
  orderType: order.orderType,
  lines: cart.lines,
  note: noteWithDelivery(cart.note, onlineOrderDelivery(cart.delivery, detail?.delivery, order.delivery)),
  customer,
});

export function createMakeBillDesk(deps: MakeBillDeps): MakeBillDesk {
  const { calls, page, status, clock, timers, log, onBill } = deps;
  const { serverNow, releaseBillLock, releaseBillLockOnLeave } = calls.onlineOrders;
  const { view, subscribe, change } = createView<{ readonly bill: BillAtHand | null }>({ bill: null });
  let isHere = false;
  let held: number | null = null; // the order that this screen holds against other counters

  function letGo(): void {
    if (held !== null) void releaseBillLock(held);
    held = null;
  }
  const changeBill = (part: Partial<BillAtHand>) => change({ bill: view().bill && { ...view().bill!, ...part } });

  async function whoOrdered({ orderedBy }: OrderToBill): Promise<OrderCustomerMatch> {
    const customers = await calls.customers.listCustomers().catch((error: unknown) => {
      log('onlineOrder.customersNotRead', { error: String(error) });
      return [];
    });
    return matchOnlineOrderCustomer(orderedBy, customers);
  }

  /** Resolves when new records have come from the server, or after `ms`. */
  const nextPull = (ms: number) =>
    new Promise<void>((done) => {
      const end = () => {
        stop();
        timers.clearTimeout(late);
        done();
      };
      const stop = onCatalogChange(status, end);
      const late = timers.setTimeout(end, ms);
    });

  /**
   * Right after the first sign-in, the shop's customers may still be on their way. The bill waits a moment for its customer, and then goes on
   * without him.
   */
  async function findCustomer(id: number, cart: OrderToBill): Promise<void> {
    const latest = clock.elapsed() + ARRIVAL_MS;
    let customer = await whoOrdered(cart);
    while (customer.isOnHisWay && held === id) {
      if (clock.elapsed() >= latest) changeBill({ customer });
      await nextPull(ARRIVAL_MS);
      customer = await whoOrdered(cart);
    }
    if (held === id) changeBill({ customer });
  }

  async function saved(customer: OrderCustomerMatch, uuid: string): Promise<Customer> {
    const stamp = { uuid, updatedDate: deps.nowUtcStamp(), shopCountryCode: deps.shopCountryCode() };
    const record = customerFromOnlineOrder(customer, stamp);
    const serverId = await calls.customers.createCustomer(record).catch((error: unknown) => {
      if (isThereAlready(error)) return null;
      throw error;
    });
    return readCustomer({ ...record, serverId });
  }

  return Object.freeze<MakeBillDesk>({
    view,
    subscribe,
    open() {
      isHere = true;
      const end = page.onLeave(() => {
        if (held !== null && page.isOnline()) releaseBillLockOnLeave(held);
      });
      return () => {
        isHere = false;
        end();
        letGo();
      };
    },
    async begin(order) {
      const { id } = order;
      try {
        const cart = await calls.onlineOrders.getOnlineOrderCart(id);
        if (!isHere) {
          void releaseBillLock(id);
          return null;
        }
        if (cart.billingBy) return beingBilledSaid(cart.billingBy);
        if (held !== id) letGo();
        held = id;
        change({ bill: { order, cart, newUuid: deps.newUuid(), customer: null, isOpening: false, problem: null } });
        void findCustomer(id, cart);
        return null;
      } catch (error) {
        if (mayHaveArrived(error)) void releaseBillLock(id); // the server may hold the order for this counter although its answer was lost
        return onlineOrderRefusal(error, serverNow());
      }
    },
    async confirm({ useMatch, saveNew }, detail) {
      const { bill } = view();
      if (!bill?.customer || bill.isOpening) return;
      changeBill({ isOpening: true, problem: null });
      try {
        const { match } = bill.customer;
        const customer = match ? (useMatch ? match : null) : saveNew ? await saved(bill.customer, bill.newUuid) : null;
        if (view().bill?.newUuid !== bill.newUuid) return; // given up meanwhile
        held = null;
        change({ bill: null });
        onBill(onlineOrderCartOf(bill, customer, detail));
      } catch (error) {
        changeBill({ isOpening: false, problem: onlineOrderRefusal(error, serverNow()) });
      }
    },
    giveUp() {
      if (view().bill?.isOpening) return;
      letGo();
      change({ bill: null });
    },
  });
}
